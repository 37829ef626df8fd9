/*
 * Builds one server call from each endpoint of the family area.
 */
import { family as endpoints } from '../../protocol/endpoints/family'
import { client } from './call'

export const family = /* @__PURE__ */ client(endpoints)
