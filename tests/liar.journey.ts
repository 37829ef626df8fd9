import { afterAll, expect, it } from 'vitest'
import { phase } from '../protocol/games/liar'
import type { SeatEntry } from '../protocol/records'
import type { LiarStatus } from '../protocol/status'
import { ask, endPhase, see, skipTo } from './hands'
import { closeBrowser, enterRoom, newPlayer, openRoom, type Phone, Service } from './play'

/** The liar's cards on real phones. */

afterAll(closeBrowser)

const tap = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name }).first().tap()

/** What the service tells this phone. */
const told = async (phone: Phone) => (await ask<{ data: LiarStatus }>(phone, 'api/v1/liargame/status')).data
const hand = ({ page }: Phone) => page.getByRole('group', { name: '手牌' }).getByRole('button')

it('one person and three robots play to the end', { tags: ['chance'] }, async () => {
  const service = await Service.open({ PACE: '40', ROBOTS: '4' })
  const phone = await newPlayer(service, '阿梨')
  await openRoom(phone, /骗子牌局/)
  await phone.page.getByRole('button', { name: /^4号，.*已准备/ }).waitFor()
  await tap(phone, '开始游戏')
  const board = phone.page.getByRole('dialog', { name: '结算' })
  await board.waitFor({ timeout: 180_000 })
  expect(await board.getByRole('listitem').filter({ hasText: '战力：+' }).count()).toBeGreaterThanOrEqual(4)
})

it('two people: a play, a reload, a doubt and its price, somebody who vanishes, and then another game in the same room', async () => {
  const service = await Service.open({ PACE: '0.2', ROBOTS: '0', DEVELOPER: '1' })
  const [host, guest] = [await newPlayer(service, '阿梨'), await newPlayer(service, '小鹿')]
  const number = await openRoom(host, /骗子牌局/)
  await enterRoom(guest, number)
  await tap(guest, '准备')
  await host.page.getByRole('button', { name: /^2号，.*已准备/ }).waitFor()
  await tap(host, '开始游戏')
  await skipTo(host, phase.turns)

  const first = (await told(host)).game.statusData.videoSeqId as 0 | 1
  const [player, other] = first ? [guest, host] : [host, guest]
  await see(player, '轮到你出牌')
  await tap(player, '出牌')
  await see(player, '请至少选择一张牌')
  for (const card of [0, 1, 2, 3]) await hand(player).nth(card).tap()
  await see(player, '最多只能选择 3 张牌')
  await hand(player).nth(2).tap()
  // Taps in such quick succession count as one, and no player picks cards so fast.
  await player.page.waitForTimeout(500)
  await tap(player, '出牌 2张')
  // In the middle of the throw.
  await other.page.reload()
  await see(other, new RegExp(`${first + 1}号：2张`))
  await expect.poll(() => hand(player).count()).toBe(3)
  expect(await hand(other).count()).toBe(5)

  const seen = await told(other)
  const { userList, game, user } = seen
  const opponent = userList.user[first] as SeatEntry
  expect(opponent.userGame.userCards).toEqual(['', '', ''])
  const faces = JSON.stringify(seen).match(/"(Q|K|A|Joker)"/g)
  expect(faces).toHaveLength(1 + 2 * user.userGame.userCards!.length)

  await tap(other, '质疑')
  await see(player, '质疑！')
  await skipTo(host, phase.verdict)
  const { produce, questionResult } = (await told(other)).game.statusData.challenge!
  expect(questionResult).toBe(produce!.every((card) => card === game.curRoundLuckCard || card === 'Joker') ? 2 : 1)
  await see(player, questionResult === 1 ? '说谎！' : '没说谎')
  await skipTo(host, phase.shot)
  await see(other, /的第1次幸运挑战/)

  // Nobody waits for a phone that is gone, and its owner finds the table again.
  const { page } = guest
  await page.goto('about:blank')
  await skipTo(host, phase.outcome)
  const board = host.page.getByRole('dialog', { name: '结算' })
  // A phone needs a moment to show what has ended, and the service lets nobody ask a hundred times a second.
  while (!(await board.isVisible())) {
    await endPhase(host)
    await host.page.waitForTimeout(200)
  }
  await board.waitFor({ state: 'detached' })
  await page.goBack()
  await see(guest, '规则介绍：')

  const change = async (to: string) => {
    await tap(host, '设置')
    await tap(host, '切换玩法')
    // The next key comes up where this one was, and no player reads it so fast.
    await host.page.waitForTimeout(500)
    await tap(host, to)
  }
  for (const [to, route] of [
    ['Korvane', 'game_krv'],
    ['骗子牌局', 'game_liar'],
    ['Drovask', 'game_dvn'],
    ['骗子牌局', 'game_liar'],
  ] as const) {
    await change(to)
    await Promise.all([host, guest].map((phone) => phone.page.waitForURL(`**/${route}/**`)))
    await host.page.getByRole('button', { name: /小鹿/ }).waitFor()
  }
})
