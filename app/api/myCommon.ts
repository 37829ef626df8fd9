/*
 * Turns the endpoints declared in `myCommon` into functions of the same names.
 */
import { myCommon as endpoints } from '../../protocol/endpoints/myCommon'
import { client } from './call'

export const myCommon = /* @__PURE__ */ client(endpoints)
