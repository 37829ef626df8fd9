/*
 * Makes each endpoint of `gameD` a function returning a promised reply.
 */
import { gameD as endpoints } from '../../protocol/endpoints/gameD'
import { client } from './call'

export const gameD = /* @__PURE__ */ client(endpoints)
