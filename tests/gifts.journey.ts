/*
 * Plays what players do with gifts, money and flying comments in a room, and checks it by what the
 * phones show. The helpers find buttons within the gift panel, read the purse from it, and record
 * in the page which gifts passed by. Each test brings new players to one shared service, and its
 * sums start from their first purse of 200 diamonds and 10 gold diamonds. A purse can be read only
 * while the gift panel is there.
 */
import { expect, it } from 'vitest'
import { newPlayer, newPlayers, openRoom, type Phone, useService } from './play'

const service = useService({ ROBOTS: '0' })

const button = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' })
const panel = ({ page }: Phone) => page.getByRole('dialog', { name: '礼物', exact: true })
/** A gift is called by its name and its price. */
const gift = (phone: Phone, name: string) => panel(phone).getByRole('button', { name: new RegExp(`^${name} `) })
/** Diamonds and gold diamonds, as the gift panel shows them. */
const purse = async (phone: Phone) =>
  (await panel(phone).getByRole('button', { name: '去充值' }).innerText())
    .match(/[\d,]+/g)
    ?.map((amount) => Number(amount.replace(',', '')))

/** Comes by a link that was shared. */
async function enter({ page }: Phone, number: string) {
  // The time makes each address a different one, and the wait ends only when the room itself has
  // opened.
  await page.goto(`/?roomId=${number}&t=${Date.now()}`)
  await page.waitForURL(`**/pages/game/**zId=${number}**`)
}

/** Writes down every gift that passes by, and counts the animations that play. */
const watch = ({ page }: Phone) =>
  page.evaluate(`
    seen = { gifts: [], animations: 0 }
    new MutationObserver((changes) => {
      for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes])) if (node instanceof HTMLCanvasElement) seen.animations++
      for (const lane of document.querySelectorAll('.lane')) {
        const [from, count] = lane.querySelectorAll('b')
        const gift = [from.textContent, lane.querySelector('p > span').textContent, lane.querySelector('img[alt]:not([alt=""])').alt, count.textContent].join(' ')
        if (!seen.gifts.includes(gift)) seen.gifts.push(gift)
      }
    }).observe(document.body, { childList: true, subtree: true, characterData: true, attributes: true })
  `)
/**
 * Reads the page's global `seen`, which `watch` creates: it has to run first, and a reload loses
 * the record.
 */
const seen = ({ page }: Phone) => page.evaluate<{ gifts: string[]; animations: number }>('seen')

it('gifts cross the room once and in order, and a broken animation holds up nothing', async () => {
  const [host, guest] = await newPlayers(service, '阿梨', '小鹿')
  // Only the guest gets the broken file; the host's phone loads the real one.
  await guest.context.route('**/svga/gift-cheers.svga', (route) => route.fulfill({ body: 'no animation' }))
  await enter(guest, await openRoom(host))
  // The guest has to sit on seat 1 before the host opens the panel and picks that seat.
  await button(host, /^1号.*小鹿/).waitFor()
  await Promise.all([watch(host), watch(guest)])

  await button(host, '礼物').tap()
  await panel(host).getByRole('listitem').getByRole('button', { name: '1', exact: true }).tap()
  const given = ['干杯', '鲜花', '奶茶', '干杯']
  for (const name of given) {
    await gift(host, name).tap()
    await button(host, '送Ta').tap()
    await host.page.waitForTimeout(300)
  }
  const passed = ['干杯', '鲜花', '奶茶'].map((name) => `[说书人]阿梨 送给1号 小鹿 ${name} ×1`)
  for (const phone of [host, guest]) {
    // `arrayContaining` allows further entries and any order; the next line then checks the order
    // of the first three. The second 干杯 adds a line of its own only if its text differs from the
    // first, as the record keeps each text once.
    await expect.poll(() => seen(phone)).toEqual({ gifts: expect.arrayContaining(passed), animations: 2 })
    expect((await seen(phone)).gifts.slice(0, 3)).toEqual(passed)
  }
  // 干杯 costs 18 and is given twice, 鲜花 1 and 奶茶 9: 154 diamonds are left, and the gold ones are
  // untouched.
  expect(await purse(host)).toEqual([200 - 18 - 1 - 9 - 18, 10])
})

