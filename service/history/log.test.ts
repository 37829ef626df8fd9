/*
 * Checks the game log and the rankings through the calls that a phone makes. Games come in by two
 * ways: keepGame stores finished ones directly, with chosen numbers and times, while play sends a
 * room through finishGame, so that the weekly counts and red dots follow too. The ranking test
 * builds on its own earlier plays, so the order of its steps matters.
 */
import { expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { type Account, createAccount } from '../accounts/account'
import { createServer } from '../http/server'
import '../operations'
import { rows } from '../database'
import { enter, openRoom } from '../rooms/room'
import { finishGame } from '../rooms/results'
import { Visitor } from '../../tests/unit/visitor'
import { keepGame } from './finished'
import { inWords } from './log'
import { placeOn } from './rankings'

const server = await createServer({ live: false })
function visitor(account: Account) {
  const phone = new Visitor(server)
  phone.signIn(account.uId)
  return phone
}

const MINUTE = 60_000

it('reads a log of many games to its end, the latest first, with a word for each', async () => {
  const me = createAccount({ registered: 1 })
  const phone = visitor(me)
  const begin = Date.now() - 100 * MINUTE
  // A room that stood empty for long has given its next game an old number.
  const numbers = Array.from({ length: 45 }, (_, at) => (at === 44 ? 100 : 1000 + at))
  // Games begin a minute apart and last 25, so the first ended 75 minutes ago and the last 31:
  // none ends in the future.
  numbers.forEach((gId, at) =>
    keepGame({
      gId,
      kind: at % 2 ? '0_1' : '2_1',
      startedAt: begin + at * MINUTE,
      endedAt: begin + (at + 25) * MINUTE,
      result: 1,
      counts: true,
      people: [{ uId: me.uId, seat: at === 2 ? 15 : 0, away: 0 }],
      endings: { 0: { role: 1, good: true, won: at === 4 ? undefined : at > 20, experience: 15 }, 15: { role: 0, experience: 20 } },
      medals: {},
    }),
  )
  const page = async (gId?: number) => (await phone.call(game.getKorvaneRecord, { gId })).gameLogList!.gameLog
  const first = await page()
  // The last gId of a page is where the next one goes on. The first page holds 100 and then 1043
  // down to 1025, so this one must begin with 1024.
  const second = await page(first.at(-1)!.gId)
  const third = await page(second.at(-1)!.gId)
  const all = [...first, ...second, ...third]
  expect([first.length, second.length, third.length, await page(third.at(-1)!.gId)]).toEqual([20, 20, 5, []])
  expect(all.map(({ gId }) => gId)).toEqual(numbers.toReversed())
  expect(all.at(-1)).toMatchObject({ zType: 2, roleName: '小恶魔', isSucc: 0, resultText: '失败', duration: '25分钟' })
  expect(all.at(-2)).toMatchObject({ zType: 0, roleName: '梅林', rolePortrait: '/emblem/krv-1.svg' })
  // Game 2 was told from seat 15 and game 4 has no winner, so neither carries isSucc and only the
  // text tells them apart.
  expect([all.at(-3), all.at(-5)]).toMatchObject([{ resultText: '说书人', roleName: '说书人' }, { resultText: '提前结束' }])
  expect([all.at(-3), all.at(-5)].map((entry) => entry!.isSucc)).toEqual([undefined, undefined])
})

// It is 22:00 on 1 January in China. 16:05 UTC on 30 December is already the 31st there, so
// yesterday; an hour earlier is two days back and in another year, which brings out the full date.
it.each([
  ['2027-01-01T13:47:00Z', '今天 21:47'],
  ['2026-12-31T15:59:00Z', '昨天 23:59'],
  ['2026-12-30T16:05:00Z', '昨天 00:05'],
  ['2026-12-30T15:05:00Z', '2026年12月30日 23:05'],
])('tells %s as %s', (at, words) => {
  expect(inWords(Date.parse(at), Date.parse('2027-01-01T14:00:00Z'))).toBe(words)
})

const play = (people: Account[], counts = true) => {
  const room = openRoom({ kind: '3_1', size: 4 })!
  people.forEach((account, seat) => (enter(room, account).seat = seat))
  finishGame(room, {
    result: 0,
    counts,
    endings: Object.fromEntries(people.map((_, seat) => [seat, { role: 0, won: counts ? !seat : undefined, experience: counts ? 15 : 0 }])),
  })
  room.round.people = []
}

it('ranks by what profiles show, older players first among equals, and counts no game of robots alone', async () => {
  const [first, second, third, robot] = [{ games: 9000 }, { games: 9001 }, { games: 9000 }, { games: 9000, robot: 1 as const }].map(
    (given) => createAccount({ registered: 1, nickName: '客人', ...given }),
  ) as [Account, Account, Account, Account]
  const { rankList, currentUser } = await visitor(third).call(user.getRanklist, { type: 2, timeType: 5 })
  expect(rankList!.slice(0, 4).map(({ user_id }) => user_id)).toEqual([second, first, third, robot].map(({ korvaneId }) => korvaneId))
  expect(currentUser).toMatchObject({ position_desc: '第3名', total_game_count: 9000, week_game_count: 0 })
  expect(JSON.stringify(rankList)).not.toContain(second.uId)

  const weekly = async (account: Account) => (await visitor(account).call(user.getRanklist, { type: 2, timeType: 3 })).currentUser
  expect((await weekly(first))!.position_desc).toBe('未上榜')
  play([first, robot], false)
  play([robot, robot])
  // Neither game gave a row for the week: the first did not count, the second had robots alone.
  expect([placeOn('week', first), placeOn('week', robot), robot.games]).toEqual([0, 0, 9000])
  play([first, robot])
  play([first, third])
  expect(await weekly(first)).toMatchObject({ position_desc: '第1名', week_game_count: 2, total_game_count: 9002 })
  // Third and the robot have one game each, and the account created earlier stands first.
  expect(await weekly(third)).toMatchObject({ position_desc: '第2名' })
  // Both counted games raise this dot, but one is kept for each player, type and week.
  expect(rows('select 1 from redDots where uId = ? and type = 6', first.uId)).toHaveLength(1)
})
