/*
 * Turns a finished town into the outcome that is kept of it: an ending for each seat, the best
 * player of either side, the cards, the story by rounds and the climax. Votes and survival decide
 * who is best, and that feeds the experience in the endings. Nothing here changes the town;
 * everything is worked out from its final state.
 */
import { EVIL_WON, GOOD_WON, NOBODY_WON, roundTitle } from '../../../protocol/games/drovask'
import { AFTERWARDS } from '../../../protocol/status'
import { DEMON } from '../../catalogue/roles'
import { experienceFor } from '../experience'
import type { Ending, Outcome } from '../game'
import { verdictOn } from './verdict'
import { groupOn, isAlive, isEvil, nameOf, seatsOf, type Town } from './town'

/** How a story ends. */

export const resultTexts: Record<number, string> = { [EVIL_WON]: '坏人阵营胜利', [GOOD_WON]: '好人阵营胜利', [NOBODY_WON]: '游戏提前结束' }

/** Good players are worth their votes against evil, evil ones their votes against good; both if they live. */
function merit(state: Town, seat: number) {
  const evil = isEvil(state.players[seat]!)
  const votes = state.votes.flatMap(({ voteData }) => voteData).filter(({ list }) => list.voteTrue.includes(seat))
  const hits = votes.filter(({ beVoteSeqId }) => isEvil(state.players[beVoteSeqId]!) !== evil).length
  // A vote against the other side earns 2, one against their own costs 1, and living adds 2: three
  // votes with two hits by a survivor make 4 - 1 + 2 = 5.
  return hits * 2 - (votes.length - hits) + (isAlive(state.players[seat]!) ? 2 : 0)
}

function bestOf(state: Town, evil: boolean) {
  const side = seatsOf(state).filter((seat) => isEvil(state.players[seat]!) === evil)
  // Only a strictly higher merit replaces the best so far, so a tie stays with the seat that comes
  // first. A side without players gives -1.
  return side.reduce((best, seat) => (best < 0 || merit(state, seat) > merit(state, best) ? seat : best), -1)
}

const card = ({ players }: Town, seat: number) => {
  const { role, shown } = players[seat]!
  return `${String(seat + 1).padStart(2, '0')}号${nameOf(role)}${shown === role ? '' : `（以为自己是${nameOf(shown)}）`}`
}

/** Each round stands under its own title, so its lines don't repeat it. */
const storyOf = ({ story }: Town) =>
  [...new Set(story.map(({ round }) => round))].map((round) => ({
    round,
    lines: story.flatMap((line) => (line.round === round ? line.text.replace(`${roundTitle(round)}：`, '') : [])),
  }))

/** What the last moment of a story tells: who the demon was, the one who fell last where several fell, and why it ended. */
export interface Climax {
  demon?: number
  why?: string
}
const lastRound = ({ died, executed }: Town['players'][number]) => executed ?? died ?? AFTERWARDS

function climax(state: Town): Climax {
  // Sorted by last round, highest first; a demon who never fell counts with AFTERWARDS. Without a
  // demon this is undefined.
  const [demon] = seatsOf(state)
    .filter((seat) => groupOn(state, seat) === DEMON)
    .sort((one, other) => lastRound(state.players[other]!) - lastRound(state.players[one]!))
  const verdict = verdictOn(state) ?? verdictOn(state, true)
  // A storyteller may have decided otherwise.
  return { demon, why: verdict?.winner === state.result ? verdict?.why : undefined }
}

export function outcome(state: Town, isPlayed = true) {
  const { result = NOBODY_WON, players, round } = state
  // Before the first round there are no best players and no cards to tell; -1 matches no seat.
  const dealt = round > 0
  const best = dealt ? { good: bestOf(state, false), evil: bestOf(state, true) } : { good: -1, evil: -1 }
  // An unplayed or abandoned story has no winners or losers: `won` stays undefined and experience
  // is 0.
  const counts = isPlayed && result !== NOBODY_WON

  const ending = (seat: number): Ending => {
    const good = !isEvil(players[seat]!)
    // Two falses also match: an evil player wins when the result is not GOOD_WON.
    const won = counts && good === (result === GOOD_WON)
    const isBest = seat === best.good || seat === best.evil
    return {
      role: players[seat]!.role,
      dealt: players[seat]!.dealt,
      good,
      won: counts ? won : undefined,
      alive: isAlive(players[seat]!),
      experience: counts ? experienceFor(seatsOf(state).length, { won, best: isBest }) : 0,
    }
  }
  const seats = seatsOf(state)
  const endings: Outcome['endings'] = Object.fromEntries(seats.map((seat) => [seat, ending(seat)]))
  return {
    result,
    counts,
    endings,
    best,
    cards: dealt ? seats.map((seat) => card(state, seat)) : [],
    story: [...storyOf(state), { round: AFTERWARDS, lines: [resultTexts[result]!] }],
    more: climax(state),
  } satisfies Outcome
}
