import type { Action, RoomActions } from './actions'

/** The kinds of room; each has a page of its own under this name. */
export type RoomRoute = (typeof roomKinds)[RoomTypeCode]['route']

/** A room's `zType` and `gameType`. */
export type RoomTypeCode = keyof typeof roomKinds

/** Which page a room has, and how people take a seat in it. */
export const roomKinds = {
  '0_1': { route: 'game_krv', join: 'join' },
  '0_2': { route: 'game_krv_offline', join: 'join' },
  '0_3': { route: 'game_krv_text', join: 'join' },
  '1_1': { route: 'game_krv_lan', join: 'join' },
  '2_1': { route: 'game_dvn', join: 'draveljoin' },
  '2_2': { route: 'game_dvn_ai', join: 'join' },
  '2_4': { route: 'game_leisure', join: 'draveljoin' },
  '3_1': { route: 'game_liar', join: 'join' },
} as const

/** What `z/zroomaction` gets. Unless said otherwise it is game type 1 of Korvane, or of Drovask for the `dravel` actions. */
export type Opening = Action<RoomActions, Exclude<keyof RoomActions, 'search'>>

/** Opens a room of one's own. Where `fastType` stands, the variant that the player chose takes its place. */
export const createRoom: Record<RoomRoute, Opening> = {
  game_krv: { actionType: 'create', fastType: 1, source: 1 },
  game_krv_lan: { actionType: 'create', fastType: 1, source: 1, gameType: 1, zType: 1 },
  game_krv_text: { actionType: 'create', fastType: 1, source: 1, gameType: 3 },
  game_krv_offline: { actionType: 'create', fastType: 1, source: 2, gameType: 2 },
  game_dvn: { actionType: 'createdravel', fastType: 1, source: 1, gameType: 1 },
  game_dvn_ai: { actionType: 'createdravel', fastType: 1, source: 1, gameType: 2 },
  game_liar: { actionType: 'create', source: 1, gameType: 1, zType: 3 },
  game_leisure: { actionType: 'createdravel', source: 1, gameType: 4 },
}

/** Finds a room with a free seat. `game_krv_tow` asks for the second variant of the Korvane voice room. */
export const quickMatch: Record<RoomRoute | 'game_krv_tow', Opening> = {
  game_krv: { actionType: 'fast', fastType: 1, source: 1 },
  game_krv_tow: { actionType: 'fast', fastType: 2, source: 1 },
  game_krv_lan: { actionType: 'create', fastType: 2, source: 1, gameType: 1, zType: 1 },
  game_krv_text: { actionType: 'fast', source: 1, gameType: 3 },
  game_krv_offline: { actionType: 'create', fastType: 2, source: 2, gameType: 2 },
  game_dvn: { actionType: 'fastDravel', source: 1, gameType: 1 },
  game_dvn_ai: { actionType: 'fastDravel', source: 1, gameType: 2 },
  game_liar: { actionType: 'create', source: 1, gameType: 1, zType: 3 },
  game_leisure: { actionType: 'createdravel', source: 1, gameType: 4 },
}
