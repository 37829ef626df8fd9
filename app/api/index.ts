import * as areas from '../../protocol/endpoints'
import { client } from './call'

/** Every operation of the service, by area: `API.user.getVersion()`. The build gives each page only those that it calls. */
export const activity = /* @__PURE__ */ client(areas.activity)
export const chat = /* @__PURE__ */ client(areas.chat)
export const family = /* @__PURE__ */ client(areas.family)
export const game = /* @__PURE__ */ client(areas.game)
export const gameB = /* @__PURE__ */ client(areas.gameB)
export const gameC = /* @__PURE__ */ client(areas.gameC)
export const gameD = /* @__PURE__ */ client(areas.gameD)
export const gameE = /* @__PURE__ */ client(areas.gameE)
export const gameF = /* @__PURE__ */ client(areas.gameF)
export const gameH = /* @__PURE__ */ client(areas.gameH)
export const gameTest = /* @__PURE__ */ client(areas.gameTest)
export const game_dvn = /* @__PURE__ */ client(areas.game_dvn)
export const leisure = /* @__PURE__ */ client(areas.leisure)
export const myCommon = /* @__PURE__ */ client(areas.myCommon)
export const my_game = /* @__PURE__ */ client(areas.my_game)
export const notification = /* @__PURE__ */ client(areas.notification)
export const short = /* @__PURE__ */ client(areas.short)
export const user = /* @__PURE__ */ client(areas.user)

// These do a little more than to ask.
export { goods } from './goods'
export { statistics } from './statistics'
