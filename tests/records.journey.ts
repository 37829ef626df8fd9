/*
 * Checks what stays after a game or an invitation, and who may ask for friends from the contest
 * page. Each test takes new players from one shared service, makes something happen on one page
 * and then reads the outcome there or on another. The contest itself is played by the browser's
 * routes, so its test needs no real one.
 */
import { expect, it } from 'vitest'
import { numberOf, playKorvane, see } from './hands'
import { newPhone, newPlayer, signIn, useService } from './play'

/** What stays of a game, and what it brings to bring friends. */

const service = useService({ ROBOTS: '1', PACE: '10', DEVELOPER: '1' })

it('a finished game is in the log, can be read again, and counts on the board', async () => {
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await page.goto('/pages/affair/winningRate/winningRate')
  await see(phone, '玩完的每一局都会记在这里')
  await page.goto('/')
  await playKorvane(phone)

  await page.goto('/pages/affair/winningRate/winningRate')
  await page
    .getByRole('listitem')
    .filter({ hasText: /Korvane\/对战\d+分钟/ })
    .tap()
  await page.getByRole('heading', { name: /^游戏(胜利|失败)（\d+人局）$/ }).waitFor()
  await page.getByRole('heading', { name: /^第一个任务（\d，\d）(成功|失败)/ }).waitFor()
  await page.getByRole('article', { name: '好人阵营' }).waitFor()
  await page.goto('/pages/affair/replayMessage/replayMessage?gId=7')
  await see(phone, '没有找到这局游戏')

  await page.goto('/pages/affair/ranking/ranking')
  const own = page.getByRole('region', { name: '我的名次' })
  // The locator is looked up anew at each use, so it reads the other board after the tap. The game
  // gives a rank here but none on 魅力榜.
  await own.getByText(/^\d+$/).first().waitFor()
  await page.getByText('魅力榜').tap()
  await own.getByText('未上榜').waitFor()
})

it('a link brings a friend, who belongs to its sender from the first sign-in on', async () => {
  const phone = await newPlayer(service, '小鹿')
  const friend = await newPhone(service)
  await friend.page.goto(`/?invite=${await numberOf(phone)}`)
  // signIn opens the home page without the invitation, so the code must be in the phone's storage
  // before that.
  await expect.poll(() => friend.page.evaluate(() => localStorage.getItem('inviteCode'))).toBeTruthy()
  await signIn(service, friend, { nickName: '北野' })
  await phone.page.goto('/pages/affair/invitation/invitation')
  const row = phone.page.getByRole('row', { name: /北野/ })
  await row.getByText('通过').waitFor()
  await row.getByText('未提交').waitFor()
})

it('the page of the contest asks friends, and no other page can', async () => {
  const { page } = await newPlayer(service, '十三')
  // Both routes must stand before the page opens. This one fetches the service's own reply and
  // changes only activityUrl.
  await page.route('**/sys/activity?**', async (route) => {
    const reply = (await (await route.fetch()).json()) as { activityData: object }
    await route.fulfill({ json: { ...reply, activityData: { ...reply.activityData, activityUrl: '/contest' } } })
  })
  await page.route('**/contest', (route) =>
    route.fulfill({ contentType: 'text/html', body: `<button onclick="parent.postMessage('share', '*')">Ask</button>` }),
  )
  await page.goto('/pages/affair/webView/webView')
  const key = page.frameLocator('iframe').getByRole('button', { name: 'Ask' })
  await key.waitFor()
  const told = page.getByText(/链接已复制|复制失败/)
  // The same message from the page's own window, not from the frame, must do nothing. It goes
  // first, as the notice after the real tap would spoil the count.
  await page.evaluate(() => postMessage('share', '*'))
  // A notice that should not come can't be waited for, so a short pause gives it time to show.
  await page.waitForTimeout(300)
  expect(await told.count()).toBe(0)
  await key.tap()
  await told.waitFor()
})
