/*
 * Plays through what people do to each other and to their own accounts, each test with new players
 * on their own phones against one service that the whole file shares. A player is looked up by the
 * number that numberOf answers, which visit puts into the address. Most waits are the checks
 * themselves: a text or button that doesn't come fails the test once the phone's default timeout
 * is used up.
 */
import { expect, it } from 'vitest'
import { numberOf, see } from './hands'
import { newPhone, newPlayers, openRoom, type Phone, signIn, useService } from './play'

const service = useService({ ROBOTS: '0', REVIEW_KEY: 'key' })

const visit = ({ page }: Phone, korvaneId: number) => page.goto(`/pages/commonly/othersPage/othersPage?korvaneId=${korvaneId}`)

it('strangers follow each other, and then can write and give', async () => {
  const [a, b] = await newPlayers(service, '阿梨', '小鹿')
  await visit(a, await numberOf(b))
  await a.page.getByRole('button', { name: '关 注' }).tap()
  await a.page.getByRole('button', { name: '聊天' }).waitFor()

  await b.page.goto('/pages/commonly/focusOn/focusOn?id=2')
  const fan = b.page.getByRole('listitem').filter({ hasText: '阿梨' })
  // Names match by part unless exact is set, so 关注 alone would also fit a button such as 取消关注.
  await fan.getByRole('button', { name: '关注', exact: true }).tap()
  await fan.getByText('互相关注').waitFor()

  await a.page.getByRole('button', { name: '更多' }).tap()
  await a.page.getByRole('button', { name: '取消关注' }).tap()
  await a.page.getByRole('button', { name: '确定' }).tap()
  await a.page.getByRole('button', { name: '关 注' }).waitFor()
})

it('a signature outlives a lost network, and is there for others at once', async () => {
  const [a, b] = await newPlayers(service, '阿禾', '北巷')
  const own = await numberOf(a)
  const { page } = a
  await page.goto('/pages/commonly/userInfo/userInfo')
  await page.getByRole('button', { name: '个性签名' }).tap()
  const line = page.getByPlaceholder('编辑个性签名')
  await line.fill('说谎之前先笑一下')
  await a.context.setOffline(true)
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByText('网络状况不佳').first().waitFor()
  // The text has to survive the failed save, because the second tap on 确定 sends it without typing
  // it again.
  expect(await line.inputValue()).toBe('说谎之前先笑一下')
  await a.context.setOffline(false)
  await page.getByRole('button', { name: '确定' }).tap()
  // 说谎之前先笑一下 has eight characters, hence 8 of 30. The other player looks only after this.
  await page.getByText('8 /30').waitFor()
  await visit(b, own)
  await b.page.getByText('说谎之前先笑一下').waitFor()
})

it('whoever is reported hears of it in the middle of a game', async () => {
  const [rude, other] = await newPlayers(service, '冬瓜', '阿诚')
  const korvaneId = await numberOf(rude)
  await openRoom(rude)
  const { page } = other
  await visit(other, korvaneId)
  await page.getByRole('button', { name: '更多' }).tap()
  await page.getByRole('button', { name: '举报' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByRole('radio', { name: '谩骂攻击' }).tap()
  await page.getByRole('button', { name: '提交' }).tap()
  await see({ page }, '举报成功')
  // The key is the REVIEW_KEY given to the service above. A tap wants exactly one match, so two 警告
  // buttons on this page would fail the next step.
  await page.goto('/review?key=key')
  await page.getByRole('button', { name: '警告' }).tap()
  await rude.page.getByRole('dialog', { name: '警告' }).getByText('谩骂攻击').waitFor()
})

it('an account goes with a code to its own phone, and nobody finds it again', async () => {
  const phone = await newPhone(service)
  const { page } = phone
  // signIn answers the phone number, which newPlayers keeps to itself; the code further down is
  // looked up by it.
  const number = await signIn(service, phone, { nickName: '小满' })
  const korvaneId = await numberOf(phone)
  await page.goto('/pages/commonly/zhuxiao/index/index')
  await page.getByRole('button', { name: '申请注销' }).tap()
  await page.getByPlaceholder('请输入手机号').fill(number)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await see({ page }, '验证码发送成功')
  // Signing in already sent a code to this number, so the new one is read only after the page says
  // that it went out.
  await page.getByPlaceholder('请输入验证码').fill(await service.codeFor(number))
  await page.getByRole('checkbox').tap()
  await page.getByPlaceholder('至少十个字').fill('我想休息一段时间，以后再来')
  await page.getByRole('button', { name: '提交' }).tap()
  await page.getByRole('button', { name: '确定注销' }).tap()
  await page.waitForURL('**/users/login/index')
  // The phone is as new, too.
  await see({ page }, '欢迎使用')

  const [friend] = await newPlayers(service, '山风')
  await visit(friend, korvaneId)
  await see(friend, '没有找到该玩家')
})
