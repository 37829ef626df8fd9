/*
 * Keeps one literal table of the room kinds and works out everything else here from it, once, as
 * the module loads: the types for codes and routes, the lookups by route, the tiles of the home
 * page and the requests that open a room. Entries spread a base for their game first and then
 * state what differs. The table is checked against `RoomKind` but keeps its literal types, and
 * `RoomRoute` comes from those. So a new entry widens `RoomRoute`, and `roomNames` stops compiling
 * until it has a name for it. The order of the entries carries through to the tiles.
 */
import type { Opening, RoomKind } from './roomKind'

/**
 * Fits `invitation.text` although it takes no size: the number passed in is ignored, so the text
 * is the same for 4 players or 12.
 */
const party = () => '来房间和有趣的小伙伴一起玩耍>>'
/**
 * Called in two steps: the game is fixed while the table of kinds is built, the size comes when an
 * invitation is written. `table('Korvane')(6)` starts with "Korvane6人局".
 */
const table = (game: string) => (size: number) => `${game}${size}人局精彩对决，就差你了，点我加入>>`

/**
 * Has to be spread first in an entry, since later fields win. The spread is shallow: `1_1` states
 * its own `players` and so replaces the whole object, `min` and `max` included. `as const` is
 * needed here as well as on the table: without it `join` would widen to a string and `variants` to
 * a plain array, and the entries would no longer satisfy `RoomKind`.
 */
const korvane = {
  game: 'Korvane',
  join: 'join',
  table: 10,
  players: { min: 5, max: 10, variants: [6, 10] },
  resizable: true,
} as const
/**
 * The 12 seats leave out the leader's. `variants` needs two numbers even where there is one tile,
 * hence 12 twice. The quick room `2_2` overrides both `join` and `players`, while `2_4` only
 * lowers the minimum to 4.
 */
const drovask = { game: 'Drovask', join: 'draveljoin', table: 12, players: { min: 5, max: 12, variants: [12, 12] } } as const

/** The kinds of room by `zType` and `gameType`, in the order in which they are offered. */
const kinds = {
  '0_1': {
    ...korvane,
    zType: 0,
    gameType: 1,
    route: 'game_krv',
    tiles: [
      { title: '6人语音', note: 'Korvane', art: 'cup', look: 'teal' },
      { title: '10人语音', note: 'Korvane', art: 'table', look: 'teal' },
    ],
    create: { actionType: 'create', fastType: 1, source: 1 },
    match: { actionType: 'fast', fastType: 1, source: 1 },
    lively: [
      [0, 4],
      [1, 5],
    ],
    background: true,
    switches: [3],
    extras: { line: 'danmuInput', watchersWrite: true },
    invitation: { typeNmae: 'gameA', title: '来陪我一起Korvane', text: table('Korvane') },
    statistics: { name: 'Korvane' },
  },
  '1_1': {
    ...korvane,
    zType: 1,
    gameType: 1,
    route: 'game_krv_lan',
    tiles: [{ title: '兰斯洛特', note: 'Korvane', art: 'sword', look: 'violet' }],
    players: { min: 8, max: 10, variants: [8, 10] },
    create: { actionType: 'create', fastType: 1, source: 1, gameType: 1, zType: 1 },
    match: { actionType: 'create', fastType: 2, source: 1, gameType: 1, zType: 1 },
    replaces: true,
    closes: true,
    lively: [[0, 3]],
    background: true,
    medals: true,
    company: true,
    switches: [3],
    extras: { line: 'danmuInput', watchersWrite: true, wheel: 'recharged' },
    invitation: { typeNmae: 'gameG', title: '来陪我一起Korvane兰斯洛特局', text: party },
    statistics: { name: 'Korvane', waited: 'Korvane-开局时间', began: '新用户-开始-Korvane(兰斯洛特)' },
  },
  '0_3': {
    ...korvane,
    zType: 0,
    gameType: 3,
    route: 'game_krv_text',
    tiles: [{ title: '6人文字', note: 'Korvane', art: 'quill', look: 'mint' }],
    create: { actionType: 'create', fastType: 1, source: 1, gameType: 3 },
    match: { actionType: 'fast', source: 1, gameType: 3 },
    replaces: true,
    closes: true,
    lively: [[0, 3]],
    silent: true,
    background: true,
    medals: true,
    company: true,
    extras: { line: 'chatInput', longest: 40, wheel: 'recharged' },
    invitation: { typeNmae: 'gameD', title: '来陪我一起Korvane文字', text: table('Korvane') },
    statistics: { name: 'Korvane(文字局)', waited: 'Korvane(文字局)-开局时间', began: '新用户-开始-Korvane(文字局)' },
  },
  '0_2': {
    ...korvane,
    zType: 0,
    gameType: 2,
    route: 'game_krv_offline',
    tiles: [{ title: '6人面杀', note: 'Korvane', art: 'megaphone', look: 'pink' }],
    create: { actionType: 'create', fastType: 1, source: 2, gameType: 2 },
    match: { actionType: 'create', fastType: 2, source: 2, gameType: 2 },
    replaces: true,
    closes: true,
    lively: [],
    silent: true,
    secluded: true,
    company: true,
    invitation: { typeNmae: 'gameD', title: '来陪我一起Korvane文字', text: table('Korvane') },
    statistics: { name: 'Korvane(见面版)', waited: 'Korvane(见面版)-开局时间', began: '新用户-开始-Korvane(见面版)' },
  },
  '2_2': {
    ...drovask,
    zType: 2,
    gameType: 2,
    route: 'game_dvn_ai',
    tiles: [{ title: '快速局', note: '自动说书', art: 'imp-pale', look: 'orange' }],
    join: 'join',
    players: { min: 4, max: 12, variants: [8, 12] },
    create: { actionType: 'createdravel', fastType: 1, source: 1, gameType: 2 },
    match: { actionType: 'fastDravel', source: 1, gameType: 2 },
    lively: [
      [0, 6],
      [1, 3],
    ],
    hurried: true,
    extras: { line: 'chatInput', wheel: true },
    invitation: { typeNmae: 'gameC', title: '来陪我一起Drovask', text: table('Drovask') },
    statistics: { name: 'Drovask(AI)' },
  },
  '2_1': {
    ...drovask,
    zType: 2,
    gameType: 1,
    route: 'game_dvn',
    tiles: [{ title: '真人说书', note: '语音房', art: 'story', look: 'blue' }],
    create: { actionType: 'createdravel', fastType: 1, source: 1, gameType: 1 },
    match: { actionType: 'fastDravel', source: 1, gameType: 1 },
    lively: [
      [0, 6],
      [0, 3],
      // Enough for a story of their own, to watch
      [0, 9],
    ],
    leader: 'host',
    notice: true,
    switches: [3],
    extras: { line: 'chatInput', wheel: true },
    invitation: { typeNmae: 'gameB', title: '来陪我一起Drovask', text: table('Drovask') },
    statistics: { name: 'Drovask(真人说书)' },
  },
  '3_1': {
    zType: 3,
    gameType: 1,
    game: '骗子牌局',
    route: 'game_liar',
    tiles: [{ title: '骗子牌局', note: '2至4人', art: 'cards', look: 'pink' }],
    join: 'join',
    table: 4,
    players: { min: 2, max: 4, variants: [4, 4] },
    create: { actionType: 'create', source: 1, gameType: 1, zType: 3 },
    match: { actionType: 'create', source: 1, gameType: 1, zType: 3 },
    replaces: true,
    lively: [
      [0, 3],
      [0, 2],
    ],
    resizable: true,
    company: true,
    switches: [0, 2],
    extras: { line: 'danmuInput', watchersWrite: true, wheel: true },
    invitation: { typeNmae: 'gameH', title: '来陪我一起zado', text: party },
    statistics: { name: 'zado', began: '新用户-开始-Korvane(zado)' },
  },
  '2_4': {
    ...drovask,
    zType: 2,
    gameType: 4,
    route: 'game_leisure',
    tiles: [{ title: '娱乐房', note: '轻松闲聊', art: 'sofa', look: 'yellow' }],
    players: { min: 4, max: 12, variants: [12, 12] },
    create: { actionType: 'createdravel', source: 1, gameType: 4 },
    match: { actionType: 'createdravel', source: 1, gameType: 4 },
    replaces: true,
    lively: [[0, 4]],
    leader: 'anybody',
    notice: true,
    extras: { line: 'chatInput', watchersWrite: true, wheel: true },
    invitation: { typeNmae: 'gameE', title: '差你一个,来陪我“派对房”', text: party },
    badge: 'Drovask娱乐房',
    // Counted with the tables in writing.
    statistics: { name: '娱乐房', waited: 'Korvane(文字局)-开局时间' },
  },
} as const satisfies Record<string, RoomKind>

