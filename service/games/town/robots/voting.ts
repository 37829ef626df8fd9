import { dice } from '../../chance'
import { hasLasted } from '../../pace'
import type { Memory } from '../../whispers'
import { seatsChosen } from '../answers'
import { BUTLER } from '../roles'
import { isAlive, isEvil, living, seatsOf, STORYTELLER, type Town } from '../town'
import { condemned, currentVote, hasVoted, voters, votesOfDay, votesToExecute } from '../votes'
import { culprits, impressions, LAST, mostSuspicious, standingOut } from './mind'
import { say, type Turn } from './speaking'
import { temperOf } from './tempers'
import { accuse, defend } from './words'

/** Whom robots name for execution, what they plead, and how they vote. */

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
const eagerness = (state: Town, seat: number) =>
  (isLate(state) ? EAGER.late : EAGER.usual) * (isEvil(state.players[seat]!) && seatsOf(state).length <= SMALL ? EAGER.liar : 1)

/** How long robots leave the word to people, who have to find the key and the seat. */
const COURTESY = 12

/** Names somebody for execution. People go first; robots do it when it gets quiet. */
export const nominate: Turn = (state, seat, moment, memory) => {
  const { players } = state
  const self = players[seat]!
  if (!isAlive(self) || self.nominated || votesOfDay(state).length >= MOST_NOMINATIONS) return undefined
  const { bold } = temperOf(state, seat)
  if (!hasLasted(state, COURTESY, moment) || moment.random() > eagerness(state, seat) * bold) return undefined
  const thoughts = culprits(state, seat, memory)
  const [suspect] = mostSuspicious(thoughts, (other) => players[other]!.hasVote && !players[other]!.accused)
  // Nobody looks further while somebody worse is to be executed.
  const rival = condemned(state)
  if (suspect === undefined || (rival !== undefined && thoughts.get(suspect)! <= (thoughts.get(rival) ?? 0))) return undefined
  const isWorthIt =
    canWait(state, seat) && !isEvil(self)
      ? thoughts.get(suspect)! > CERTAIN
      : isLate(state) || standingOut(thoughts, suspect) * bold > SUSPECT.toName
  return isWorthIt ? { name: 'nominate', given: { ySeqId: String(suspect) } } : undefined
}

/** Says a sentence for or against the accused when a robot has the floor, and gives it back when that has been heard. */
export const plead: Turn = (state, seat, moment, memory) => {
  if (!hasLasted(state, 2, moment)) return undefined
  const { from, to } = state.nomination!
  const { lines } = memory
  const sinceNomination = lines.slice(lines.findLastIndex(({ mType, content }) => mType === 1 && content.includes('提名')) + 1)
  const hasSpoken = sinceNomination.some(({ publicSeqId }) => publicSeqId === seat)
  if (!hasSpoken)
    return say(seat === from ? accuse(state, seat, to, memory, moment.random, moment.options) : defend(state, seat, memory, moment))
  return hasLasted(state, 7, moment) ? { name: 'dravelvover', given: {} } : undefined
}

/** How many players there are to each liar: where everybody remembers who pushed, and where liars have to hope for somebody else's hand. */
const CROWD = { small: 3, big: 3.7 }

/** How many missing hands liars try to make up for. On the last day nobody hides any more. */
function pushes(state: Town, friends: number) {
  const seats = seatsOf(state)
  const crowd = seats.length / seats.filter((seat) => isEvil(state.players[seat]!)).length
  return crowd > CROWD.big ? friends + 1 : crowd > CROWD.small || isLastDay(state) ? friends : 0
}

/** Liars count the hands. Where theirs don't decide it, they vote like anybody good, even against their own. */
function isWanted(state: Town, accused: number): boolean | undefined {
  const missing = votesToExecute(state) - currentVote(state)!.list.voteTrue.length
  const open = voters(state).filter((seat) => !hasVoted(state, seat))
  if (missing <= 0 || missing > open.length) return undefined
  if (isEvil(state.players[accused]!)) return missing <= 1 ? false : undefined
  const friends = open.filter((seat) => isEvil(state.players[seat]!)).length
  return missing <= pushes(state, friends) ? true : undefined
}

/** Whom a butler serves: what he told the storyteller holds where nobody has noted it. */
function masterOf(state: Town, seat: number, { whispers }: Memory): number | undefined {
  const { role, master } = state.players[seat]!
  if (role !== BUTLER) return undefined
  return (
    master ??
    whispers
      .filter(({ from, to }) => from === seat && to === STORYTELLER)
      .flatMap(({ text }) => seatsChosen(text))
      .at(-1)
  )
}

/** Nobody raises a hand in the same second as everybody else. */
const HESITATION = 5

/** Votes. The dead think twice about their last vote, until the last day. */
export const vote: Turn = (state, seat, moment, memory) => {
  const self = state.players[seat]!
  const accused = currentVote(state)!.beVoteSeqId
  if (!self.hasVote || hasVoted(state, seat) || !hasLasted(state, 2 + HESITATION * dice(state, seat, state.since)(), moment))
    return undefined
  const thoughts = culprits(state, seat, memory, impressions(state, seat, memory))
  // As many votes for a second one would save both.
  const rival = condemned(state, votesOfDay(state).slice(0, -1))
  const isWorse = rival === undefined || (thoughts.get(accused) ?? 0) > (thoughts.get(rival) ?? 0)
  const isSure = isLate(state) && mostSuspicious(thoughts)[0] === accused
  const isEnough =
    standingOut(thoughts, accused) > (isAlive(self) || isLastDay(state) ? (isLate(state) ? 1 : SUSPECT.toVote) : SUSPECT.toVoteLast)
  const isConvinced = canWait(state, seat) ? (thoughts.get(accused) ?? 0) > CERTAIN : isSure || isEnough
  const master = masterOf(state, seat, memory)
  const isWaiting = master !== undefined && !currentVote(state)!.list.voteTrue.includes(master)
  // A butler waits for his master, for a while.
  if (isWaiting && !hasVoted(state, master) && !hasLasted(state, 8, moment)) return undefined
  const yes = !isWaiting && isWorse && ((isEvil(self) ? isWanted(state, accused) : undefined) ?? isConvinced)
  return { name: 'dravelvote', given: { vote: yes ? '1' : '0', ySeqId: String(accused) } }
}
