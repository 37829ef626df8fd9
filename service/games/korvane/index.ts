import { emblemOf, phase } from '../../../protocol/games/korvane'
import { shuffled } from '../chance'
import { course } from '../course'
import type { Game } from '../game'
import { hasGoddess, lineUp, type Variant } from './rulebook'
import { calls, results } from './calls'
import { moves, price } from './moves'
import { outcome } from './outcome'
import { phases } from './phases'
import { robot } from './robots'
import { keepPlotTime } from './plot'
import { type Korvane, nameOf, seatBefore } from './state'
import { hush, leaveToPeople } from './speeches'
import { idle, view, voice } from './view'

/** Two of the missions change the sides of those who may change them, and never the first. */
const drawSwitches = (random: () => number) => [false, ...shuffled([true, true, false, false, false], random).slice(0, 4)]

const steps = course<Korvane>({
  phases,
  moves,
  plays: ({ seats }, seat) => seats.includes(seat),
  meanwhile: (state, moment) => leaveToPeople(keepPlotTime(state, moment), moment),
  always: ({ seen, ...state }) => ({ ...state, seen: seen.includes(state.status) ? seen : [...seen, state.status] }),
})
export const { enter } = steps

/** Korvane: captains pick teams, all vote, traitors ruin missions, and in the end the seer has to stay hidden. */
export const korvane = (variant: Variant): Game<Korvane> => ({
  ...steps,
  start({ seats }, moment) {
    const line = lineUp(seats.length, variant, moment.options.roleData)
    const captain = shuffled(seats, moment.random)[0]!
    const state: Korvane = {
      status: phase.starting,
      round: 0,
      since: moment.now,
      until: 0,
      variant,
      seed: moment.random(),
      seats,
      line,
      roles: {},
      bought: {},
      captain,
      missions: [],
      switches: variant.lancelots ? drawSwitches(moment.random) : [],
      speakers: [],
      goddess: [],
      plotRests: 0,
      picks: {},
      seen: [],
    }
    const begun = enter({ ...state, goddess: hasGoddess(line) ? [seatBefore(state, captain)] : [] }, phase.grab, moment)
    // Friends round one table buy no roles from under each other.
    return variant.talk === 'table' ? steps.tick(begun, moment) : begun
  },
  price,
  view,
  idle,
  voice,
  hush,
  outcome,
  roleFace: (role) => ({ name: nameOf(role), picture: emblemOf(role) }),
  calls,
  results,
  robot,
  over: phase.over,
})
