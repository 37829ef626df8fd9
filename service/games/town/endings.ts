/*
 * Decides whether a side has won by testing conditions in a fixed order, where the first match
 * settles it; undefined means the story goes on.
 */
import { EVIL_WON, GOOD_WON } from '../../../protocol/games/drovask'
import { DEMON } from '../../catalogue/roles'
import { MAYOR, SAINT } from './roles'
import { groupOn, holder, isBad, isSober, living, seatsOf, type Town } from './town'

/** The side that has won, if one has. `isQuiet` when a day ends without an execution. */
export function winner(town: Town, isQuiet = false): number | undefined {
  const alive = living(town)
  const saint = seatsOf(town).find((seat) => town.players[seat]!.role === SAINT && town.players[seat]!.executed !== undefined)
  // Soberness is asked for the round of the execution, not for the current one.
  if (saint !== undefined && isSober({ ...town, round: town.players[saint]!.executed! }, saint)) return EVIL_WON
  if (!alive.some((seat) => groupOn(town, seat) === DEMON)) return GOOD_WON
  // Must follow the demon check: when the last demon falls and two good players remain, good has
  // already won.
  if (alive.length <= 2 || alive.every((seat) => isBad(town.players[seat]!))) return EVIL_WON
  const mayor = isQuiet && alive.length === 3 ? holder(town, MAYOR) : undefined
  return mayor !== undefined && isSober(town, mayor) ? GOOD_WON : undefined
}
