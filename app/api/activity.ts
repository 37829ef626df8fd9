/*
 * Makes each declared activity endpoint a function that asks the server.
 */
import { activity as endpoints } from '../../protocol/endpoints/activity'
import { client } from './call'

export const activity = /* @__PURE__ */ client(endpoints)
