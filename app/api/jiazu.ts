/*
 * Makes each declared endpoint of `jiazu` a function that asks the server.
 */
import { jiazu as endpoints } from '../../protocol/endpoints/jiazu'
import { client } from './call'

export const jiazu = /* @__PURE__ */ client(endpoints)
