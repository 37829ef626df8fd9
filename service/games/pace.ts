import type { Moment, Phase } from './game'

/** Whether something is that long ago, at the pace of the game. */
export const hasPassed = (then: number, seconds: number, { now, after }: Moment) => now - then >= after(seconds) - now
export const hasLasted = ({ since }: Phase, seconds: number, moment: Moment) => hasPassed(since, seconds, moment)
