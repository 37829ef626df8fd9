/*
 * Builds the callable form of the endpoints declared in `gameE`.
 */
import { gameE as endpoints } from '../../protocol/endpoints/gameE'
import { client } from './call'

export const gameE = /* @__PURE__ */ client(endpoints)
