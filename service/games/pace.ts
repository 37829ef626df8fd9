import type { Moment, GameState } from './game'

/** Whether something is that long ago, at the pace of the game. */
export const hasPassed = (then: number, seconds: number, { now, after }: Moment) => now - then >= after(seconds) - now
export const hasLasted = ({ since }: GameState, seconds: number, moment: Moment) => hasPassed(since, seconds, moment)
