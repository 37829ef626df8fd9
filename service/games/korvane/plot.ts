import { phase } from '../../../protocol/games/korvane'
import { lineTypes } from '../../../protocol/lines'
import { Refusal } from '../../api'
import type { Play } from '../course'
import type { Moment } from '../game'
import { tell } from '../record'
import { evilSeats, type Korvane, mayChange, patience } from './state'

/** The evil side may attack before the missions are decided, when all of it agrees. */

const TIME_TO_AGREE = 20
const REST = 180

export const plotPhases = Object.values(phase).filter((status) => status >= phase.team && status < phase.plot)
export const mayPlot = ({ status, result }: Korvane) => plotPhases.some((one) => one === status) && result === undefined

const lapse = (state: Korvane): Korvane =>
  tell({ ...state, plot: undefined }, '没有得到全部队友的同意，刺杀提议失效', { mType: lineTypes.attackLapsed, to: evilSeats(state) })

/** A question that nobody answers is taken back; one that the missions have decided needs no word. */
function withoutOldPlot(state: Korvane, now: number): Korvane {
  if (!state.plot) return state
  if (!mayPlot(state)) return { ...state, plot: undefined }
  return now < state.plot.until ? state : lapse(state)
}

/** Speeches can last for minutes in which nobody does anything: the evil side hears all the same that a question has lapsed, and that it may ask again. */
export function keepPlotTime(before: Korvane, { now }: Moment): Korvane {
  const state = withoutOldPlot(before, now)
  const wakes = [state.plot?.until, state.plotRests].find((time) => time && time > now)
  return wakes === state.wakes ? state : { ...state, wakes }
}

export function propose(state: Korvane, seat: number, { now, after }: Moment): Korvane {
  if (!mayPlot(state)) throw new Refusal('游戏已经分出胜负')
  if (mayChange(state, seat)) throw new Refusal('兰斯洛特不能发起刺杀')
  if (state.plot) throw new Refusal('队友已经发起了刺杀提议')
  if (now < state.plotRests) throw new Refusal('3分钟内只能发起一次刺杀，请等待')
  const to = evilSeats(state).filter((other) => other !== seat)
  const until = after(TIME_TO_AGREE * patience(state))
  return tell({ ...state, plot: { agreed: [seat], until }, plotRests: after(REST), wakes: until }, '队友发起刺杀提议，是否同意？', {
    mType: lineTypes.attackAsked,
    to,
  })
}

/** Whether somebody still has to say if they want to attack early, too. */
export const isAsked = (state: Korvane, seat: number, { now }: Pick<Moment, 'now'>) =>
  mayPlot(state) && state.plot !== undefined && now < state.plot.until && !state.plot.agreed.includes(seat)

/** Agrees to attack early, or doesn't. An answer that comes too late finds the question taken back, and takes it from the phones. */
export function answer(state: Korvane, seat: number, agrees: boolean, { enter }: Play<Korvane>): Korvane {
  const { plot } = state
  if (!plot) return state
  if (!agrees) return lapse(state)
  const agreed = [...new Set([...plot.agreed, seat])]
  if (agreed.length < evilSeats(state).length) return { ...state, plot: { ...plot, agreed } }
  return enter(
    tell({ ...state, plot: undefined, early: true }, '坏人发起掀刀功能，即将进入刺杀梅林阶段', { mType: lineTypes.attackAgreed }),
    phase.plot,
  )
}
