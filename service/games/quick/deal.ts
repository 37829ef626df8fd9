import { lineTypes } from '../../../protocol/lines'
import { DEMON, MINION, OUTSIDER, type RolePage, roleOf, roles, TOWNSFOLK } from '../../catalogue/roles'
import type { Moment } from '../game'
import { bluffAdvice, safeRoles } from '../town/bluffs'
import { baseCounts, type Counts, draw } from '../town/counts'
import { pick, shuffled } from '../chance'
import { called } from '../record'
import { DRUNK } from '../town/roles'
import { addLine, isEvil, keepInStory, nameOf, type Player, seatsOf } from '../town/town'
import type { Quick } from './state'

/** Who gets which card. A few of them can be bought before. */

const prices: Record<number, number> = { [DEMON]: 60, [MINION]: 40, [OUTSIDER]: 10, [TOWNSFOLK]: 20 }
export const priceOf = (role: number) => prices[roleOf(role)!.group]!

/** How many cards of a group are dealt to so many players. */
const dealtOf = (group: number, players: number) => baseCounts(players)![group as keyof Counts]

/** How many of each group are offered. */
const offered: [group: number, count: number][] = [
  [DEMON, 1],
  [MINION, 2],
  [TOWNSFOLK, 4],
  [OUTSIDER, 1],
]
/** Who brings more outsiders would take others their cards, and the drunk must not know his own. */
const forSale = roles.filter(({ id, outsiders }) => id !== DRUNK && !outsiders)
export const offers = (players: number, random: () => number): number[] =>
  offered
    .filter(([group]) => dealtOf(group, players))
    .flatMap(([group, count]) =>
      shuffled(
        forSale.filter((role) => role.group === group),
        random,
      ).slice(0, count),
    )
    .map(({ id }) => id)

/** Whether a role can still be bought: nobody has it, and its group has a free place. */
export function isFree({ bought, players }: Quick, role: number) {
  const taken = Object.values(bought)
  const { group } = roleOf(role)!
  return (
    !taken.includes(role) && taken.filter((other) => roleOf(other)!.group === group).length < dealtOf(group, Object.keys(players).length)
  )
}

export function deal(state: Quick, { random }: Moment): Quick {
  const seats = seatsOf(state)
  const held = Object.values(state.bought).map((id) => roleOf(id)!)
  const picked = draw(seats.length, roles, random, held)!
  const isLeft = (role: RolePage) => !held.includes(role)
  const cards = shuffled(picked.filter(isLeft), random).map(({ id }) => id)
  const disguise = pick(
    roles.filter((role) => role.group === TOWNSFOLK && !picked.includes(role)),
    random,
  )!.id

  const players = Object.fromEntries(
    seats.map((seat): [number, Player] => {
      const role = state.bought[seat] ?? cards.pop()!
      return [seat, { role, shown: role === DRUNK ? disguise : role, hasVote: true }]
    }),
  )
  const list = seats.map((seat) => `${called(seat)}${nameOf(players[seat]!.role)}`)
  const dealt = keepInStory({ ...state, round: 1, players }, `身份：${list.join('，')}`)
  const evil = seats.filter((seat) => isEvil(players[seat]!))
  const team = evil.map((seat) => `${called(seat)}${nameOf(players[seat]!.role)}`).join('、')
  return addLine(addLine(dealt, { mType: lineTypes.event, content: `你的阵营：${team}`, to: evil }), {
    mType: lineTypes.event,
    content: bluffAdvice(safeRoles(dealt, roles)),
    to: evil,
  })
}
