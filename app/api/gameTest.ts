/*
 * Builds one server call from each endpoint declared in `gameTest`.
 */
import { gameTest as endpoints } from '../../protocol/endpoints/gameTest'
import { client } from './call'

export const gameTest = /* @__PURE__ */ client(endpoints)