/** The service gets the order, and its answer is lost on the way. */
async function giveUnanswered(phone: Phone) {
  await phone.context.route(
    '**/g/sgift',
    async (route) => {
      // The request reaches the service and is answered before the phone's side is cut off.
      // Aborting first would test an order that never arrived.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await button(phone, '送Ta').tap()
  await phone.page.getByText('网络状况不佳，请检查后重试').waitFor()
}

it('counts both of two quick taps, and pays once for a gift whose answer was lost', async () => {
  const host = await newPlayer(service, '北野')
  await openRoom(host)
  await button(host, '礼物').tap()
  // Whoever has picked nobody gives it to themselves, and sees so.
  await host.page.getByRole('button', { name: '自己', pressed: true }).waitFor()
  expect(await purse(host)).toEqual([200, 10])
  await gift(host, '心愿').tap()
  // Dispatched events don't wait for the button to be ready, as `tap` does, so both clicks come
  // close together. Two gifts of 66 take 200 down to 68.
  await Promise.all([1, 2].map(() => button(host, '送Ta').dispatchEvent('click')))
  await expect.poll(() => purse(host)).toEqual([68, 10])

  await giveUnanswered(host)
  await button(host, '送Ta').tap()
  // The lost order and its repetition cost 66 together: 68 becomes 2. Were both booked, the purse
  // couldn't pay for it.
  await expect.poll(() => purse(host)).toEqual([2, 10])
  await host.page.reload()
  await button(host, '礼物').tap()
  // After the reload the page has to build its purse afresh, so the sum doesn't rest on what it
  // had counted itself.
  expect(await purse(host)).toEqual([2, 10])
})

it('leads from a gift that is too dear to the cashier, and back to the same gift', async () => {
  const host = await newPlayer(service, '十三')
  const { page } = host
  await openRoom(host)
  await button(host, '礼物').tap()
  await button(host, '自己').tap()
  await gift(host, '火箭').tap()
  await button(host, '送Ta').tap()
  await page.waitForURL('**/affair/recharge/recharge?needToast=1')

  const cashier = page.frameLocator('iframe[title=收银台]')
  const pay = async (outcome: string) => {
    await button(host, /^138金钻|138金钻/).tap()
    await button(host, '微信支付').tap()
    await cashier.getByText('不会收取任何真实费用').waitFor()
    await cashier.getByRole('button', { name: outcome }).tap()
  }
  await pay('模拟支付失败')
  await page.getByRole('heading', { name: '充值失败' }).waitFor()
  await button(host, '返回').tap()
  await pay('模拟支付成功')
  await page.getByRole('heading', { name: '充值成功' }).waitFor()
  await button(host, '返回').tap()
  // The 10 gold diamonds from the start and the 138 bought make 148; the failed payment has added
  // nothing.
  await page.getByRole('main').getByText('148').waitFor()
  await button(host, '返回').tap()

  // Whoever never saw the question has not agreed to it by tapping again.
  const question = page.getByRole('dialog', { name: '钻石不足，请使用金钻混合支付' })
  // No gift is picked again after the way back from the cashier: the panel has to remember 火箭.
  await giveUnanswered(host)
  await button(host, '送Ta').tap()
  await question.getByText('本次购买还需1114钻石').waitFor()
  await question.getByRole('button', { name: '取消' }).tap()
  // Cancelling costs nothing, so both amounts are still whole.
  expect(await purse(host)).toEqual([200, 148])
  await button(host, '送Ta').tap()
  await question.getByRole('button', { name: '确认' }).tap()
  // The gift costs 1314, which is 1114 more than the 200 at hand. A gold diamond counts for 10, so
  // 112 of them cover 1120, and the remaining 194 come from the diamonds: 200 - 194 = 6 and 148 -
  // 112 = 36.
  await expect.poll(() => purse(host)).toEqual([6, 36])
})

it('credits an order that was paid after the app had ended, once, in however many tabs', async () => {
  const { context, page } = await newPlayer(service, '星河')
  await page.goto('/pages/affair/recharge/recharge')
  await page.getByRole('button', { name: /^30金钻/ }).tap()
  await page.getByRole('button', { name: '支付宝' }).tap()
  const frame = page.locator('iframe[title=收银台]')
  // The cashier's address is kept before the page leaves, because the frame goes with it.
  const address = (await frame.getAttribute('src'))!
  await page.frameLocator('iframe').getByRole('button', { name: '模拟支付成功' }).waitFor()
  await page.goto('about:blank')

  const tabs = await Promise.all([context.newPage(), context.newPage()])
  // Both tabs load the open order before either pays, so that both still offer the button.
  for (const tab of tabs) await tab.goto(address)
  for (const tab of tabs) await tab.getByRole('button', { name: '模拟支付成功' }).tap()
  for (const tab of tabs) await tab.getByText('模拟支付已完成').waitFor()

  await page.goto('/pages/affair/recharge/recharge')
  await page.getByText('充值成功，30金钻已到账').waitFor()
  // 10 and 30 make 40; an order credited twice would show 70.
  await page.getByRole('main').getByText('40').waitFor()
})

it('wins gifts on the wheel for the bag, from where they are given', async () => {
  const host = await newPlayer(service, '栗子')
  const { page } = host
  await openRoom(host)
  await button(host, '幸运大转盘').tap()
  await button(host, '玩法细则').tap()
  await page.keyboard.press('Escape')
  // The rules have to be gone before the wheel's own button is tapped.
  await page.getByText('[转盘玩法细则]').waitFor({ state: 'hidden' })
  await button(host, '抽奖').tap()
  await page.getByText('恭喜你！获得奖品').waitFor()
  await button(host, '领取').tap()
  await page.mouse.click(195, 60)
  await button(host, '礼物').tap()
  await panel(host).getByRole('tab', { name: '背包' }).tap()
  await panel(host).getByText('数量：1').waitFor()
  await panel(host).getByRole('button', { name: '全部' }).tap()
  await button(host, '自己').tap()
  await button(host, '送Ta').tap()
  await panel(host).getByText('空空如也~').waitFor()
  // The turn of the wheel took 100 of the 200 diamonds; giving the prize from the bag took nothing
  // more.
  expect(await purse(host)).toEqual([100, 10])
})

it('lets comments fly across the room, the first ones for free', async () => {
  const [host, guest] = await newPlayers(service, '月牙儿', '大橘')
  await enter(guest, await openRoom(host, /Korvane/))
  await button(host, '弹幕').tap()
  const field = host.page.getByRole('textbox', { name: '弹幕' })
  await field.fill('今晚谁都别信我')
  await field.press('Enter')
  for (const { page } of [host, guest]) await page.getByText('今晚谁都别信我').waitFor()
  // One comment has gone out, and the field now tells of nine free ones left.
  expect(await field.getAttribute('placeholder')).toBe('请输入文字(本局剩余免费次数9次)')

  await host.context.setOffline(true)
  await field.fill('还在吗')
  await button(host, '发送').tap()
  await host.page.getByText('弹幕发送失败').waitFor()
  // The words stay in the field after a failure, so the player needn't type them again.
  expect(await field.inputValue()).toBe('还在吗')
})
