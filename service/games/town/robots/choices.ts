import { pick } from '../../chance'
import { seatsNamed } from '../../opinions'
import { between, type Memory } from '../../whispers'
import { BUTLER, MONK, SEER } from '../roles'
import { isEvil, STORYTELLER, type Town } from '../town'
import { mostSuspicious, suspicions } from './mind'
import { dangers, deedOf, passesOn, wished } from './plans'

/** The seats that this robot would choose tonight, the best ones first. Whom it chose before comes last. */
export function choices(state: Town, seat: number, memory: Memory, random: () => number): number[] {
  const self = state.players[seat]!
  const known = between(memory, seat, STORYTELLER).flatMap(({ from, text }) => (from === seat ? seatsNamed(text) : []))
  const newFirst = (seats: number[]) => [...new Set([...seats.filter((other) => !known.includes(other)), ...seats])]
  const suspects = mostSuspicious(suspicions(state, seat, memory))
  if (isEvil(self)) {
    // Evil goes for good players while there are any: first for those who learn something every night, then for those whom nobody suspects.
    const agreed = wished(state, memory)
    const deed = deedOf(state, seat)
    const victims = newFirst(
      suspects.filter((other) => !isEvil(state.players[other]!) && !(deed === 'poison' && other === agreed)).toReversed(),
    )
    const first = deed === 'kill' && passesOn(state, seat) ? seat : deed === 'poison' ? undefined : agreed
    return [
      ...new Set([
        first ??
          pick(
            dangers(
              state,
              seat,
              memory,
              victims.filter((other) => !known.includes(other)),
            ),
            random,
          ) ??
          pick(victims.slice(0, 3), random) ??
          suspects[0]!,
        ...victims,
      ]),
    ]
  }
  // These two look after somebody they trust; all others look into those they don't.
  if (self.shown === MONK || self.shown === BUTLER) return suspects.toReversed()
  return self.shown === SEER ? newFirst(suspects) : suspects
}
