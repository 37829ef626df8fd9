import type { Action, RoomActions } from './actions'

/** What `z/zroomaction` gets. Unless said otherwise it is game type 1 of Korvane, or of Drovask for the `dravel` actions. */
export type Opening = Action<RoomActions, Exclude<keyof RoomActions, 'search'>>

/** What tells one kind of room from another, beside its game. */
export interface RoomKind {
  zType: number
  gameType: number
  name: string
  /** Names its page. */
  route: string
  /** How people take a seat. */
  join: 'join' | 'draveljoin'
  /** Seats at the table, without that of whoever leads. */
  table: number
  /** How many may play, and how many a new room is set to, by the variant that its creator chose. */
  players: { min: number; max: number; variants: readonly [first: number, second: number] }
  /** Who sits apart and leads: always the host, or whoever takes the seat. */
  leader?: 'host' | 'anybody'
  /** Robots come at once, and a full table begins without being told to. */
  hurried?: true
  /** People write, or sit around one table: no voice is carried. */
  silent?: true
  /** A new room is for friends alone, until its host lets others in. */
  secluded?: true
  /** Opens a room of one's own. Where `fastType` stands, the variant that the player chose takes its place. */
  create: Opening
  /** Finds a room with a free seat. */
  match: Opening
}

const korvane = { table: 10, players: { min: 5, max: 10, variants: [6, 10] }, join: 'join' } as const
const drovask = { table: 12, players: { min: 5, max: 12, variants: [12, 12] }, join: 'draveljoin' } as const

/** The kinds of room by `zType` and `gameType`. */
const kinds = {
  '0_1': {
    ...korvane,
    zType: 0,
    gameType: 1,
    name: 'Korvane语音',
    route: 'game_krv',
    create: { actionType: 'create', fastType: 1, source: 1 },
    match: { actionType: 'fast', fastType: 1, source: 1 },
  },
  '0_2': {
    ...korvane,
    zType: 0,
    gameType: 2,
    name: 'Korvane面杀',
    route: 'game_krv_offline',
    silent: true,
    secluded: true,
    create: { actionType: 'create', fastType: 1, source: 2, gameType: 2 },
    match: { actionType: 'create', fastType: 2, source: 2, gameType: 2 },
  },
  '0_3': {
    ...korvane,
    zType: 0,
    gameType: 3,
    name: 'Korvane文字',
    route: 'game_krv_text',
    silent: true,
    create: { actionType: 'create', fastType: 1, source: 1, gameType: 3 },
    match: { actionType: 'fast', source: 1, gameType: 3 },
  },
  '1_1': {
    ...korvane,
    zType: 1,
    gameType: 1,
    name: 'Korvane兰斯洛特',
    route: 'game_krv_lan',
    players: { min: 8, max: 10, variants: [8, 10] },
    create: { actionType: 'create', fastType: 1, source: 1, gameType: 1, zType: 1 },
    match: { actionType: 'create', fastType: 2, source: 1, gameType: 1, zType: 1 },
  },
  '2_1': {
    ...drovask,
    zType: 2,
    gameType: 1,
    name: 'Drovask说书人',
    route: 'game_dvn',
    leader: 'host',
    create: { actionType: 'createdravel', fastType: 1, source: 1, gameType: 1 },
    match: { actionType: 'fastDravel', source: 1, gameType: 1 },
  },
  '2_2': {
    ...drovask,
    zType: 2,
    gameType: 2,
    name: 'Drovask快速局',
    route: 'game_dvn_ai',
    join: 'join',
    players: { min: 4, max: 12, variants: [8, 12] },
    hurried: true,
    create: { actionType: 'createdravel', fastType: 1, source: 1, gameType: 2 },
    match: { actionType: 'fastDravel', source: 1, gameType: 2 },
  },
  '2_4': {
    ...drovask,
    zType: 2,
    gameType: 4,
    name: '娱乐派对',
    route: 'game_leisure',
    players: { min: 4, max: 12, variants: [12, 12] },
    leader: 'anybody',
    create: { actionType: 'createdravel', source: 1, gameType: 4 },
    match: { actionType: 'createdravel', source: 1, gameType: 4 },
  },
  '3_1': {
    zType: 3,
    gameType: 1,
    name: '谎言牌局',
    route: 'game_liar',
    join: 'join',
    table: 4,
    players: { min: 2, max: 4, variants: [4, 4] },
    create: { actionType: 'create', source: 1, gameType: 1, zType: 3 },
    match: { actionType: 'create', source: 1, gameType: 1, zType: 3 },
  },
} as const satisfies Record<string, RoomKind>

/** A room's `zType` and `gameType`. */
export type RoomTypeCode = keyof typeof kinds
/** The kinds of room by the names of their pages. */
export type RoomRoute = (typeof kinds)[RoomTypeCode]['route']

export const roomKinds: Readonly<Record<RoomTypeCode, RoomKind & { route: RoomRoute }>> = kinds
/** The kinds of room by the names of their pages. */
export const kindsByRoute = Object.fromEntries(Object.values(roomKinds).map((kind) => [kind.route, kind])) as Readonly<
  Record<RoomRoute, RoomKind>
>

/** The seat of whoever leads, and the "seat" of whoever only watches. */
export const LEADER = 15
export const WATCHING = -1

/** The roads into a room, by the names of the pages. */
const openings = (road: 'create' | 'match') =>
  Object.fromEntries(Object.values(roomKinds).map((kind) => [kind.route, kind[road]])) as Record<RoomRoute, Opening>
export const createRoom = openings('create')
/** `game_krv_tow` asks for the second variant of the Korvane voice room. */
export const quickMatch: Record<RoomRoute | 'game_krv_tow', Opening> = {
  ...openings('match'),
  game_krv_tow: { ...roomKinds['0_1'].match, fastType: 2 },
}
