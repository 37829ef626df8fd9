/*
 * Plays the ways into the app and out of it: by phone number, by e-mail and password, with answers
 * lost, with wrong codes, and with one account on two phones. The tests share one service, so each
 * opens its own phones, and codes are read from the service by number or address. Most paths run
 * from the sign-in page over the code page to the profile page (perfectInfo) and home, and the
 * address of the page tells how far a player got.
 */
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { tap } from './hands'
import { newNumber, newPhone, type Phone, signIn, tapFor, useService } from './play'

const service = useService()

/**
 * Notices may be a status or an alert, and an earlier one with the same text may still be on the
 * page. Playwright refuses to wait for several matches, so the last one is taken.
 */
const says = ({ page }: Phone, text: string) => page.getByRole('status').or(page.getByRole('alert')).getByText(text).last().waitFor()

/**
 * Needs a page with the tab bar in view, and ends on the sign-in page, where another player can
 * begin.
 */
async function signOut(phone: Phone) {
  const { page } = phone
  await page.getByRole('tab', { name: '我的' }).tap()
  await page.getByText('设置', { exact: true }).tap()
  await tap(phone, '退出登录')
  await page.waitForURL('**/users/login/index')
}

/** Asks for a code and answers the number, with the code page open. */
async function toCodePage(phone: Phone) {
  const number = newNumber()
  await phone.page.goto('/')
  await phone.page.getByPlaceholder('请输入手机号').fill(number)
  await tap(phone, '获取验证码')
  // Consent is asked for after the first request for a code. A phone that has already agreed goes
  // straight on, so this helper suits one that has not.
  await tap(phone, '同意并继续')
  await phone.page.waitForURL('**/users/login/code')
  return number
}

it('takes a stranger from a phone number to home, with a picture of their own, and leaves nothing behind', async () => {
  const phone = await newPhone(service)
  const { page } = phone
  // The arguments are awaited before fill looks for the textbox, so it finds the one on the code
  // page. A complete code is sent without a further tap.
  await page.getByRole('textbox').fill(await service.codeFor(await toCodePage(phone)))
  await page.waitForURL('**/perfectInfo')

  // Confirming without a gender has to be refused with a notice, and the page stays open for the
  // choice.
  await tap(phone, '确定')
  await says(phone, '请选择性别')
  await tap(phone, '男生')
  await page.getByRole('textbox').fill('橘子汽水')

  await tap(phone, '换成自己的照片')
  // The wait starts before the tap that opens the chooser, or the event could pass unheard. It is
  // awaited only when the file is handed over.
  const choosing = page.waitForEvent('filechooser')
  await tap(phone, '从相册选择')
  // The picture is wide and a PNG, so the 400 by 400 JPEG checked below proves that it was really
  // cropped and converted: 1600 by 900 can't become square by shrinking alone.
  const buffer = await sharp({ create: { width: 1600, height: 900, channels: 3, background: '#37d0b6' } })
    .png()
    .toBuffer()
  await (await choosing).setFiles({ name: '../我.png', mimeType: 'image/png', buffer })
  const framing = page.getByRole('dialog', { name: '调整头像' })
  await framing.getByRole('button', { name: '确定' }).tap()
  await framing.waitFor({ state: 'detached' })
  const portrait = page.locator('img[src^="/uploads/"]').first()
  await portrait.waitFor()
  const sent = await page.request.get((await portrait.getAttribute('src'))!)
  expect(await sharp(await sent.body()).metadata()).toMatchObject({ format: 'jpeg', width: 400, height: 400 })
  await tap(phone, '确定')

  await page.waitForURL('**/tabbar/index/index')
  await page.getByText('橘子汽水').first().waitFor()
  await portrait.waitFor()

  await signOut(phone)
  const kept = await page.evaluate<string[]>('Object.keys(localStorage)')
  // Only keys that tell of a player have to be gone. Others, such as onceIOSModal, belong to the
  // phone and may stay.
  expect(kept.filter((key) => /uid|user|phone|needReg|tutorial/i.test(key))).toEqual([])
  await signIn(service, phone, { nickName: '第二位' })
  await page.getByText('第二位').first().waitFor()
  // count() doesn't wait, so it comes after the second name has appeared; earlier, a zero could
  // just mean an empty page.
  expect(await page.getByText('橘子汽水').count()).toBe(0)
})

it('says once on each phone what the app may ask for, and lets a link bring a picture for the new portrait', async () => {
  const phone = await newPhone(service)
  const { page } = phone
  const list = page.getByRole('dialog', { name: '欢迎使用' })
  await page.goto('/')
  await page.getByPlaceholder('请输入手机号').waitFor()
  // Without this key the app greets the phone as a new one at the next load. Storage belongs to an
  // address, so the app has to be open before the key can be removed.
  await page.evaluate(() => localStorage.removeItem('onceIOSModal'))
  await page.reload()
  await list.getByRole('button', { name: '知道了' }).tap()
  await page.reload()
  await page.getByRole('textbox').fill(await service.codeFor(await toCodePage(phone)))
  await page.waitForURL('**/perfectInfo')
  expect(await list.count()).toBe(0)

  await page.goto('/pages/users/tailorImage/tailorImg?formType=2&filename=a.jpg&url=/static/static1/AIHead/nv/3.jpg')
  await tap(phone, '确定')
  await page.waitForURL('**/perfectInfo')
  await page.locator('img[src^="/uploads/"]').first().waitFor()
})

