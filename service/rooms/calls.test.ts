/*
 * Plays a toy game with three players through the addresses that a game brings along, and checks
 * turns, payment, results and refusals. Before each test a fresh room is filled, readied and
 * started, and the clock is moved past the first phase, so a test begins with the first player's
 * turn. Calls go out through Player, while the room and the accounts are read directly to compare.
 */
import { afterAll, beforeEach, expect, it } from 'vitest'
import { game } from '../../protocol/endpoints/game'
import { gameH } from '../../protocol/endpoints/gameH'
import type { LiarStatus } from '../../protocol/status'
import '../../tests/toy/open'
import { LOOK_PRICE } from '../../tests/toy/rules'
import { Player, server } from '../../tests/unit/table'
import { book } from '../money/ledger'
import { mayJoin } from '../voice/rights'
import { join } from './coming'
import { create } from './finding'
import { beat } from './loop'

afterAll(() => server.close())

let players: Player[]
let room: ReturnType<typeof create>

/**
 * Beats with the time at which the present phase ends, so no test has to wait for real.
 */
const wait = () => beat(room.round.state.until)
const status = (player: Player): Promise<LiarStatus> => player.read(gameH.gameS)
const lines = async (player: Player) => (await status(player)).msgList.msg.map(({ content }) => content)

beforeEach(async () => {
  // The players share this object, because the room needs a host's account before it has a number;
  // it is filled in afterwards.
  const place = { gId: 0 }
  players = [new Player(place), new Player(place), new Player(place)]
  room = create(players[0]!.account, '3_1')
  place.gId = room.round.gId
  for (const { account } of players.slice(1)) join(room, account)
  for (const player of players) await player.act('ready')
  await players[0]!.act('start')
  wait()
})

it('a game whose players speak in turn says who is heard, to the phones and to the voice channel', async () => {
  const heard = async () => {
    const seen = await Promise.all(players.map(status))
    const inChannel = players.map(({ account }) => Number(mayJoin(account, String(room.zId)) === 'speaker'))
    expect(seen.map(({ maySpeak }) => maySpeak)).toEqual(inChannel)
    // The floor as the third player sees it, then a 1 for whoever may speak: [0, 1, 0, 0] is seat
    // 0 speaking, alone.
    return [seen[2]!.floor, ...inChannel]
  }
  expect(await heard()).toEqual([0, 1, 0, 0])
  expect(await players[1]!.act('vover')).toBe('还没轮到你')
  await players[0]!.act('vover')
  expect(await heard()).toEqual([1, 0, 1, 0])
})

it('a move is paid before it is made, once, and not at all when it is refused', async () => {
  const [first, second, third] = players as [Player, Player, Player]
  const coins = () => first.account.coins
  const look = (seqId: number, requestId: string, agreedGold = 0) =>
    first.call(game.attack, { gId: room.round.gId, seqId, requestId, agreedGold })
  book(first.account, 'welcome', { coins: -coins(), goldCoins: -first.account.goldCoins })
  expect([(await look(0, 'a')).code, (await look(1, 'b')).code]).toEqual([500, 433])
  book(first.account, 'welcome', { goldCoins: 1 })
  // The first asks for consent to spend gold, the second gives it, and the third repeats the
  // second's requestId and costs nothing more.
  const answers = [await look(1, 'c'), await look(1, 'c', 1), await look(1, 'c', 1)]
  expect(answers.map(({ code }) => code)).toEqual([435, 200, 200])
  // One gold coin became ten coins, and a single look was paid from them.
  expect([coins(), first.account.goldCoins]).toEqual([10 - LOOK_PRICE, 0])

  const learnt = expect.stringContaining('2号的数字是')
  // Asked again, it tells the same, but nothing has changed by it.
  expect(answers[1]!).toMatchObject(answers[2]!)
  expect((await lines(first)).filter((line) => line.includes('数字'))).toEqual([learnt])
  expect([...(await lines(second)), ...(await lines(third))]).not.toContainEqual(learnt)
  expect((await status(third)).userList.user[0]).toMatchObject({ userGame: { isCaptain: 1, isGoddess: 1, selfRole: 0 } })
})

it('a game with places instead of sides ends with its own result for each viewer', async () => {
  const { gId } = room.round
  for (const player of players) expect(await player.ask(gameH.question)).toBe('')
  expect(room.round.gId).not.toBe(gId)
  const { allUser, addExperience, user } = await players[1]!.read(gameH.overdata)
  const numbers = allUser.user.map(({ userGame }) => userGame.selfRole)
  expect(numbers).toEqual(numbers.toSorted((one, other) => other - one))
  expect(user!.userGame.seqId).toBe(1)
  expect(addExperience).toBe(allUser.user.find(({ isSelf }) => isSelf)!.userGame.addExperience)
})

it('an address of another game does nothing here', async () => {
  // The toy game has no entry for this address, so the room refuses it.
  expect(await players[0]!.ask(game.dravelSetDie, { ySeqId: 1, type: 1 })).toBe('这个房间里不能这样做')
})
