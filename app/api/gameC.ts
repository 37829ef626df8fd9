/*
 * Turns the endpoints declared in `gameC` into functions that ask the server.
 */
import { gameC as endpoints } from '../../protocol/endpoints/gameC'
import { client } from './call'

export const gameC = /* @__PURE__ */ client(endpoints)
