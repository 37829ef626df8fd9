/*
 * Plays the daily and growing tasks through the server, with signed-in visitors as phones, and
 * checks progress, rewards, red dots and chests. Feats are mostly added straight to the account,
 * and what comes of them is read through calls. The clock stands at noon in China until a test
 * moves it, so that a day turns just where a test wants it. The tests share one server, so each
 * makes new players.
 */
import { afterAll, afterEach, beforeEach, expect, it, vi } from 'vitest'
import { activity } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { notification } from '../../protocol/endpoints/notification'
import { type Account, changeAccount } from '../accounts/account'
import { follow } from '../accounts/follows'
import { createPlayer } from '../accounts/newPlayer'
import { run } from '../database'
import { addFeat } from '../feats/feats'
import { createServer } from '../http/server'
import { differences } from '../money/audit'
import '../operations'
import { Visitor } from '../../tests/unit/visitor'

const server = await createServer({ live: false })
afterAll(() => server.close())
const noon = Date.parse('2026-03-10T12:00:00+08:00')
// Date alone is faked: timers still run, so whatever waits for one goes on.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: noon }))
afterEach(() => void vi.useRealTimers())

/**
 * A new player with a signed-in phone. Tasks are found by their text, because the id of a daily
 * one changes with the day.
 */
function player(more: Partial<Account> = {}) {
  const account = createPlayer({ registered: 1, nickName: '小满', ...more })
  const phone = new Visitor(server).signIn(account.uId)
  return {
    account,
    phone,
    daily: async (text: string) => (await phone.call(user.getEveryDay, {})).taskList!.find(({ task_desc }) => task_desc === text)!,
    claim: async (taskId: number | string) => (await phone.call(user.claimTask, { taskId })).says,
    dots: async () =>
      (await phone.call(notification.getAllRedDot, {})).data as { type: number; relation_ids: string; disable_time: number }[],
  }
}
const nothing = {} as never

it('pays each task of the day once, and its points open the chests one after the other', async () => {
  const { account, phone, daily, claim, dots } = player()
  const { coins } = account
  const played = await daily('完成1局游戏')
  expect(played).toMatchObject({ task_complete_degree: 0, task_need_degree: 1, task_complete_status: 0 })
  expect(await claim(played.task_id)).toBe('任务还没有完成')
  addFeat(account, 'played', nothing)
  const midnight = Date.parse('2026-03-11T00:00:00+08:00') / 1000
  expect(await dots()).toContainEqual(expect.objectContaining({ type: 2, relation_ids: played.task_id, disable_time: midnight }))

  const box = async () => (await phone.call(user.getTreasureChestlist, {})).boxList![0]!
  const open = async () => phone.call(user.claimBox, { boxId: (await box()).boxId })
  expect((await open()).says).toBe('活跃度不足，需要20活跃度')
  // Three claims of one task at once: one is paid and two are refused. They are sorted because it
  // doesn't matter which comes first.
  expect((await Promise.all([1, 2, 3].map(() => claim(played.task_id)))).toSorted()).toEqual(['', '奖励已经领取过了', '奖励已经领取过了'])
  // The claimed task has lost its dot. The chest has gained one, as tellOfChests runs after the
  // points are paid.
  expect((await dots()).filter(({ type }) => type === 2).map(({ relation_ids }) => relation_ids)).toEqual([
    (await daily('登录Quelmora')).task_id,
    (await box()).boxId,
  ])
  expect((await Promise.all([open(), open()])).map(({ code }) => code).toSorted()).toEqual([200, 500])
  expect([account.coins, (await box()).rewardStatus]).toEqual([coins + 15, 1])
  expect(differences()).toEqual([])
})

it('begins anew at midnight, and refuses what was yesterday', async () => {
  const { account, phone, daily, claim, dots } = player()
  addFeat(account, 'shared', {})
  const before = await daily('分享给朋友')
  // One second into the new day in China, but still 16:00:01 on the 10th by UTC: days counted by
  // UTC would not have turned.
  vi.setSystemTime(Date.parse('2026-03-11T00:00:01+08:00'))
  expect(await claim(before.task_id)).toBe('任务已更新')
  expect(await daily('分享给朋友')).toMatchObject({ task_complete_degree: 0 })
  // The phone has been there since yesterday, and looks at the home page.
  expect(await dots()).toEqual([])
  await phone.call(game.checkStartGame, { deviceId: '' })
  expect(await dots()).toContainEqual(expect.objectContaining({ relation_ids: (await daily('登录Quelmora')).task_id }))
})

it('counts a whole life for growing, and asks for credit', async () => {
  const { account, phone, claim } = player()
  for (let fans = 0; fans < 5; fans++) follow(player().account.uId, account.uId)
  // Nine games now and a told one thirty days later make the ten that the first task needs.
  addFeat(account, 'played', nothing, 9)
  vi.setSystemTime(noon + 30 * 86_400_000)
  addFeat(account, 'told', nothing)
  // As a folder from before has it.
  run("insert into orders (orderId, uId, itemId, createdAt, paidAt) values ('early', ?, 1, 1, 1)", account.uId)
  const done = (await phone.call(user.getGrowthTask, {})).taskList!.filter(({ task_complete_status }) => task_complete_status)
  expect(done.map(({ task_desc }) => task_desc)).toEqual(['完成10局游戏', '主持1局真人说书', '拥有5个粉丝', '完成首次充值'])
  // 79 is one too few and 80 is enough. The refused claim used nothing up, so the same one is paid
  // afterwards.
  changeAccount(account, { creditScore: 79 })
  expect(await claim(done[0]!.task_id)).toContain('信誉分低于80')
  changeAccount(account, { creditScore: 80 })
  expect(await claim(done[0]!.task_id)).toBe('')
})

it('takes no id that it did not give', async () => {
  const { phone } = player()
  // The first has the shape of a growing task's id, and its name is one that plain objects
  // inherit, so a lookup by key would find something.
  for (const taskId of ['g-constructor', 'd0-play', '', '57 or 1', 'd99999999999999999999-come'])
    expect((await phone.call(activity.getTaskreceivereward, { taskId: taskId as never })).code).toBe(500)
})
