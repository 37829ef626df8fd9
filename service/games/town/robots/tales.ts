import { chosenRoles } from '../../../catalogue/chosen'
import { MINION, OUTSIDER, type RolePage, TOWNSFOLK } from '../../../catalogue/roles'
import { dice, pick, shuffled } from '../../chance'
import type { Moment } from '../../game'
import { EVIL_SIDE, type Memory } from '../../whispers'
import { safeRoles } from '../bluffs'
import { baseCounts } from '../counts'
import type { News } from '../news'
import { DRUNK, IMP, POISONER } from '../roles'
import { abilityOf } from '../rulebook'
import { isAlive, isEvil, isNight, seatsOf, type Town } from '../town'
import { isAgainst } from './reasons'
import { type Claim, type Claims, claimsIn, latestNight, learned } from './claims'

/** Who a robot says it is, and what it says it knows. Liars know no more than their own side does, and stay with what they said. */

/** What the host has chosen: liars play somebody from the edition. */
type Choices = Pick<Moment, 'options'>

/** What a seat has said of itself so far, in public or to somebody alone. */
export function ownClaim(town: Town, seat: number, { lines, whispers }: Memory): Claim | undefined {
  const said = whispers
    .filter(({ from, to }) => from === seat && (to in town.players || to === EVIL_SIDE))
    .map((whisper) => ({ ...whisper, to: -2 }))
  return claimsIn(town, { lines: lines.filter(({ publicSeqId }) => publicSeqId === seat), whispers: said }, -2).get(seat)
}

const SAFE = 0.6

/** Evil ones play somebody from the book: as often an outsider as there are such, mostly somebody whom nobody holds, and never what was just claimed. */
function bluff(town: Town, seat: number, edition: RolePage[], claims: Claims): number {
  const friends = seatsOf(town).filter((other) => isEvil(town.players[other]!))
  const random = dice(town, seat, 11)
  const counts = baseCounts(seatsOf(town).length)!
  const taken = [...claims].filter(([other]) => other !== seat).map(([, { role }]) => role)
  const isFree = (id: number) => !taken.includes(id)
  // A minion may have brought more outsiders.
  const outsiders = counts[OUTSIDER] + counts[MINION] / 2
  if (random() < outsiders / (outsiders + counts[TOWNSFOLK])) {
    const outsider = pick(
      edition.filter(({ id, group }) => group === OUTSIDER && id !== DRUNK && isFree(id)),
      random,
    )
    if (outsider) return outsider.id
  }
  const safe = safeRoles(town, edition)
  const own = safe[friends.indexOf(seat)]
  if (own !== undefined && isFree(own) && random() < SAFE) return own
  const townsfolk = edition.filter(({ id, group }) => group === TOWNSFOLK && !safe.includes(id))
  return (
    (
      pick(
        townsfolk.filter(({ id }) => isFree(id)),
        random,
      ) ?? pick(townsfolk, random)
    )?.id ?? own!
  )
}

export function claimed(town: Town, seat: number, memory: Memory, { options }: Choices): number {
  const self = town.players[seat]!
  if (!isEvil(self)) return self.shown
  return (
    ownClaim(town, seat, memory)?.role ??
    bluff(town, seat, chosenRoles(options), new Map([...claimsIn(town, memory, EVIL_SIDE), ...claimsIn(town, memory, seat)]))
  )
}

/** Whom the evil side puts the blame on: the same innocent ones, as many as they are themselves, and better those who still live. */
function scapegoats(town: Town): number[] {
  const good = shuffled(
    seatsOf(town).filter((seat) => !isEvil(town.players[seat]!)),
    dice(town, 13),
  )
  return [...good.filter((seat) => isAlive(town.players[seat]!)), ...good.filter((seat) => !isAlive(town.players[seat]!))].slice(
    0,
    seatsOf(town).length - good.length,
  )
}

/** The town as a liar paints it: everybody is who they say, but those who are blamed are evil. */
function painted(town: Town, seat: number, role: number, claims: Claims, edition: RolePage[], blamed: number[]): Town {
  const random = dice(town, seat, 13)
  const said = [role, ...[...claims].map(([, claim]) => claim.role)]
  const left = shuffled(
    edition.filter(({ id, group }) => group === TOWNSFOLK && !said.includes(id)),
    random,
  )
  const minion =
    pick(
      edition.filter(({ group }) => group === MINION),
      random,
    )?.id ?? POISONER
  const imagined = (other: number) => {
    if (other === seat) return role
    if (blamed.includes(other)) return other === blamed[0] ? IMP : minion
    return claims.get(other)?.role ?? left.pop()?.id ?? role
  }
  return { ...town, players: Object.fromEntries(seatsOf(town).map((other) => [other, { ...town.players[other]!, role: imagined(other) }])) }
}

/** How many stories a liar thinks of that put the blame on somebody. */
const TRIES = 4
/** The first story that is safe to tell. */
function safely(isSafe: (news: News | undefined) => unknown, telling: (time: number) => News | undefined) {
  for (let time = 0; time <= TRIES; time++) {
    const news = telling(time)
    if (isSafe(news)) return news
  }
  return undefined
}

function invented(town: Town, seat: number, memory: Memory, { options }: Choices): Record<number, News> {
  const role = claimed(town, seat, memory, { options })
  const before = ownClaim(town, seat, memory)?.news ?? {}
  const { learns, picks = 0, wakes } = abilityOf(role) ?? {}
  const night = wakes === 'first' ? 1 : latestNight(town)
  const died = town.players[seat]!.died
  const isAwake =
    wakes === 'dying'
      ? died === night && isNight({ round: night })
      : (wakes !== 'later' || night > 1) && (died === undefined || died > night)
  if (!learns || !isAwake || (wakes === 'first' ? Object.keys(before).length : before[night])) return before
  const friends = seatsOf(town).filter((other) => isEvil(town.players[other]!))
  const claims = claimsIn(town, memory, seat)
  const telling = (blamed: number[], time: number) => {
    const tale = { ...painted(town, seat, role, claims, chosenRoles(options), blamed), round: night, seed: dice(town, seat, time, 19)() }
    const chosen = shuffled(
      seatsOf(town).filter((other) => other !== seat),
      dice(town, seat, night, time),
    )
    return learns(tale, seat, chosen.slice(0, picks), tale)
  }
  // Nobody points at their own side, and whoever can't help it has seen nothing bad.
  const isSafe = (news: News | undefined) => news && !friends.some((friend) => isAgainst(news, friend))
  const news = safely(isSafe, (time) => telling(time < TRIES ? scapegoats(town) : [], time)) ?? telling(scapegoats(town), 0)
  return news ? { ...before, [night]: news } : before
}

/** What a robot says it was told, by night. */
export const knownTo = (town: Town, seat: number, memory: Memory, choices: Choices): Record<number, News> =>
  isEvil(town.players[seat]!) ? invented(town, seat, memory, choices) : learned(town, seat, memory)
