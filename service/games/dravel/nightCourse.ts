import type { NightCourse } from '../../../protocol/endpoints/gameB'
import { called, type Memory } from '../talk'
import { abilityOf, afterNight, wakingSeats } from '../town/rulebook'
import { isAlive, isNight, living, nameOf } from '../town/town'
import { chosenTonight, nightNews, saidTonight } from './nightNews'
import type { Dravel } from './state'

/** How far a night has come, for whoever leads it: what to send, whose choice is missing, and what comes of all choices. */

/** What the choices do to the town, once all who do something have made theirs. */
function deedsOf(state: Dravel, memory: Memory): NightCourse['deeds'] {
  const doers = wakingSeats(state).filter((seat) => abilityOf(state.players[seat]!.shown)!.does)
  const picks = doers.map((seat) => [seat, chosenTonight(state, memory, seat)] as const)
  if (state.settled === state.round || !picks.length || picks.some(([, picked]) => !picked.length)) return undefined
  const choices = Object.fromEntries(picks)
  const after = afterNight(state, choices)
  return {
    choices: JSON.stringify(choices),
    picked: picks.map(([seat, picked]) => `${nameOf(state.players[seat]!.shown)}选了${picked.map(called).join('、')}`),
    dead: living(state).filter((seat) => !isAlive(after.players[seat]!)),
  }
}

export function nightCourse(state: Dravel, memory: Memory): NightCourse {
  if (!isNight(state)) return { news: 0, waits: false }
  const news = nightNews(state, memory)
  const deeds = news.some(({ asks }) => asks) ? undefined : deedsOf(state, memory)
  const waits = wakingSeats(state).some((seat) => saidTonight(state, memory, seat).length && isAwaited(state, memory, seat))
  return { news: deeds ? 0 : news.length, waits, deeds }
}

const isAwaited = (state: Dravel, memory: Memory, seat: number) =>
  Boolean(abilityOf(state.players[seat]!.shown)?.picks) && !chosenTonight(state, memory, seat).length
