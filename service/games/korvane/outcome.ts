/*
 * Turns a finished game into its result: who won, what experience each seat gets, who played best
 * on either side, and what a replay shows. Sides are taken as they stand in the final state,
 * except for the goddess's answers, which are worked out for the round of each check.
 */
import type { Retold } from '../../../protocol/endpoints/game'
import { EVIL_WON, phase, SEER } from '../../../protocol/games/korvane'
import { AFTERWARDS } from '../../../protocol/status'
import { flag } from '../../api'
import { experienceFor } from '../experience'
import type { Ending, Outcome } from '../game'
import { called } from '../record'
import { attacks } from './attack'
import { toldMissions } from './missions'
import { missionsWithCheck } from './rulebook'
import { evilSeats, isEvil, type Korvane, nameOf, seatOf } from './state'

/** How a game ends for those who played. */

const FOUND_SEER = 5

/**
 * Only a final pick counts. Without any pick this is undefined, not false, hence the fallback in
 * merit.
 */
const foundSeer = (state: Korvane, seat: number) => state.picks[seat]?.final && state.picks[seat].target === seatOf(state, SEER)

/** Good players are worth the votes with which they kept traitors from missions; traitors the cards they laid, and the seer they found. */
function merit(state: Korvane, seat: number): number {
  const teams = state.missions.flatMap(({ proposals }) => proposals)
  // Two cards against missions and the seer found make 2 * 2 + 3 = 7. A card that was never laid
  // is not false and earns nothing.
  if (isEvil(state, seat))
    return state.missions.filter(({ cards }) => cards[seat] === false).length * 2 + Number(foundSeer(state, seat) ?? false) * 3
  // A vote is right if it was for a team without traitors or against one with some: 7 right out of
  // 10 teams give 0.7. The 1 keeps a game without teams from dividing by zero.
  return teams.filter(({ team, votes }) => votes[seat] === !team.some((other) => isEvil(state, other))).length / Math.max(1, teams.length)
}

/** What each goddess saw, at the time: the two who may change sides can have stood on the other one. */
const goddessAnswers = (state: Korvane) =>
  state.goddess.slice(1).map((seat, at) => flag(!isEvil({ ...state, round: missionsWithCheck[at]! }, seat)))

/**
 * On a tie the earlier seat stays, and an empty list gives -1, which is nobody's seat.
 */
const best = (state: Korvane, seats: number[]) =>
  seats.reduce((first, seat) => (first < 0 || merit(state, seat) > merit(state, first) ? seat : first), -1)

/**
 * Only changes of side up to the last round are told: with switches in rounds 2 and 4, a game that
 * ended in round 3 lists just 2.
 */
export function outcome(state: Korvane): Outcome {
  const { seats, result = EVIL_WON } = state
  const evil = evilSeats(state)
  const bests = {
    good: best(
      state,
      seats.filter((seat) => !evil.includes(seat)),
    ),
    evil: best(state, evil),
  }

  const ending = (seat: number): Ending => {
    const good = !evil.includes(seat)
    // The good win when evil didn't, and the other way round: for a traitor in a game that evil
    // won, false !== true is true.
    const won = good !== (result === EVIL_WON)
    const isBest = seat === bests.good || seat === bests.evil
    // The extra for the seer is paid whether or not the game was won.
    const experience = experienceFor(seats.length, { won, best: isBest }) + (foundSeer(state, seat) ? FOUND_SEER : 0)
    return { role: state.roles[seat]!, good, won, experience }
  }
  const cards = seats.map((seat) => `${called(seat)}${nameOf(state.roles[seat]!)}`)
  return {
    result,
    reason: state.reason,
    counts: true,
    endings: Object.fromEntries(seats.map((seat) => [seat, ending(seat)])),
    best: bests,
    cards,
    story: [...(state.story ?? []), { round: AFTERWARDS, lines: [`身份：${cards.join('，')}`] }],
    more: {
      taskResult: toldMissions(state),
      goddesCheckList: state.goddess,
      goddesResultList: goddessAnswers(state),
      roleChangeList: state.switches.slice(0, state.round).flatMap((changes, at) => (changes ? at + 1 : [])),
      killAttackList: state.seen.includes(phase.attack) ? attacks(state) : [],
    } satisfies Retold,
  }
}
