/*
 * Plays one story through its phases and compares what the storyteller, the players and a watcher
 * are told about the cards after each step. `known` reduces a reply to pairs of numbers, and
 * `nothing` and `own` build the pairs to expect. Every test gets a fresh table, while the server
 * is shared and closes at the end. The last test asks who may read a finished game.
 */
import { afterAll, beforeEach, expect, it } from 'vitest'
import { gameB } from '../../../protocol/endpoints/gameB'
import { game } from '../../../protocol/endpoints/game'
import type { StorytellerStatus } from '../../../protocol/status'
import { leave } from '../../rooms/coming'
import { deal, Player, server, sitDown, type Table } from './table'

/** Reads the raw replies of everybody in every phase of a day and a night. */

const [DRUNK, POISONER, IMP, MONK, CHEF, SAINT] = [6, 3, 1, 17, 13, 9] as const
/** By seat; the drunk believes to be a soldier. */
const roles = [DRUNK, POISONER, IMP, MONK, CHEF, 14, 12, SAINT, 15]
const SOLDIER = 21

let table: Table
beforeEach(async () => {
  table = await sitDown(roles.length)
})
afterAll(() => server.close())

/**
 * Gives a pair of real and shown role for each of the nine player seats. An empty seat becomes
 * undefined, so it cannot pass for a hidden card, which is [0, 0].
 */
const known = ({ userList }: StorytellerStatus) =>
  userList.user.slice(0, roles.length).map((seat) => (seat.isEmpty ? undefined : [seat.userGame.selfRole, seat.userGame.showRole]))

const nothing = () => roles.map(() => [0, 0])
/**
 * `with` copies the list, so one seat changes and the rest stay hidden: `own(3, 17)` has [17, 17]
 * at index 3 and [0, 0] elsewhere.
 */
const own = (seat: number, role: number) => nothing().with(seat, [role, role])

/**
 * Holds in any phase after the deal, whoever has died, so the tests can repeat it after each step.
 */
async function everybodyKeepsTheirSecrets() {
  const { teller, players, watcher } = table
  const [drunk, poisoner, imp, monk] = players as [Player, Player, Player, Player]
  // Only the storyteller sees the drunk as [6, 21]. The drunk gets [21, 21], as a 6 in either
  // place would reveal the truth.
  const asDealt = roles.map((role) => (role === DRUNK ? [DRUNK, SOLDIER] : [role, role]))
  const evil = nothing().with(1, [POISONER, POISONER]).with(2, [IMP, IMP])
  expect(known(await teller.look())).toEqual(asDealt)
  expect(known(await drunk.look())).toEqual(own(0, SOLDIER))
  expect(known(await poisoner.look())).toEqual(evil)
  expect(known(await imp.look())).toEqual(evil)
  expect(known(await monk.look())).toEqual(own(3, MONK))
  expect(known(await watcher.look())).toEqual(nothing())
  // Nobody's account id is anybody else's business.
  const text = JSON.stringify(await monk.look())
  for (const { account } of [teller, drunk, watcher]) expect(text).not.toContain(account.uId)
}

const next = () => table.teller.ask(gameB.dravel_status_switch)
const status = async () => (await table.watcher.look()).game.status
const isDead = async (viewer: Player, seat: number) => {
  const found = (await viewer.look()).userList.user[seat]!
  return found.isEmpty ? undefined : found.userGame.isDie
}

it('tells nobody anything before the cards are dealt', async () => {
  for (const viewer of [table.teller, ...table.players, table.watcher]) expect(known(await viewer.look())).toEqual(nothing())
})

it('keeps every secret from the cards to the next night, also of and from the dead', async () => {
  const { teller, players, watcher, wait } = table
  // The empty `wait` keeps `deal` from moving time on, so that phase 4000 can be looked at before
  // the real `wait` leads into the night.
  await deal({ ...table, wait: () => {} }, roles, SOLDIER)
  expect(await status()).toBe(4000)
  await everybodyKeepsTheirSecrets()

  wait()
  expect(await status()).toBe(14000)
  await everybodyKeepsTheirSecrets()
  // Seat 3 is the monk. Even the victim reads 0 until the day begins; only the storyteller reads 1
  // at once.
  await teller.ask(game.dravelSetDie, { ySeqId: 3, type: 1 })
  // A death at night is found in the morning.
  expect([await isDead(teller, 3), await isDead(players[3]!, 3), await isDead(watcher, 3)]).toEqual([1, 0, 0])

  for (const phase of [7000, 10000]) {
    await next()
    expect(await status()).toBe(phase)
    await everybodyKeepsTheirSecrets()
    expect(await isDead(watcher, 3)).toBe(1)
  }
  // The chef on seat 4 nominates the imp on seat 2, which opens 10500.
  await players[4]!.ask(gameB.dravel_realnomination, { ySeqId: 2 })
  // Time alone leads through the nomination and back to 10000. The last `wait` must not end that
  // phase, since the next switch has to give 13000.
  for (const phase of [10500, 11000, 12000, 10000]) {
    expect(await status()).toBe(phase)
    await everybodyKeepsTheirSecrets()
    wait()
  }
  for (const phase of [13000, 14000]) {
    await next()
    expect(await status()).toBe(phase)
    await everybodyKeepsTheirSecrets()
  }
})

it('is read afterwards by those who were there, and by nobody else', async () => {
  const { teller, players, watcher, gId, room } = table
  await deal(table, roles, SOLDIER)
  await teller.ask(game.dravelOver, { type: 3 })
  // Knowing the game's id is not enough to read it.
  const stranger = new Player({ gId })
  const read = (reader: Player) => reader.ask(game.gameDuplication, { gId })
  expect(await Promise.all([teller, players[0]!, watcher, stranger].map(read))).toEqual(['', '', '', '没有找到这局游戏'])
  leave(room, players[0]!.account.uId)
  leave(room, watcher.account.uId)
  // A player who has left can still read the game, but a watcher loses that right on leaving.
  expect(await Promise.all([players[0]!, watcher].map(read))).toEqual(['', '没有找到这局游戏'])
})
