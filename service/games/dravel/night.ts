import { wakingOrder } from '../../catalogue/roles'
import { confused, insights } from './insight'
import { DRUNK } from './roles'
import { type Dravel, isAlive, seatsOf } from './state'

/** What each role does at night. */
interface NightTurn {
  /** What the storyteller asks for, and how many seats that takes. */
  ask?: string
  picks?: number
  /** Wakes only when it dies. */
  dying?: true
}

export const nightTurns: Record<number, NightTurn> = {
  1: { ask: '小恶魔，今晚要杀死谁？', picks: 1 },
  3: { ask: '投毒者，今晚要给谁下毒？', picks: 1 },
  5: {},
  7: { ask: '管家，请选择你的主人', picks: 1 },
  10: {},
  11: {},
  12: {},
  13: {},
  14: {},
  15: { ask: '占卜师，请选择两名玩家', picks: 2 },
  16: {},
  17: { ask: '僧侣，今晚要守护谁？', picks: 1 },
  18: { ask: '守鸦人，你死了。请选择一名玩家查验', picks: 1, dying: true },
  13341: { ask: '饕餮，今晚想吃谁？', picks: 1 },
  13369: { ask: '穷奇，今晚要杀死谁？', picks: 1 },
  13370: { ask: '赶尸人，今晚要叫醒哪名死去的玩家？' },
  13478: { ask: '说梦人，请选择一名玩家', picks: 1 },
}

const isFirst = ({ round }: Dravel) => round === 1

/** The roles that wake tonight, whoever holds them. */
export const orderTonight = (state: Dravel) => (isFirst(state) ? wakingOrder.first : wakingOrder.later)

/** Who wakes tonight, in order. The drunk wakes as whoever he believes to be. */
export function wakingSeats(state: Dravel): number[] {
  const wakes = (seat: number, role: number) => {
    const player = state.players[seat]!
    return player.shown === role && (nightTurns[role]?.dying ? player.died === state.round : isAlive(player))
  }
  return orderTonight(state).flatMap((role) => seatsOf(state).filter((seat) => wakes(seat, role)))
}

/** What somebody learns tonight. Who is drunk or poisoned may learn anything. */
export function learns(state: Dravel, seat: number, picks: number[] = [], poisoned = false): string | undefined {
  const { role, shown } = state.players[seat]!
  return insights[shown]?.(role === DRUNK || poisoned ? confused(state, seat) : state, seat, picks)
}
