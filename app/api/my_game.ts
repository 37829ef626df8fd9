/*
 * Makes each declared endpoint of `my_game` callable under its own name.
 */
import { my_game as endpoints } from '../../protocol/endpoints/my_game'
import { client } from './call'

export const my_game = /* @__PURE__ */ client(endpoints)
