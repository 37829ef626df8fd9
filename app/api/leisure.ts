/*
 * Builds one server call from each endpoint of the leisure area.
 */
import { leisure as endpoints } from '../../protocol/endpoints/leisure'
import { client } from './call'

export const leisure = /* @__PURE__ */ client(endpoints)