it('registers with an e-mail address, and knows the player again by the password', async () => {
  const phone = await newPhone(service)
  const { page } = phone
  // These characters have a meaning in addresses and forms. Sent unescaped in a form, the password
  // would end at "a" and "b" would begin another field, while the plus in the mail would turn into
  // a space.
  const [mail, password] = ['juzi+1@example.com', 'a&b=c%+#1']
  await page.goto('/')
  await tap(phone, '邮箱登录')
  await tap(phone, '注册')
  await page.getByText('注册账号').waitFor()
  await page.getByPlaceholder('请输入邮箱地址').last().fill(mail)
  await page.getByPlaceholder('请输入邮箱密码').last().fill(password)
  await page.getByPlaceholder('请确认邮箱密码').fill('something else')
  await tap(phone, '注册')
  await says(phone, '两次输入的密码不一致')
  await page.getByPlaceholder('请确认邮箱密码').fill(password)
  await tap(phone, '注册')
  await page.waitForURL('**/code?type=6')
  await page.getByRole('textbox').fill(await service.codeFor(mail))
  await page.waitForURL('**/perfectInfo')

  // Whoever closes the app now goes on here.
  await page.goto('/')
  await page.waitForURL('**/perfectInfo')
  await tap(phone, '女生')
  await tap(phone, '确定')
  await page.waitForURL('**/tabbar/index/index')

  await signOut(phone)
  await tap(phone, '邮箱登录')
  await page.getByPlaceholder('请输入邮箱地址').fill(mail)
  // The wrong password comes first, and the consent with it; the second try is not asked for
  // consent again.
  await page.getByPlaceholder('请输入邮箱密码').fill('wrong pass')
  await tap(phone, '登录')
  await tap(phone, '同意并继续')
  await says(phone, '邮箱或密码错误')
  await page.getByPlaceholder('请输入邮箱密码').fill(password)
  await tap(phone, '登录')
  await page.waitForURL('**/tabbar/index/index')
})

it('loses nothing when the network goes in the middle', async () => {
  const phone = await newPhone(service)
  const { page, context } = phone
  const number = await toCodePage(phone)
  const code = await service.codeFor(number)
  await context.setOffline(true)
  await page.getByRole('textbox').fill(code)
  await says(phone, '登录失败，请重试')
  await context.setOffline(false)
  // The first try never left the phone, so the code is still unused and the same one signs in now.
  await tap(phone, '重试')
  await page.waitForURL('**/perfectInfo')
})

it('lets nobody wait when the service did what it was asked and only its answers were lost', async () => {
  const phone = await newPhone(service)
  const { page } = phone
  for (const path of ['**/sys/vcode', '**/sys/login']) {
    // The service gets the request and acts on it, but the phone sees a failure. With times: 1
    // this happens once for each path, and the next try passes untouched.
    await page.route(path, async (route) => (await route.fetch(), route.abort()), { times: 1 })
  }
  const number = newNumber()
  await page.goto('/')
  await page.getByPlaceholder('请输入手机号').fill(number)
  await tap(phone, '获取验证码')
  await tap(phone, '同意并继续')
  await says(phone, '验证码发送失败，请重试')
  await tap(phone, '获取验证码')
  await page.waitForURL('**/users/login/code')
  await page.getByRole('textbox').fill(await service.codeFor(number))
  // The lost answer belonged to a login that had succeeded and used up the code. Trying again
  // can't work, so the app has to say so and offer a new code.
  await tap(phone, '重试')
  await says(phone, '验证码已失效，请重新获取')
  await tapFor(page.getByText(/^重新获取 \d+s$/).last(), page.getByRole('button', { name: '重新获取' }))
  await page.getByRole('textbox').fill(await service.codeFor(number))
  await page.waitForURL('**/perfectInfo')
})

it('locks a code after five wrong tries', async () => {
  const phone = await newPhone(service)
  const code = Number(await service.codeFor(await toCodePage(phone)))
  // Number() drops leading zeros and adding may pass 9999, so both are mended here: 7 becomes
  // 0007, and 9998 + 3 = 10001 becomes 0001. Adding 1 to 5 never gives the right code again.
  const enter = (digits: number) => phone.page.getByRole('textbox').fill(String(digits % 10_000).padStart(4, '0'))
  for (let wrong = 1; wrong <= 5; wrong++) {
    // Each answer is awaited before the next code is typed, so that five separate tries are
    // counted. The wait is set up first, lest a quick answer be missed.
    const answered = phone.page.waitForResponse('**/sys/login')
    await enter(code + wrong)
    await answered
  }
  await says(phone, '错误次数过多，请重新获取验证码')
  // Now even the right code is refused, and the phone stays on the code page.
  await enter(code)
  await says(phone, '错误次数过多，请重新获取验证码')
  expect(phone.page.url()).toContain('/users/login/code')
})

it('keeps a player signed in through a power cut, and on one phone at a time', async () => {
  const [first, second] = [await newPhone(service), await newPhone(service)]
  const number = await signIn(service, first, { nickName: '北野' })
  await service.kill()
  await service.start()
  await first.page.reload()
  await first.page.getByText('北野').first().waitFor()

  // The notice is short, so somebody has to be looking when it comes.
  const told = says(first, '您的账号已经在别的设备上登录')
  await signIn(service, second, { number })
  await told
  await second.page.getByText('北野').first().waitFor()
  await first.page.waitForURL('**/users/login/index')
  await second.page.reload()
  await second.page.getByText('北野').first().waitFor()
})
