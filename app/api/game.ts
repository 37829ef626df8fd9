/*
 * Makes each declared endpoint of `game` callable under its own name.
 */
import { game as endpoints } from '../../protocol/endpoints/game'
import { client } from './call'

export const game = /* @__PURE__ */ client(endpoints)
