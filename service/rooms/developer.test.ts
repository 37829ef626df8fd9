/*
 * Checks that the shortcuts for trying a game out are refused until settings.developer is on, and
 * what they do once it is. One table of five goes through the whole test, so each step builds on
 * the state that the last one left.
 */
import { afterAll, expect, it } from 'vitest'
import { gameB } from '../../protocol/endpoints/gameB'
import { gameTest } from '../../protocol/endpoints/gameTest'
import { deal, type Player, server, sitDown } from '../../tests/unit/table'
import { settings } from '../settings'

afterAll(async () => {
  // The setting is shared, so it goes back to off.
  settings.developer = false
  await server.close()
})

const rolesSeenBy = async (viewer: Player) =>
  (await viewer.look()).userList.user.slice(0, 5).map((seat) => (seat.isEmpty ? undefined : seat.userGame.selfRole))

it('whoever tries a game out goes through its phases, sees the cards and hears short speeches; otherwise nobody can', async () => {
  const roles = [14, 15, 17, 3, 1]
  const table = await sitDown(roles.length)
  const [developer, other] = table.players as [Player, Player]
  await deal(table, roles)
  expect([await developer.ask(gameTest.getClosegame), await developer.ask(gameTest.getGetrole)]).toEqual(
    Array(2).fill('只有开发环境可以这样做'),
  )

  settings.developer = true
  await developer.ask(gameTest.getGetrole)
  // The developer sees all five cards, the other still only their own, 15 at seat 1.
  expect([await rolesSeenBy(developer), await rolesSeenBy(other)]).toEqual([roles, [0, 15, 0, 0, 0]])

  await developer.ask(gameTest.getSettimetype, { zId: table.room.zId, type: 2 })
  const phases = []
  for (let skipped = 0; skipped < 2; skipped++) {
    await developer.ask(gameTest.getClosestage)
    phases.push(table.room.round.state.status)
    // Who saw another phase ends none.
    await developer.ask(gameTest.getClosestage, { status: 1 })
  }
  await other.ask(gameB.dravel_realnomination, { ySeqId: 0 })
  const { status, since, until } = table.room.round.state
  // The nomination brings the third status, and short speeches make that phase last 3 seconds.
  expect([...phases, status, Math.round((until - since) / 1000)]).toEqual([7000, 10000, 10500, 3])
})
