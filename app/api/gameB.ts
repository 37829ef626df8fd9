/*
 * Builds one server call from each endpoint declared in `gameB`.
 */
import { gameB as endpoints } from '../../protocol/endpoints/gameB'
import { client } from './call'

export const gameB = /* @__PURE__ */ client(endpoints)
