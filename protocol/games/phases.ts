/** The phases that every game begins with; each has its own behind them. */
export const WAITING = 1000
export const STARTING = 1500