/** A room's `zType` and `gameType`. */
export type RoomTypeCode = keyof typeof kinds
/** The kinds of room by the names of their pages. */
export type RoomRoute = (typeof kinds)[RoomTypeCode]['route']

/**
 * The same objects under a wider type, so that optional fields such as `leader` can be read from
 * whichever kind it is. A key is `zType`, an underscore and `gameType`: 2 and 4 make `2_4`. The
 * compiler doesn't compare a key with the fields inside, so both have to be changed together.
 * Routes must stay unique, or the later entry would silently replace the earlier one in the
 * lookups by route.
 */
export const roomKinds: Readonly<Record<RoomTypeCode, RoomKind & { route: RoomRoute }>> = kinds
/** The kinds of room by the names of their pages. */
export const kindsByRoute = Object.fromEntries(Object.values(roomKinds).map((kind) => [kind.route, kind])) as Readonly<
  Record<RoomRoute, RoomKind>
>

/** A tile for each variant of each kind, as the home page offers them. */
export const roomTiles = Object.values(kinds).flatMap(({ route, tiles }) => tiles.map((tile, at) => ({ ...tile, route, variant: at + 1 })))

/**
 * `variant` counts from 1, as `fastType` does, while `lively` counts its variants from 0. The
 * second tile of `0_1`, "10人语音", has variant 2 here and is 1 in `lively`.
 */
export type RoomTile = (typeof roomTiles)[number]

/** The seat of whoever leads, and the "seat" of whoever only watches. */
export const LEADER = 15
/**
 * Compare with this constant instead of testing for truth: seat 0 is a real seat but falsy, and -1
 * is truthy though it is no seat.
 */
export const WATCHING = -1

/** The roads into a room, by the names of the pages. */
const openings = (road: 'create' | 'match') =>
  Object.fromEntries(Object.values(roomKinds).map((kind) => [kind.route, kind[road]])) as Record<RoomRoute, Opening>
/**
 * The values are the very objects of the table, not copies, so a chosen variant belongs in a copy,
 * as `game_krv_tow` does below: it spreads the request of `0_1` and sets `fastType` to 2, and
 * `game_krv` keeps its 1.
 */
export const createRoom = openings('create')
/** `game_krv_tow` asks for the second variant of the Korvane voice room. */
export const quickMatch: Record<RoomRoute | 'game_krv_tow', Opening> = {
  ...openings('match'),
  game_krv_tow: { ...roomKinds['0_1'].match, fastType: 2 },
}
