/*
 * Checks how finished games are stored and read back, in three ways: a game played at a real
 * table, a made-up one given to keepGame, and rows in older tables that takeOver moves into the
 * present ones. They share one database, so the made-up games have fixed ids of their own, 7 to
 * 10. Most expectations go through finishedGame, which rebuilds a game from its row and its seats.
 */
import { afterAll, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { gameB } from '../../protocol/endpoints/gameB'
import { reason } from '../../protocol/games/korvane'
import { createAccount, forgetAccount } from '../accounts/account'
import { db, rows, run } from '../database'
import { deal, Player, server, sitDown } from '../../tests/unit/table'
import { rollCall, seen } from '../rooms/presence'
import { type Finished, finishedGame, keepGame } from './finished'
import { takeOver } from './older'

afterAll(() => server.close())

it('keeps what a game was for everybody who sat there, and who was away from it', async () => {
  const table = await sitDown(5)
  const { gId, room, teller, players, watcher } = table
  // The two players who will be away: one comes back, the other doesn't.
  const [saint, demon] = [0, 4].map((seat) => room.round.people.find((person) => person.seat === seat)!)
  await deal(table, [10, 11, 12, 3, 1])
  // The assignment gives back the new value, so began is the start after it was moved a second
  // earlier, and the stored startedAt must equal it.
  const began = (room.round.state.began! -= 1000)
  // Two were last seen a minute before the start, the rest a minute after it. The roll call at
  // that later minute therefore finds just those two missing.
  for (const person of room.round.people) person.seen = person === saint || person === demon ? began - 60_000 : began + 60_000
  rollCall(began + 60_000)
  seen(room, saint!, began + 90_000)
  // Seat 3 was dealt role 3 and now becomes role 1, so its ending has to keep both.
  expect(await teller.ask(gameB.dravel_become, { ySeqId: 3, role: 1 })).toBe('')
  await teller.ask(game.dravelOver, { type: 3 })

  const { people, endings, story, startedAt, endedAt } = finishedGame(gId)!
  // Seats are read in order, and the teller sits at 15, behind the players at 0 to 4.
  expect(people.map(({ uId }) => uId)).toEqual([...players, teller].map(({ account }) => account.uId))
  expect(people.map(({ uId }) => uId)).not.toContain(watcher.account.uId)
  expect(people.map(({ away }) => away > 0)).toEqual([true, false, false, false, true, false])
  // Counted from the start of the game to the return at 90 seconds. From when the player was last
  // seen it would have been 150,000.
  expect(people[0]!.away).toBe(90_000)
  expect(endings).toMatchObject({ 0: { role: 10, good: true }, 3: { role: 1, dealt: 3, good: false }, 15: { role: 0 } })
  // A game that was stopped has no winner, and the teller has no side. Both are stored as null and
  // come back as undefined, not as false.
  expect([endings[0]!.won, endings[15]!.good]).toEqual([undefined, undefined])
  expect(story).toContainEqual({ round: 999, lines: ['游戏提前结束'] })

  // The cards as they were dealt had one demon, whoever followed it; whoever told the story had none of them.
  const replay = await teller.call(game.gameDuplication, { gId })
  expect(replay.roleSetting).toEqual({ villagerNums: 3, outSidersNums: 0, clawNums: 1, devilNums: 1 })
  // The seats ended with roles 10, 11, 12, 1 and 1; the role held twice is named once.
  expect([replay.user!.userGame.selfRole, replay.roleList!.map(({ name }) => name)]).toEqual([
    0,
    ['洗衣妇', '图书管理员', '调查员', '小恶魔'],
  ])
  // Somebody who had no seat in the game is answered as if it didn't exist.
  expect((await new Player({ gId }).call(game.gameDuplication, { gId })).says).toBe('没有找到这局游戏')
  expect([startedAt, endedAt >= startedAt]).toEqual([began, true])
})

const ending = { role: 0, experience: 20 }
/**
 * Seat 0 wins with place 1 and 30 points, seat 1 gets place 2 and 29 points, and so on.
 */
const played = (gId: number, uIds: string[]): Finished => ({
  gId,
  kind: '3_1',
  startedAt: 1000,
  endedAt: Date.now(),
  result: 0,
  counts: true,
  people: uIds.map((uId, seat) => ({ uId, seat, away: 0 })),
  endings: Object.fromEntries(uIds.map((_uId, seat) => [seat, { ...ending, won: !seat, place: seat + 1, points: 30 - seat }])),
  medals: {},
  more: { told: [1] },
})

it('a seat outlives its account, and a game those who read it', () => {
  const [first, second, robot] = [createAccount({}), createAccount({}), createAccount({ robot: 1 })]
  const told = played(7, [first.uId, second.uId, robot.uId])
  keepGame(told)
  expect(finishedGame(7)).toMatchObject(told)
  forgetAccount(first)
  // The database empties the uId of the seat when its account goes, and reading turns that null
  // into ''.
  expect(finishedGame(7)!.people).toMatchObject([{ uId: '' }, { uId: second.uId }, { uId: robot.uId }])
  expect(finishedGame(7)!.endings[0]).toMatchObject({ won: true, place: 1, points: 30 })
  forgetAccount(second)
  // Only the robot is left, and robots don't keep a game. Its seats go with it by the cascade.
  expect([finishedGame(7), rows('select 1 from seats where gId = 7')]).toEqual([undefined, []])
})

/**
 * A mission with as many records of failed teams as asked for.
 */
const mission = (isSuccess: number, teams: number) => ({
  isSuccess,
  records: Array.from({ length: teams }, () => ({ teamResult: '组队失败' })),
})

it('takes over what older versions kept, without what they told wrongly', () => {
  // The second id has no account, so its seat must come out with an empty uId.
  const [here, gone] = [createAccount({}).uId, 'gone']
  // As those versions had created them.
  db.exec(`create table finished (gId integer primary key, game text not null);
    create table plays (uId text not null references accounts on delete cascade, gId integer not null references games on delete cascade,
      seat integer not null, role integer not null, side text, won integer, place integer, points integer, primary key (uId, gId)) without rowid`)
  // All three have a row in games and one in plays. Game 8 has nothing more, while 9 and 10 also
  // get a fuller record in finished.
  for (const gId of [8, 9, 10]) {
    run("insert into games (gId, kind, startedAt, endedAt, result, story) values (?, '0_1', 1, 2, 0, '[]')", gId)
    run("insert into plays values (?, ?, 1, 8, 'good', 0, null, null)", here, gId)
  }
  const older = {
    gId: 9,
    kind: '0_1',
    startedAt: 1,
    endedAt: 2,
    result: 0,
    reason: reason.teamsRefused,
    story: [],
    best: { good: 1, evil: 0 },
    people: [gone, here].map((uId, seat) => ({ uId, seat })),
    endings: { 0: { role: 5, good: false, won: true, experience: 25 }, 1: { role: 8, good: true, won: false, experience: 10 } },
    medals: { [here]: [{ id: 1 }] },
    more: { taskResult: { 1: mission(1, 1), 2: mission(0, 5), 3: mission(0, 0) }, goddesCheckList: [1, 0], killAttackList: [{}] },
  }
  run('insert into finished values (9, ?)', JSON.stringify(older))
  // Here the dealt roles stand only in the words of the story, from which 1 and 4 are expected
  // below. JSON.stringify leaves out the undefined more.
  const heir = { ...older, gId: 10, kind: '2_2', story: [{ round: 1, lines: ['身份：1号小恶魔，2号红唇女郎'] }], more: undefined }
  run('insert into finished values (10, ?)', JSON.stringify(heir))
  takeOver(keepGame)

  expect(finishedGame(8)).toMatchObject({ endings: { 1: { role: 8, good: true, won: false } }, people: [{ uId: here, seat: 1 }] })
  // Medals move from account ids to seats. Mission 2, unsuccessful with five failed teams, becomes
  // 2, while mission 3, without any team, stays 0.
  expect(finishedGame(9)).toMatchObject({
    people: [{ uId: '' }, { uId: here }],
    endings: older.endings,
    best: older.best,
    medals: { 0: [], 1: [{ id: 1 }] },
    more: { taskResult: { 1: { isSuccess: 1 }, 2: { isSuccess: 2 }, 3: { isSuccess: 0 } }, goddesResultList: [0], killAttackList: [] },
  })
  expect(finishedGame(10)).toMatchObject({ endings: { 0: { dealt: 1 }, 1: { dealt: 4 } } })
  expect(rows("select name from sqlite_master where name in ('plays', 'finished')")).toEqual([])
  // Once the old tables are gone, running it again must not throw.
  takeOver(keepGame)
})
