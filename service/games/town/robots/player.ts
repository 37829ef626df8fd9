import { dice } from '../../chance'
import type { Moment, Move } from '../../game'
import { hasLasted } from '../../pace'
import { EVIL_SIDE, type Memory } from '../../talk'
import { BUTLER, SPY } from '../roles'
import { isAlive, isBad, isNight, living, seatsOf, STORYTELLER, type Town } from '../town'
import { condemned, currentVote, hasVoted, voters, votesOfDay, votesToExecute } from '../votes'
import { choices } from './choices'
import { between, seatsChosen, seatsNamed, selfNamed, sinceThen } from './listening'
import { culprits, impressions, LAST, mostSuspicious, standingOut, suspicions } from './mind'
import { chosenTonight, dangers, deedOf, victimsIn, wished } from './plans'
import { temperOf } from './tempers'
import { accuse, chat, claim, confide, cover, defend, doubt, hasNews, names, nod, plot, protest, report, reveal, vouch } from './words'

/** What robots do at a table of Drovask, whoever tells the story. They know no more than a person on their seat would. */

export type Turn = (state: Town, seat: number, moment: Moment, memory: Memory) => Move | undefined

export const say = (text: string): Move => ({ name: 'say', given: { text } })
export const write = (to: number, text: string): Move => ({ name: 'write', given: { to: String(to), text } })

/** So long it has to be quiet before somebody advises a demon. */
const SILENCE = 8

