/*
 * Makes each declared user endpoint a function that asks the server.
 */
import { user as endpoints } from '../../protocol/endpoints/user'
import { client } from './call'

export const user = /* @__PURE__ */ client(endpoints)
