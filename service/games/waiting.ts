/*
 * Makes the two states a game has at round 0: waiting, with `until` at 0, and starting, which
 * lasts six seconds.
 */
import { STARTING, WAITING } from '../../protocol/games/phases'
import type { Moment, GameState } from './game'

/** How long the start animation plays. */
const STARTING_SECONDS = 6

export const waiting = (now: number): GameState => ({ status: WAITING, round: 0, since: now, until: 0 })

export const starting = ({ now, after }: Moment): GameState => ({ status: STARTING, round: 0, since: now, until: after(STARTING_SECONDS) })
