import type { Moment, Phase } from './game'

/** The phases that every game begins with. */
export const WAITING = 1000
export const STARTING = 1500

/** How long the start animation plays. */
const STARTING_SECONDS = 6

export const waiting = (now: number): Phase => ({ status: WAITING, round: 0, since: now, until: 0 })

export const starting = ({ now, after }: Moment): Phase => ({ status: STARTING, round: 0, since: now, until: after(STARTING_SECONDS) })
