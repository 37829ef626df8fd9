/*
 * Plays through rewards, a payment, draws and a contest in a browser, and checks what the page
 * shows or the service answers. The tests use one service but sign up a player of their own, so
 * balances and draws don't mix. In the second test one phone takes over from another by cookies
 * and stored entries, so its steps build on one another.
 */
import { expect, it } from 'vitest'
import { ask, playKorvane, see, tap } from './hands'
import { newPhone, newPlayer, type Phone, useService } from './play'

/** What there is to do and to win beside the games. */

const service = useService({ ROBOTS: '1', PACE: '10', DEVELOPER: '1' })

const coinsOf = async (phone: Phone) =>
  (await ask<{ user: { userAsset: { coinNum: number } } }>(phone, 'mall/itemlist')).user.userAsset.coinNum

it('a finished game brings a task, its points open a chest, and the purse adds up', async () => {
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await playKorvane(phone)

  await page.goto('/pages/affair/task/task')
  // The first game has earned a medal, too.
  await tap(phone, '收下')
  // Read only after the medal is taken, so that nothing it may bring counts in the sum below.
  const before = await coinsOf(phone)
  const claim = async (task: string) => {
    await page.getByRole('article').filter({ hasText: task }).getByRole('button', { name: '领取' }).tap()
    const reward = page.getByRole('dialog', { name: '获得奖励' })
    // The wait for hidden also succeeds on a dialog that has not come yet, so it must be seen
    // first.
    await reward.waitFor()
    // It leaves by itself.
    await reward.waitFor({ state: 'hidden' })
  }
  await claim('登录Quelmora')
  await claim('完成1局游戏')
  await page.getByRole('button', { name: '20活跃的宝箱，可以领取' }).tap()
  await page.getByRole('button', { name: '20活跃的宝箱，已领取' }).waitFor()
  // That is 20 coins in all: a purse of 100 must now hold 120.
  expect(await coinsOf(phone)).toBe(before + 5 + 10 + 5)
})

it('a paid bag arrives although the app was closed, and a draw without an answer brings the same prize', async () => {
  const phone = await newPlayer(service, '小鹿')
  const { page, context } = phone
  await page.goto('/pages/activity/newYear/newYear')
  await page.getByRole('button', { name: /大福袋/ }).tap()
  await page.getByRole('button', { name: '支付宝' }).tap()
  const pay = page.frameLocator('iframe').getByRole('button', { name: '模拟支付成功' })
  await pay.waitFor()
  // The money goes out, and the app is closed before it hears of it.
  await page.route('**/pay/activityresult**', (route) => route.abort())
  // Set up before the tap, or a quick reply could pass unnoticed.
  const paid = page.waitForResponse((reply) => reply.url().includes('/cashier/') && reply.request().method() === 'POST')
  await pay.tap()
  await paid
  // Cookies and storage must be taken out while the context is still open.
  const { cookies, origins } = await context.storageState()
  await context.close()

  const again = await newPhone(service)
  await again.context.addCookies(cookies)
  const kept = origins[0]!.localStorage
  // Runs before the page's own scripts, so the app finds these entries as it starts.
  await again.context.addInitScript((entries) => entries.forEach(({ name, value }) => localStorage.setItem(name, value)), kept)
  await again.page.goto('/')
  await see(again, /城堡×1、鲜花×5、10次抽奖已到账/)

  await again.page.goto('/pages/activity/newYear/newYear')
  await see(again, /剩余抽奖次数 10 次/)
  let drawn: unknown
  await again.page.route(
    '**/g/Newyearraffle**',
    async (route) => {
      // The request does reach the service; only the answer is kept from the app. The route serves
      // once, so the second tap goes through.
      drawn = ((await (await route.fetch()).json()) as { raffleList: unknown }).raffleList
      await route.abort()
    },
    { times: 1 },
  )
  await tap(again, '立即抽奖')
  await see(again, '网络状况不佳，请检查后重试')
  const answer = again.page.waitForResponse('**/g/Newyearraffle**')
  await tap(again, '立即抽奖')
  expect(((await (await answer).json()) as { raffleList: unknown }).raffleList).toEqual(drawn)
  await again.page.getByRole('dialog', { name: '恭喜你！获得奖品' }).waitFor()
  // Two taps cost one draw: 10 - 1 = 9.
  await see(again, /剩余抽奖次数 9 次/)
})

it('the boards of the contest say who takes part, and its page stands in the app', async () => {
  const phone = await newPlayer(service, '十三')
  const { page } = phone
  await ask(phone, 'sys/joinactivity', { activityId: 10002 })
  await page.goto('/pages/activity/clearBright/clearBright?activityId=10002')
  await see(phone, '上周没有人得分')
  await page.getByText('本周榜单').tap()
  await page.getByRole('listitem').filter({ hasText: '十三' }).first().waitFor()
  await page.goto('/pages/activity/activityWeb/activityWeb?url=/contest&appSource=2')
  const contest = page.frameLocator('iframe')
  await contest.getByText('十三').waitFor()
  // Counting does not wait, so the name must be there first; an empty frame would have 0 buttons
  // too.
  expect(await contest.getByRole('button').count()).toBe(0)
})
