/*
 * Turns the endpoints declared in `short` into functions that ask the server.
 */
import { short as endpoints } from '../../protocol/endpoints/short'
import { client } from './call'

export const short = /* @__PURE__ */ client(endpoints)