/** Evil ones talk among themselves, but not without end: who they say to be, whom they want dead, and what they have just done. */
export function conspire(state: Town, seat: number, moment: Moment, memory: Memory): Move | undefined {
  const { random } = moment
  if (!isBad(state.players[seat]!)) return undefined
  const recent = isNight(state) ? memory.whispers.filter(({ round = state.round }) => round === state.round) : sinceThen(state, memory.whispers)
  const said = recent.filter(({ to }) => to === EVIL_SIDE)
  const own = said.filter(({ from }) => from === seat)
  const deed = isNight(state) ? deedOf(state, seat) : undefined
  const done = deed && chosenTonight(state, seat, memory)
  if (done !== undefined) {
    const last = said.at(-1)
    const isLate = deed === 'kill' && last !== undefined && last.from !== seat && victimsIn(last.text).some((other) => other !== done)
    if (isLate || !own.some(({ text }) => seatsNamed(text).includes(done))) return write(EVIL_SIDE, report(done === seat ? 'passed' : isLate ? 'late' : deed!, done, memory, random))
  }
  if (own.length || random() > (said.length ? 0.5 : 0.1)) return undefined
  if (state.round < 2) return write(EVIL_SIDE, cover(state, seat, memory, moment))
  // To a plan one agrees, unless one knows better; whoever has none is given one.
  const plan = wished(state, memory)
  const [danger] = plan !== undefined && !isNight(state) && state.players[seat]!.role === SPY ? dangers(state, seat, memory, living(state).filter((other) => !isBad(state.players[other]!))) : []
  if (danger !== undefined && !dangers(state, seat, memory, [plan!]).length) return write(EVIL_SIDE, reveal(state, danger, memory, random))
  if (plan !== undefined || said.some(({ text }) => victimsIn(text).length)) return said.length ? write(EVIL_SIDE, nod(state, seat, memory, random)) : undefined
  // By night there is only time for advice to a demon who hesitates.
  const isTooLate = isNight(state) && (deed === 'kill' || !hasLasted(state, SILENCE, moment) || seatsOf(state).some((other) => state.players[other]!.died === state.round))
  const target = isTooLate ? undefined : choices(state, seat, memory, random)[0]
  return target === undefined ? undefined : write(EVIL_SIDE, plot(target, memory, random))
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
/** With three left, whoever isn't executed today has won or lost. */
const isLastDay = (state: Town) => living(state).length < LAST
/** Four can sleep over it: another night costs them no execution, and a wrong one loses the game. Not everybody thinks of that. */
const canWait = (state: Town, seat: number) => living(state).length === LAST && temperOf(state, seat).wit > 0.5
const CERTAIN = 0.5
/** How soon somebody comes forward with a name: sooner when it is late. In a small town, which soon finds out who pushes, liars would rather leave it to others. */
const EAGER = { usual: 0.12, late: 0.36, liar: 0.4 }
const SMALL = 6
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
  const thoughts = culprits(state, seat, memory)
  const [suspect] = mostSuspicious(thoughts, (other) => !players[other]!.accused)
  // Nobody looks further while somebody worse is to be executed.
  const rival = condemned(state)
  if (suspect === undefined || (rival !== undefined && thoughts.get(suspect)! <= (thoughts.get(rival) ?? 0))) return undefined
  const isWorthIt = canWait(state, seat) && !isBad(self) ? thoughts.get(suspect)! > CERTAIN : isLate(state) || standingOut(thoughts, suspect) * bold > SUSPECT.toName
  return isWorthIt ? { name: 'nominate', given: { ySeqId: String(suspect) } } : undefined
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

/** How many players there are to each liar: where everybody remembers who pushed, and where liars have to hope for somebody else's hand. */
const CROWD = { small: 3, big: 3.7 }

/** How many missing hands liars try to make up for. On the last day nobody hides any more. */
function pushes(state: Town, friends: number) {
  const seats = seatsOf(state)
  const crowd = seats.length / seats.filter((seat) => isBad(state.players[seat]!)).length
  return crowd > CROWD.big ? friends + 1 : crowd > CROWD.small || isLastDay(state) ? friends : 0
}

/** Liars count the hands. Where theirs don't decide it, they vote like anybody good, even against their own. */
function isWanted(state: Town, accused: number): boolean | undefined {
  const missing = votesToExecute(state) - currentVote(state)!.list.voteTrue.length
  const open = voters(state).filter((seat) => !hasVoted(state, seat))
  if (missing <= 0 || missing > open.length) return undefined
  if (isBad(state.players[accused]!)) return missing <= 1 ? false : undefined
  const friends = open.filter((seat) => isBad(state.players[seat]!)).length
  return missing <= pushes(state, friends) ? true : undefined
}

/** Whom a butler serves: what he told the storyteller holds where nobody has noted it. */
function masterOf(state: Town, seat: number, { whispers }: Memory): number | undefined {
  const { role, master } = state.players[seat]!
  if (role !== BUTLER) return undefined
  return master ?? whispers.filter(({ from, to }) => from === seat && to === STORYTELLER).flatMap(({ text }) => seatsChosen(text)).at(-1)
}

/** Nobody raises a hand in the same second as everybody else. */
const HESITATION = 5

/** The dead think twice about their last vote, until the last day. */
export const vote: Turn = (state, seat, moment, memory) => {
  const self = state.players[seat]!
  const accused = currentVote(state)!.beVoteSeqId
  if (!self.hasVote || hasVoted(state, seat) || !hasLasted(state, 2 + HESITATION * dice(state, seat, state.since)(), moment)) return undefined
  const thoughts = culprits(state, seat, memory, impressions(state, seat, memory))
  // As many votes for a second one would save both.
  const rival = condemned(state, votesOfDay(state).slice(0, -1))
  const isWorse = rival === undefined || (thoughts.get(accused) ?? 0) > (thoughts.get(rival) ?? 0)
  const isSure = isLate(state) && mostSuspicious(thoughts)[0] === accused
  const isEnough = standingOut(thoughts, accused) > (isAlive(self) || isLastDay(state) ? (isLate(state) ? 1 : SUSPECT.toVote) : SUSPECT.toVoteLast)
  const isConvinced = canWait(state, seat) ? (thoughts.get(accused) ?? 0) > CERTAIN : isSure || isEnough
  const master = masterOf(state, seat, memory)
  const isWaiting = master !== undefined && !currentVote(state)!.list.voteTrue.includes(master)
  // A butler waits for his master, for a while.
  if (isWaiting && !hasVoted(state, master) && !hasLasted(state, 8, moment)) return undefined
  const yes = !isWaiting && isWorse && ((isBad(self) ? isWanted(state, accused) : undefined) ?? isConvinced)
  return { name: 'dravelvote', given: { vote: yes ? '1' : '0', ySeqId: String(accused) } }
}
