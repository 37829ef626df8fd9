/*
 * Turns each endpoint of `gameF` into a call of the same name.
 */
import { gameF as endpoints } from '../../protocol/endpoints/gameF'
import { client } from './call'

export const gameF = /* @__PURE__ */ client(endpoints)
