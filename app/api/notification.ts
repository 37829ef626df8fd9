/*
 * Builds one server call from each endpoint of the notification area.
 */
import { notification as endpoints } from '../../protocol/endpoints/notification'
import { client } from './call'

export const notification = /* @__PURE__ */ client(endpoints)
