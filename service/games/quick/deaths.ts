import { phase } from '../../../protocol/games/quick'
import { winner } from '../town/verdict'
import { IMP } from '../town/roles'
import { heir } from '../town/rulebook'
import { turnInto, withPlayer } from '../town/town'
import { executedToday } from '../town/votes'
import { type Quick, tellAlone } from './state'

/** What comes of a death: somebody follows the demon, or a side has won. */

export function succeed(state: Quick): Quick {
  const next = heir(state)
  return next === undefined ? state : tellAlone(turnInto(state, next, IMP), next, '小恶魔死了，现在你就是小恶魔')
}

export const kill = (state: Quick, seat: number, by: 'execution' | 'shot'): Quick =>
  succeed(withPlayer(state, seat, { died: state.round, ...(by === 'execution' && { executed: state.round }) }))

/** Notes which side has won, if one has. */
export function judge(state: Quick): Quick {
  const result = winner(state, state.status === phase.executing && executedToday(state) === undefined)
  return result === undefined ? state : { ...state, result }
}
