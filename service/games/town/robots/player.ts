import { dice } from '../../chance'
import type { Moment, Move } from '../../game'
import { hasLasted } from '../../pace'
import { EVIL_SIDE, type Memory } from '../../talk'
import { BUTLER } from '../roles'
import { isAlive, isBad, isNight, living, seatsOf, STORYTELLER, type Town } from '../town'
import { condemned, currentVote, hasVoted, votesOfDay } from '../votes'
import { choices } from './choices'
import { between, seatsChosen, seatsNamed, selfNamed, sinceThen } from './listening'
import { mostSuspicious, standingOut, suspicions } from './mind'
import { claimed } from './tales'
import { temperOf } from './tempers'
import { accuse, chat, claim, confide, cover, defend, doubt, hasNews, names, nod, plot, protest, vouch } from './words'

/** What robots do at a table of Drovask, whoever tells the story. They know no more than a person on their seat would. */

export type Turn = (state: Town, seat: number, moment: Moment, memory: Memory) => Move | undefined

export const say = (text: string): Move => ({ name: 'say', given: { text } })
export const write = (to: number, text: string): Move => ({ name: 'write', given: { to: String(to), text } })

/** Evil ones talk among themselves, but not without end. Who is spoken to answers soon. `victim` is whom the demon has chosen, if this robot knows it. */
export function conspire(state: Town, seat: number, moment: Moment, memory: Memory, victim?: number): Move | undefined {
  const { random } = moment
  const said = sinceThen(state, memory.whispers).filter(({ to }) => to === EVIL_SIDE)
  // By day they only answer: a plan of the morning is forgotten in the evening.
  const wish = said.length ? 0.5 : isNight(state) ? 0.1 : 0
  if (!isBad(state.players[seat]!) || said.some(({ from }) => from === seat) || random() >= wish) return undefined
  // In the first night nobody dies, and they agree on who they say to be.
  if (state.round === 1) return write(EVIL_SIDE, cover(claimed(state, seat, memory, moment), memory, random))
  // To a plan one agrees; whoever has none is given one.
  if (!isNight(state) || said.some(({ text }) => seatsNamed(text).length)) return write(EVIL_SIDE, nod(state, seat, memory, random))
  const target = victim ?? choices(state, seat, memory, random)[0]
  return target === undefined || isBad(state.players[target]!) ? undefined : write(EVIL_SIDE, plot(target, memory, random))
}

/** Answers whoever wrote to this robot: a secret for a secret, and what it thinks of whom they ask about. */
function reply(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  const partner = seatsOf(state).find((other) => between(memory, seat, other).at(-1)?.from === other)
  if (partner === undefined) return undefined
  const talk = between(memory, seat, partner)
  const { text } = talk.at(-1)!
  // There is nothing to tell to one's own.
  if (isBad(state.players[seat]!) && isBad(state.players[partner]!)) return write(partner, nod(state, seat, memory, random))
  const answered = talk.filter(({ from }) => from === seat).length
  if (!answered) return write(partner, confide(state, seat, memory, moment, selfNamed(text, state.script?.own)?.role))
  const thoughts = suspicions(state, seat, memory)
  const asked = seatsNamed(text).find((other) => thoughts.has(other) && other !== partner)
  if (asked !== undefined && standingOut(thoughts, asked) < 1) return write(partner, vouch(asked, memory, random))
  const suspect = asked ?? (answered === 1 ? mostSuspicious(thoughts, (other) => other !== partner)[0] : undefined)
  return write(partner, suspect === undefined ? nod(state, seat, memory, random) : doubt(state, seat, suspect, memory, random, moment.options))
}

const MOST_REMARKS = 3
/** How often somebody says something, all together: every few seconds, so that people can follow. */
const CHATTER = 0.5
/** Whoever is spoken against is so much quicker. */
const ANSWERS = 3

