/*
 * Turns the declared chat endpoints into functions of the same names.
 */
import { chat as endpoints } from '../../protocol/endpoints/chat'
import { client } from './call'

export const chat = /* @__PURE__ */ client(endpoints)
