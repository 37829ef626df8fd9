import type { NightCourse } from '../../../protocol/endpoints/gameB'
import type { Moment } from '../game'
import { called } from '../record'
import { abilityOf, afterNight, wakingSeats } from '../town/rulebook'
import { isAlive, isNight, living, nameOf } from '../town/town'
import type { Memory } from '../whispers'
import { chosenTonight, mayStillChoose, nightNews, saidTonight } from './nightNews'
import type { ToldTown } from './state'

/** How far a night has come, for whoever leads it: what to send, whose choice is missing, and what comes of all choices. */

/** What the choices do to the town, once nobody who does something may still make theirs. */
function deedsOf(state: ToldTown, memory: Memory, moment: Moment): NightCourse['deeds'] {
  const doers = wakingSeats(state).filter((seat) => abilityOf(state.players[seat]!.shown)!.does)
  const picks = doers.map((seat) => [seat, chosenTonight(state, memory, seat)] as const)
  const isOpen = doers.some((seat) => mayStillChoose(state, memory, seat, moment))
  if (state.settled === state.round || isOpen || picks.every(([, picked]) => !picked.length)) return undefined
  const choices = Object.fromEntries(picks)
  const after = afterNight(state, choices)
  return {
    choices: JSON.stringify(choices),
    picked: picks.map(
      ([seat, picked]) => `${nameOf(state.players[seat]!.shown)}${picked.length ? `选了${picked.map(called).join('、')}` : '没有选'}`,
    ),
    dead: living(state).filter((seat) => !isAlive(after.players[seat]!)),
  }
}

export function nightCourse(state: ToldTown, memory: Memory, moment: Moment): NightCourse {
  if (!isNight(state)) return { news: 0, waits: false }
  const news = nightNews(state, memory)
  const deeds = news.some(({ asks }) => asks) ? undefined : deedsOf(state, memory, moment)
  const waits = wakingSeats(state).some(
    (seat) =>
      abilityOf(state.players[seat]!.shown)?.picks &&
      saidTonight(state, memory, seat).length &&
      mayStillChoose(state, memory, seat, moment),
  )
  return { news: deeds ? 0 : news.length, waits, deeds }
}
