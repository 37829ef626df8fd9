import { dice } from '../../chance'
import type { Moment, Move } from '../../game'
import { hasLasted } from '../../pace'
import { between, EVIL_SIDE, type Memory, sinceThen, type Whisper } from '../../whispers'
import { SPY } from '../roles'
import { isEvil, isNight, living, seatsOf, type Town } from '../town'
import { choices } from './choices'
import { askedIn, asksForSelf, seatsNamed } from '../../opinions'
import { selfNamed } from './listening'
import { mostSuspicious, standingOut, suspicions } from './mind'
import { chosenTonight, dangers, deedOf, victimsIn, wished } from './plans'
import { temperOf } from './tempers'
import { admit, chat, claim, confide, cover, doubt, hasNews, names, nod, plot, protest, report, reveal, vouch } from './words'

/** What robots say at a table of Drovask, whoever tells the story. They know no more than a person on their seat would. */

/** What a robot on this seat does now, if anything. */
export type Turn<State extends Town = Town> = (state: State, seat: number, moment: Moment, memory: Memory) => Move | undefined

export const say = (text: string): Move => ({ name: 'say', given: { text } })
export const write = (to: number, text: string): Move => ({ name: 'write', given: { to: String(to), text } })

/** Tells the own side what somebody has just done to others, again when a wish for something else came too late. */
function tellDeed(state: Town, seat: number, said: Whisper[], memory: Memory, random: () => number): Move | undefined {
  const deed = isNight(state) ? deedOf(state, seat) : undefined
  const done = deed && chosenTonight(state, seat, memory)
  if (done === undefined) return undefined
  const last = said.at(-1)
  const isLate = deed === 'kill' && last !== undefined && last.from !== seat && victimsIn(last.text).some((other) => other !== done)
  const isKnown = said.some(({ from, text }) => from === seat && seatsNamed(text).includes(done))
  return isLate || !isKnown ? write(EVIL_SIDE, report(done === seat ? 'passed' : isLate ? 'late' : deed!, done, memory, random)) : undefined
}

/** Seconds of quiet before somebody advises a demon. */
const SILENCE = 8

/** By night there is only time for advice to a demon who hesitates. */
const isTooLate = (state: Town, seat: number, moment: Moment) =>
  isNight(state) &&
  (deedOf(state, seat) === 'kill' ||
    !hasLasted(state, SILENCE, moment) ||
    seatsOf(state).some((other) => state.players[other]!.died === state.round))

/** Whether somebody writes to this robot who it is, and not about others. */
const isForSelf = (text: string, seat: number) => asksForSelf(text) && seatsNamed(text).every((other) => other === seat)
const isAskedBy = (said: Whisper[], seat: number) =>
  said.slice(said.findLastIndex(({ from }) => from === seat) + 1).some(({ text }) => isForSelf(text, seat))

/** Evil ones write to each other, but not without end: who they say to be, whom they want dead, and what they have just done. */
export function conspire(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  if (!isEvil(state.players[seat]!)) return undefined
  const recent = isNight(state)
    ? memory.whispers.filter(({ round = state.round }) => round === state.round)
    : sinceThen(state, memory.whispers)
  const said = recent.filter(({ to }) => to === EVIL_SIDE)
  const told = tellDeed(state, seat, said, memory, random)
  if (told) return told
  if (isAskedBy(said, seat)) return write(EVIL_SIDE, admit(state, seat, memory, moment))
  if (said.some(({ from }) => from === seat) || random() > (said.length ? 0.5 : 0.1)) return undefined
  if (state.round < 2) return write(EVIL_SIDE, cover(state, seat, memory, moment))
  // To a plan one agrees, unless one knows better; whoever has none is given one.
  const plan = wished(state, memory)
  const [danger] =
    plan !== undefined && !isNight(state) && state.players[seat]!.role === SPY
      ? dangers(
          state,
          seat,
          memory,
          living(state).filter((other) => !isEvil(state.players[other]!)),
        )
      : []
  if (danger !== undefined && !dangers(state, seat, memory, [plan!]).length) return write(EVIL_SIDE, reveal(state, danger, memory, random))
  if (plan !== undefined || said.some(({ text }) => victimsIn(text).length))
    return said.length ? write(EVIL_SIDE, nod(state, seat, memory, random)) : undefined
  const target = isTooLate(state, seat, moment) ? undefined : choices(state, seat, memory, random)[0]
  return target === undefined ? undefined : write(EVIL_SIDE, plot(target, memory, random))
}

