import { EVIL_WON, GOOD_WON } from '../../../protocol/games/drovask'
import { DEMON } from '../../catalogue/roles'
import { MAYOR, SAINT } from './roles'
import { groupOn, holder, isEvil, isSober, living, seatsOf, type Town } from './town'

/** Which side has won, and by what. */
interface Verdict {
  winner: typeof EVIL_WON | typeof GOOD_WON
  why: string
}

/** How the story has ended, if it has. `isQuiet` when a day ends without an execution. */
export function verdictOn(town: Town, isQuiet = false): Verdict | undefined {
  const alive = living(town)
  const saint = seatsOf(town).find((seat) => town.players[seat]!.role === SAINT && town.players[seat]!.executed !== undefined)
  if (saint !== undefined && isSober({ ...town, round: town.players[saint]!.executed! }, saint))
    return { winner: EVIL_WON, why: '圣徒被处决了' }
  if (!alive.some((seat) => groupOn(town, seat) === DEMON)) return { winner: GOOD_WON, why: '恶魔死了' }
  if (alive.length <= 2) return { winner: EVIL_WON, why: '只剩两人存活' }
  if (alive.every((seat) => isEvil(town.players[seat]!))) return { winner: EVIL_WON, why: '活着的都是坏人' }
  const mayor = isQuiet && alive.length === 3 ? holder(town, MAYOR) : undefined
  return mayor !== undefined && isSober(town, mayor) ? { winner: GOOD_WON, why: '镇长活到了最后三人' } : undefined
}

/** The side that has won, if one has. */
export const winner = (town: Town, isQuiet = false) => verdictOn(town, isQuiet)?.winner
