/*
 * Chooses the next move of a robot. The entry point hands the assistant's seat to its own function
 * and otherwise looks up a turn by the current phase; a phase without one, such as dusk, gives no
 * move. A turn returns one move or undefined, so anything in several steps, like speaking and then
 * passing the word on, is spread over several calls that look at the state afresh. Before that,
 * withNights puts what the game state knows of the night into the robot's memory.
 */
import { phase } from '../../../protocol/games/quick'
import { ASSISTANT } from '../../../protocol/people'
import type { Game, Move } from '../game'
import { called } from '../record'
import type { Memory } from '../whispers'
import { assistant } from '../town/robots/assistant'
import { choices } from '../town/robots/choices'
import { hasLasted } from '../pace'
import { mostSuspicious, suspicions } from '../town/robots/mind'
import { conspire, converse, say, type Turn } from '../town/robots/speaking'
import { nominate, plead, vote } from '../town/robots/voting'
import { claim, doubt, hasNews } from '../town/robots/words'
import { choicesOf } from '../town/rulebook'
import { living, STORYTELLER } from '../town/town'
import { canShoot, speaker } from './moves'
import { awake, hasChosen, picksOf } from './night'
import { mayNominate, type Quick } from './state'

/** Robots in a game without a storyteller. They think and speak as at any other table, and never keep people waiting. */

const seatsGiven = (name: string, seats: number[]): Move => ({ name, given: { ySeqId: String(seats) } })

/**
 * Until it is time to choose, and again once it has chosen, a robot may talk with its side
 * instead.
 */
const byNight: Turn<Quick> = (state, seat, moment, memory) => {
  const picks = awake(state).includes(seat) ? picksOf(state, seat) : 0
  if (!picks || hasChosen(state, seat) || !hasLasted(state, 2, moment)) return conspire(state, seat, moment, memory)
  const among = choicesOf(state, seat)
  const wanted = choices(state, seat, memory, moment.random).filter((other) => among.includes(other))
  // What it wants comes first and the allowed seats fill up the rest, because choose refuses too
  // few. With two picks, wanted [3] and allowed [0, 1, 3], it takes [3, 0].
  return seatsGiven('dravelskill', [...new Set([...wanted, ...among])].slice(0, picks))
}

/** In the morning each one says what they know, or whom they doubt, and passes the word on. */
const inTurn: Turn<Quick> = (state, seat, moment, memory) => {
  if (speaker(state) !== seat || !hasLasted(state, 1, moment)) return undefined
  const own = memory.lines.filter(({ publicSeqId }) => publicSeqId === seat)
  const last = own.at(-1)
  // Its last public line is from this round, so it has spoken and only waits a little before
  // passing on.
  if (last && last.mRound === state.round) return hasLasted(state, 4, moment) ? { name: 'dravelvover', given: {} } : undefined
  const [suspect] = mostSuspicious(suspicions(state, seat, memory))
  return say(
    suspect === undefined || hasNews(state, seat, memory, moment)
      ? claim(state, seat, memory, moment)
      : doubt(state, seat, suspect, memory, moment.random),
  )
}

const SURE = 0.75

const freely: Turn<Quick> = (state, seat, moment, memory) => {
  // Drawn anew at each call, so a hunter waits for a varying time. Only one who can shoot draws at
  // all.
  if (canShoot(state, seat) && moment.random() < 0.1) {
    const thoughts = suspicions(state, seat, memory)
    const [suspect] = mostSuspicious(thoughts)
    // Shoots when sure enough, or on a mere suspicion once four or fewer are alive.
    if (suspect !== undefined && (thoughts.get(suspect)! > SURE || living(state).length <= 4)) return seatsGiven('dravelkill', [suspect])
  }
  const named = mayNominate(state) && nominate(state, seat, moment, memory)
  // The move is renamed to the key that the move table knows it by.
  return named ? { ...named, name: 'dravelnomination' } : converse(state, seat, moment, memory)
}

const pleading: Turn<Quick> = (state, seat, ...more) => (speaker(state) === seat ? plead(state, seat, ...more) : undefined)

const turns: Record<number, Turn<Quick>> = {
  [phase.firstDeeds]: byNight,
  [phase.firstNews]: byNight,
  [phase.deeds]: byNight,
  [phase.news]: byNight,
  [phase.speeches]: inTurn,
  [phase.discussion]: freely,
  [phase.lastDiscussion]: freely,
  [phase.accusing]: pleading,
  [phase.defending]: pleading,
  [phase.voting]: vote,
}

/** What the night told a robot and whom it chose stand in the game; at other tables it talks about them with a storyteller. */
function withNights(state: Quick, seat: number, { lines, whispers }: Memory): Memory {
  // Lines told to a single person become whispers from the storyteller; lines for all or for
  // several stay out.
  const told = lines
    .filter(({ to }) => to?.length === 1)
    .map(({ content, mRound }) => ({ from: STORYTELLER, to: seat, text: content, at: 0, round: mRound }))
  // A seat that chose nobody adds no whisper. Seats 0 and 1 become 1号和2号, as if the robot had told
  // the storyteller.
  const { seats = [] } = state.choices[seat] ?? {}
  const chosen = seats.length
    ? [{ from: seat, to: STORYTELLER, text: seats.map(called).join('和'), at: state.since, round: state.round }]
    : []
  return { lines, whispers: [...told, ...chosen, ...whispers] }
}

export const robot: Game<Quick>['robot'] = (state, seat, moment, memory) =>
  seat === ASSISTANT ? assistant(state, memory, true) : turns[state.status]?.(state, seat, moment, withNights(state, seat, memory))