/** A remark now and then: what one knows, whom one doubts. Who is doubted speaks out. */
function remark(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  const wish = (random() * seatsOf(state).length) / (CHATTER * temperOf(state, seat).talk)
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

/** Talks with whoever talks to it, and to all now and then. */
export const converse: Turn = (state, seat, moment, memory) =>
  reply(state, seat, moment, memory) ?? conspire(state, seat, moment, memory) ?? (hasLasted(state, 3, moment) ? remark(state, seat, moment, memory) : undefined)

const MOST_NOMINATIONS = 3
/** How much worse than the others somebody has to look. */
const SUSPECT = { toName: 1.2, toVote: 1.15, toVoteLast: 2.2 }
/** With so few left, everybody has to choose somebody. */
const isLate = (state: Town) => living(state).length <= 5
/** A small town soon finds out liars who push. */
const SMALL = 6
/** How soon somebody comes forward with a name: sooner when it is late. In a small town liars would rather leave it to others. */
const EAGER = { usual: 0.12, late: 0.36, liar: 0.4 }
const eagerness = (state: Town, seat: number) => (isLate(state) ? EAGER.late : EAGER.usual) * (isBad(state.players[seat]!) && seatsOf(state).length <= SMALL ? EAGER.liar : 1)

/** How long robots leave the word to people, who have to find the key and the seat. */
const COURTESY = 12

/** People go first; robots name somebody when it gets quiet. */
export const nominate: Turn = (state, seat, moment, memory) => {
  const { players } = state
  const self = players[seat]!
  if (!isAlive(self) || self.nominated || votesOfDay(state).length >= MOST_NOMINATIONS) return undefined
  const { bold } = temperOf(state, seat)
  if (!hasLasted(state, COURTESY, moment) || moment.random() > eagerness(state, seat) * bold) return undefined
  const thoughts = suspicions(state, seat, memory)
  const [suspect] = mostSuspicious(thoughts, (other) => !players[other]!.accused)
  // Nobody looks further while somebody worse is to be executed.
  const rival = condemned(state)
  if (suspect === undefined || (rival !== undefined && thoughts.get(suspect)! <= (thoughts.get(rival) ?? 0))) return undefined
  return isLate(state) || standingOut(thoughts, suspect) * bold > SUSPECT.toName ? { name: 'nominate', given: { ySeqId: String(suspect) } } : undefined
}

/** Who has the floor says a sentence for or against, and gives it back when that has been heard. */
export const plead: Turn = (state, seat, moment, memory) => {
  if (!hasLasted(state, 2, moment)) return undefined
  const { from, to } = state.nomination!
  const { lines } = memory
  const sinceNomination = lines.slice(lines.findLastIndex(({ mType, content }) => mType === 1 && content.includes('提名')) + 1)
  const hasSpoken = sinceNomination.some(({ publicSeqId }) => publicSeqId === seat)
  if (!hasSpoken) return say(seat === from ? accuse(state, seat, to, memory, moment.random, moment.options) : defend(state, seat, memory, moment))
  return hasLasted(state, 7, moment) ? { name: 'dravelvover', given: {} } : undefined
}

/** How liars vote. In a small town two who always vote together are soon found out: one of them keeps the hand down. In a bigger one two alone take every chance. */
function isWanted(state: Town, accused: number): boolean | undefined {
  const friends = seatsOf(state).filter((other) => isBad(state.players[other]!))
  if (friends.includes(accused) || living(state).length <= 3 || friends.length > 2) return undefined
  if (seatsOf(state).length > SMALL) return true
  return currentVote(state)!.list.voteTrue.some((other) => friends.includes(other)) ? false : undefined
}

/** Whom a butler serves: what he told the storyteller holds where nobody has noted it. */
function masterOf(state: Town, seat: number, { whispers }: Memory): number | undefined {
  const { role, master } = state.players[seat]!
  if (role !== BUTLER) return undefined
  return master ?? whispers.filter(({ from, to }) => from === seat && to === STORYTELLER).flatMap(({ text }) => seatsChosen(text)).at(-1)
}

/** The dead think twice about their last vote. */
export const vote: Turn = (state, seat, moment, memory) => {
  const self = state.players[seat]!
  const accused = currentVote(state)!.beVoteSeqId
  if (!self.hasVote || hasVoted(state, seat) || !hasLasted(state, 2, moment)) return undefined
  const thoughts = suspicions(state, seat, memory)
  // As many votes for a second one would save both.
  const rival = condemned(state, votesOfDay(state).slice(0, -1))
  const isWorse = rival === undefined || (thoughts.get(accused) ?? 0) > (thoughts.get(rival) ?? 0)
  const isSure = isLate(state) && mostSuspicious(thoughts)[0] === accused
  const isEnough = standingOut(thoughts, accused) > (!isAlive(self) ? SUSPECT.toVoteLast : isLate(state) ? 1 : SUSPECT.toVote)
  const master = masterOf(state, seat, memory)
  const isWaiting = master !== undefined && !currentVote(state)!.list.voteTrue.includes(master)
  // A butler waits for his master, for a while.
  if (isWaiting && !hasVoted(state, master) && !hasLasted(state, 8, moment)) return undefined
  const yes = !isWaiting && isWorse && ((isBad(self) ? isWanted(state, accused) : undefined) ?? (isSure || isEnough))
  return { name: 'dravelvote', given: { vote: yes ? '1' : '0', ySeqId: String(accused) } }
}
