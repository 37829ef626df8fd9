/*
 * Makes the endpoints declared in `gameH` callable through the shared `client`.
 */
import { gameH as endpoints } from '../../protocol/endpoints/gameH'
import { client } from './call'

export const gameH = /* @__PURE__ */ client(endpoints)
