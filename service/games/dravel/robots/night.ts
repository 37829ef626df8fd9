/*
 * Words a robot's reply to the storyteller's latest whisper, or gives undefined if none is due.
 * Whoever still has to choose names seats; others say once that they have nothing to do.
 */
import type { Memory } from '../../talk'
import { pick } from '../../chance'
import { choices } from '../../town/robots/choices'
import { between, isQuestion, seatsChosen, sinceThen } from '../../town/robots/listening'
import { abilityOf } from '../../town/rulebook'
import { called, isAlive, STORYTELLER, type Town } from '../../town/town'

/** How robots answer the storyteller at night. */

const answers = ['就{}吧', '我选{}', '{}', '今晚选{}', '想了想，{}']
const resting = ['我晚上没有要做的事，天亮见', '我没有夜间行动哦', '今晚我睡觉，晚安']

/** What this robot has to tell the storyteller, if he asked. */
export function nightAnswer(state: Town, seat: number, memory: Memory, random: () => number): string | undefined {
  const talk = sinceThen(state, between(memory, seat, STORYTELLER))
  const last = talk.at(-1)
  // If the robot spoke last, it waits for the storyteller.
  if (last?.from !== STORYTELLER) return undefined
  const player = state.players[seat]!
  const { picks, wakes } = abilityOf(player.shown) ?? {}
  const hasChosen = talk.some(({ from, text }) => from === seat && seatsChosen(text).length)
  // A role that wakes on dying chooses only in the round of its death, the others only while
  // alive.
  if (picks && !hasChosen && wakes !== 'never' && (wakes === 'dying' ? player.died === state.round : isAlive(player))) {
    const seats = choices(state, seat, memory, random).slice(0, picks)
    return pick(answers, random)!.replace('{}', seats.map(called).join('和'))
  }
  // Having spoken once in this talk, it doesn't repeat itself.
  return isQuestion(last.text) && !talk.some(({ from }) => from === seat) ? pick(resting, random) : undefined
}