/** Answers whoever wrote to this robot: a secret for a secret, and what it thinks of whom they ask about. */
function reply(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  const partner = seatsOf(state).find((other) => between(memory, seat, other).at(-1)?.from === other)
  if (partner === undefined) return undefined
  const talk = between(memory, seat, partner)
  const { text } = talk.at(-1)!
  const isAsked = isForSelf(text, seat)
  // There is nothing else to tell to one's own.
  if (isEvil(state.players[seat]!) && isEvil(state.players[partner]!))
    return write(partner, isAsked ? admit(state, seat, memory, moment) : nod(state, seat, memory, random))
  const answered = talk.filter(({ from }) => from === seat).length
  if (!answered || isAsked) return write(partner, confide(state, seat, memory, moment, selfNamed(text, state.script?.own)?.role))
  const thoughts = suspicions(state, seat, memory)
  const asked = seatsNamed(text).find((other) => thoughts.has(other) && other !== partner)
  if (asked !== undefined && standingOut(thoughts, asked) < 1) return write(partner, vouch(asked, memory, random))
  const suspect = asked ?? (answered === 1 ? mostSuspicious(thoughts, (other) => other !== partner)[0] : undefined)
  return write(
    partner,
    suspect === undefined ? nod(state, seat, memory, random) : doubt(state, seat, suspect, memory, random, moment.options),
  )
}

/** The lines in which a question still waits for its answer. */
const RECENT = 6
function isAsked(state: Town, seat: number, { lines }: Memory) {
  const recent = lines.slice(-RECENT).filter(({ mRound, publicSeqId }) => mRound === state.round && publicSeqId !== undefined)
  const own = recent.findLastIndex(({ publicSeqId }) => publicSeqId === seat)
  return recent.some(({ content }, at) => at > own && askedIn(content, recent[at - 1]?.publicSeqId).includes(seat))
}
/** Whoever is asked in public for their role answers at once, or people would feel that they talk to a wall. */
export const answer: Turn = (state, seat, moment, memory) =>
  !isNight(state) && isAsked(state, seat, memory) && moment.random() < 0.5 ? say(claim(state, seat, memory, moment)) : undefined

const MOST_REMARKS = 3
/** How often somebody says something, all together: every few seconds, so that people can follow. */
const CHATTER = 0.5
/** Whoever is spoken against is so much quicker. */
const ANSWERS = 3

/** A remark now and then: what one knows, whom one doubts. Who is doubted speaks out. */
function remark(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  const wish = (random() * seatsOf(state).length) / (CHATTER * temperOf(state, seat).talkative)
  if (wish > ANSWERS) return undefined
  const today = memory.lines.filter(({ mRound }) => mRound === state.round)
  const own = today.filter(({ publicSeqId }) => publicSeqId === seat)
  const since = today.slice(today.findLastIndex(({ publicSeqId }) => publicSeqId === seat) + 1)
  const isDoubted = since.some(({ content, publicSeqId }) => publicSeqId !== undefined && publicSeqId !== seat && names(content, seat))
  const isNew = hasNews(state, seat, memory, moment)
  if (own.length >= MOST_REMARKS || wish > (isDoubted ? ANSWERS : isNew ? 1.5 : 1)) return undefined
  if (isDoubted && (isNew || !own.length)) return say(protest(state, seat, memory, moment))
  if (isNew && dice(state, seat, state.round, 5)() < 0.85) return say(claim(state, seat, memory, moment))
  const thoughts = suspicions(state, seat, memory)
  const [suspect] = mostSuspicious(thoughts)
  const isSure = suspect !== undefined && standingOut(thoughts, suspect) > 1.2
  return say(isSure && random() < 0.7 ? doubt(state, seat, suspect, memory, random, moment.options) : chat(state, seat, memory, random))
}

/** Answers whoever writes to it, and says something to all now and then. */
export const converse: Turn = (state, seat, moment, memory) =>
  reply(state, seat, moment, memory) ??
  answer(state, seat, moment, memory) ??
  conspire(state, seat, moment, memory) ??
  (hasLasted(state, 3, moment) ? remark(state, seat, moment, memory) : undefined)
