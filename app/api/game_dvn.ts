/*
 * Turns the endpoints declared in `game_dvn` into functions of the same names.
 */
import { game_dvn as endpoints } from '../../protocol/endpoints/game_dvn'
import { client } from './call'

export const game_dvn = /* @__PURE__ */ client(endpoints)
