import { EVIL_SIDE, type Memory } from '../../talk'
import { pick } from '../../chance'
import { BUTLER, MONK, SEER } from '../roles'
import { abilityOf } from '../rulebook'
import { isBad, living, STORYTELLER, type Town } from '../town'
import { claimsIn } from './claims'
import { between, seatsNamed, sinceThen } from './listening'
import { mostSuspicious, suspicions } from './mind'

/** Whom the evil ones have agreed on. */
const wished = (state: Town, { whispers }: Memory) =>
  sinceThen(state, whispers)
    .filter(({ to }) => to === EVIL_SIDE)
    .flatMap(({ text }) => seatsNamed(text))
    .findLast((other) => living(state).includes(other) && !isBad(state.players[other]!))

/** The seats that this robot would choose tonight, the best ones first. Whom it chose before comes last. */
export function choices(state: Town, seat: number, memory: Memory, random: () => number): number[] {
  const self = state.players[seat]!
  const known = between(memory, seat, STORYTELLER).flatMap(({ from, text }) => (from === seat ? seatsNamed(text) : []))
  const newFirst = (seats: number[]) => [...new Set([...seats.filter((other) => !known.includes(other)), ...seats])]
  const suspects = mostSuspicious(suspicions(state, seat, memory))
  if (isBad(self)) {
    // Evil goes for good players while there are any: first for those who learn something every night, then for those whom nobody suspects.
    const victims = newFirst(suspects.filter((other) => !isBad(state.players[other]!)).toReversed())
    const claims = claimsIn(state, memory, seat)
    const dangerous = victims.filter((other) => !known.includes(other) && abilityOf(claims.get(other)?.role ?? 0)?.wakes === 'every')
    const first = wished(state, memory) ?? pick(dangerous, random) ?? pick(victims.slice(0, 3), random) ?? suspects[0]!
    return [...new Set([first, ...victims])]
  }
  // These two look after somebody they trust; all others look into those they don't.
  if (self.shown === MONK || self.shown === BUTLER) return suspects.toReversed()
  return self.shown === SEER ? newFirst(suspects) : suspects
}
