/*
 * Plays blocking, following, paging through fans, teenager mode and reports against a running
 * server, mostly through the one operation that takes an `actionType`. Players call it as the app
 * would; accounts, `reaches` and table rows are then looked at directly. The tests share one
 * server and database, so each makes its own people and looks only at those.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { CUSTOMER_SERVICE } from '../../protocol/people'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { rows } from '../database'
import { Player, server } from '../../tests/unit/table'
import * as socket from '../socket'
import { type Account, changeAccount, createAccount } from './account'
import { reaches } from './blocks'
import { follow, followedBy, unfollow } from './follows'

afterAll(() => server.close())

/**
 * `given` is spread last and holds the action with its own fields; the cast lets a test leave out
 * what the action doesn't need.
 */
const ask = (from: Player, { account }: Player, given: object) =>
  from.call(game.flaction, { yUId: account.korvaneId, ...given } as never) as Promise<{ blackStatus?: number; says?: string }>

it('keeps away from somebody whom they have blocked, until they think better of it', async () => {
  const [me, other] = [new Player({ gId: 0 }), new Player({ gId: 0 })]
  const state = async () => (await ask(me, other, { actionType: 'blackstatus' })).blackStatus
  await ask(me, other, { actionType: 'black', type: 1 })
  // A block works one way: the blocked one no longer reaches the blocker, who still reaches them.
  expect([await state(), reaches(other.account, me.account), reaches(me.account, other.account)]).toEqual([1, false, true])
  await ask(me, other, { actionType: 'black', type: 2 })
  expect([await state(), reaches(other.account, me.account)]).toEqual([0, true])
})

it('tells of a new fan once, and not at all whoever has blocked them', async () => {
  const [me, open, shut] = [new Player({ gId: 0 }), new Player({ gId: 0 }), new Player({ gId: 0 })]
  await ask(shut, me, { actionType: 'black', type: 1 })
  const tell = vi.spyOn(socket, 'tell')
  // `open` is followed, left and followed again, so a second notice would show up here as a second
  // entry.
  for (const idol of [open, shut, open]) {
    await ask(me, idol, { actionType: 'add' })
    await ask(me, idol, { actionType: 'del' })
  }
  // Other events give an empty array, which flatMap drops, so only the receivers of notices
  // remain.
  const told = tell.mock.calls.flatMap(([uId, event]) => (event === 'PushNotice' ? uId : []))
  vi.restoreAllMocks()
  expect(told).toEqual([open.account.uId])
})

it('lists fans to the end, each once, while more come and some go', async () => {
  const me = new Player({ gId: 0 })
  // With pages of 20, these 45 take three rounds: 20, 20 and 5.
  const fans = Array.from({ length: 45 }, () => createAccount({ registered: 1 }))
  for (const fan of fans) follow(fan.uId, me.account.uId)
  const seen: number[] = []
  let next: number | undefined
  do {
    const { userList } = await me.call(user.getFans, { flId: next })
    seen.push(...userList!.user.map(({ userBase }) => userBase.korvaneId))
    next = userList!.hasMore ? userList!.pageValue : undefined
    // The newcomer gets a higher rowid than the pages already passed, so it must not turn up
    // later. The fan that goes was the newest and was shown on the first page; from the second
    // round on there is nothing left to delete.
    follow(createAccount({ registered: 1 }).uId, me.account.uId)
    unfollow(fans.at(-1)!.uId, me.account.uId)
  } while (next)
  // Newest first, with the departed fan still in it and no newcomer.
  expect(seen).toEqual(fans.map(({ korvaneId }) => korvaneId).toReversed())
})

it('leaves a child to the customer service alone', () => {
  const [child, friend] = [createAccount({}), createAccount({})] as [Account, Account]
  // The same account but for its `korvaneId`, so that number alone makes the difference between
  // the refused friend and the admitted service.
  const service = { ...friend, korvaneId: CUSTOMER_SERVICE }
  changeAccount(child, { young: 1 })
  expect([reaches(friend, child), reaches(child, friend), reaches(service, child), reaches(child, service)]).toEqual([
    false,
    false,
    true,
    true,
  ])
})

it('follows nobody in teenager mode', async () => {
  const [child, other] = [new Player({ gId: 0 }), new Player({ gId: 0 })]
  // Followed before the mode is switched on, so that there is somebody left to unfollow in it:
  // `add` is refused then, `del` is not.
  await ask(child, other, { actionType: 'add' })
  changeAccount(child.account, { young: 1 })
  expect((await ask(child, new Player({ gId: 0 }), { actionType: 'add' })).says).toBe('青少年模式下不能关注别人')
  await ask(child, other, { actionType: 'del' })
  expect(followedBy(child.account.uId).size).toBe(0)
})

it('notes why somebody is reported, in the words of where it happened', async () => {
  const [me, other] = [new Player({ gId: 0 }), new Player({ gId: 0 })]
  // The same option 5 is looked up in two lists: without a `gId` among the reasons for talk, with
  // one among those for a game. Option 9 is in neither use a reason, and leaves no row.
  await ask(me, other, { actionType: 'report', option: 5 })
  await ask(me, other, { actionType: 'report', option: 5, gId: 7 })
  expect((await ask(me, other, { actionType: 'report', option: 9 })).says).toBe('请选择要举报的选项')
  expect(rows('select reason, gId from reports where reported = ?', other.account.korvaneId)).toEqual([
    { reason: '其他', gId: 0 },
    { reason: '开黑作弊', gId: 7 },
  ])
})
