import { phase } from '../../../protocol/games/korvane'
import { shuffled } from '../chance'
import type { Game } from '../game'
import { hasGoddess, lineUp, type Variant } from './box'
import { calls, results } from './calls'
import { act, price } from './moves'
import { outcome } from './outcome'
import { course, enter, goOn, tick } from './phases'
import { robot } from './robots'
import { withoutOldPlot } from './plot'
import { before, type Korvane } from './state'
import { hush } from './talk'
import { idle, view, voice } from './view'

/** Two of the missions change the sides of those who may change them, and never the first. */
const drawSwitches = (random: () => number) => [false, ...shuffled([true, true, false, false, false], random).slice(0, 4)]

/** Korvane: captains pick teams, all vote, traitors ruin missions, and in the end the seer has to stay hidden. */
export const korvane = (variant: Variant): Game<Korvane> => ({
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
    const begun = enter({ ...state, goddess: hasGoddess(line) ? [before(state, captain)] : [] }, phase.grab, moment)
    // Friends round one table buy no roles from under each other.
    return variant.talk === 'table' ? goOn(begun, moment) : begun
  },
  act,
  price,
  tick: (state, moment) => tick(withoutOldPlot(state, moment), moment),
  view,
  idle,
  voice,
  hush,
  outcome,
  calls,
  results,
  robot,
  phases: course,
  over: phase.over,
})
