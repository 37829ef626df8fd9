/*
 * Plays one game in a real room through the endpoints and checks what two players and a watcher
 * can read at each stage. The room's state is changed in place to fix cards and shots, and `beat`
 * moves time on to each deadline. The order matters: the same reads are made before the doubt,
 * after it and at the verdict.
 */
import { afterAll, expect, it } from 'vitest'
import { gameH } from '../../../protocol/endpoints/gameH'
import { phase } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import { join, watch } from '../../rooms/coming'
import { create } from '../../rooms/finding'
import { beat } from '../../rooms/loop'
import { Player, server } from '../../../tests/unit/table'
import type { Liar } from './state'

afterAll(() => server.close())

const look = (viewer: Player): Promise<LiarStatus> => viewer.read(gameH.gameS)

it('tells nobody what others hold or have played, until a doubted play is turned over', async () => {
  const table = { gId: 0 }
  const [first, second, watcher] = [new Player(table), new Player(table), new Player(table)]
  const room = create(first.account, '3_1')
  table.gId = room.round.gId
  join(room, second.account)
  watch(room, watcher.account)
  await second.act('ready')
  await first.act('start')

  const state = () => room.round.state as Liar
  while (state().status !== phase.turns) beat(state().until)
  Object.assign(state(), { luck: 'K', turn: 0, hands: { 0: ['Joker', 'A', 'A'], 1: ['Q', 'Q'] } })

  // K is left out of the pattern because the lucky card is shown to everybody. No hand here holds
  // one, so whatever matches is a card given away.
  const faces = async (viewer: Player) => [...new Set(JSON.stringify(await look(viewer)).match(/"(Q|A|Joker)"/g))]
  const seen = () => Promise.all([first, second, watcher].map(faces))
  expect(await seen()).toEqual([['"Joker"', '"A"'], ['"Q"'], []])
  // The blanks still tell how many cards seat 0 holds.
  expect((await look(second)).userList.user[0]).toMatchObject({ userGame: { userCards: ['', '', ''] } })

  expect(await second.ask(gameH.produce, { cards: 'Q' })).toBe('还没轮到你')
  expect(await first.ask(gameH.produce, { cards: 'A,Joker' })).toBe('')
  expect(await second.ask(gameH.question)).toBe('')
  // The doubt is made but not yet judged: the Joker has left the first player's hand, and the play
  // is shown to nobody, not even to the one who made it.
  expect(await seen()).toEqual([['"A"'], ['"Q"'], []])
  beat(state().until)
  expect(state().status).toBe(phase.verdict)
  // The A made the play a lie, so the doubter was right and the result is 1.
  expect((await look(watcher)).game.statusData.challenge).toEqual({
    lanchSeqId: 1,
    acceptSeqId: 0,
    produce: ['A', 'Joker'],
    questionResult: 1,
  })

  // Three shots taken leave seat 0 a single chance, which makes the hit certain and ends the game
  // with this round.
  Object.assign(state(), { shots: { 0: 3, 1: 0 } })
  const { gId } = room.round
  // A changed gId tells that the room has gone on to another round.
  while (room.round.gId === gId) beat(state().until)
  const { allUser, bolSelfRank, addExperience } = await first.read(gameH.overdata)
  // Seat 0 outlived nobody, so its 7 holds nothing for places.
  expect([allUser.user.map(({ userGame }) => userGame.seqId), bolSelfRank, addExperience]).toEqual([[1, 0], 0, 7])
})
