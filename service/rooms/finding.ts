import { game } from '../../protocol/endpoints/game'
import { leisure } from '../../protocol/endpoints/leisure'
import type { RoomCard, Zroom } from '../../protocol/records'
import { roomKinds, type RoomTypeCode } from '../../protocol/rooms'
import { type Account, accountOf } from '../accounts/account'
import { followedBy } from '../accounts/follows'
import { flag, Refusal, serve } from '../api'
import { games } from '../games'
import { onPage, pageAsked } from '../pages'
import { join, leaveOther } from './coming'
import { passDoor } from './door'
import { kindAsked } from './kinds'
import { named } from './numbers'
import { openRoom, personIn, type Room, rooms } from './room'
import { freeSeat, heat, isWaiting, players, robotToGo } from './seats'

/** Roads to a room: the lists of the home page, a number, a quick match, a room of one's own. */

const addressOf = ({ round, zId, kind }: Room): Zroom => {
  const { zType, gameType } = roomKinds[kind]
  return { gId: round.gId, zId, gameType, zType, source: 1 }
}

function cardOf(room: Room): RoomCard {
  const host = accountOf(room.host)
  const { gId, zId, gameType, zType } = addressOf(room)
  return {
    game_id: gId,
    zroom_id: zId,
    game_type: gameType,
    ztype: zType,
    source: 0,
    name: roomKinds[room.kind].name,
    status: flag(!isWaiting(room.round)),
    player_num: players(room.round).length,
    zroom_player_limit: room.size,
    host_user_info: {
      portrait: host?.portrait ?? '',
      nick_name: host?.nickName ?? '',
      sex: host?.sex ?? 0,
      equipAvatarFrame: host?.frame ?? '',
    },
  }
}

const people = ({ round }: Room) => round.people.filter(({ robot, offline }) => !robot && !offline).length
const isLed = ({ round, host }: Room) => personIn(round, host)?.offline === false
const hasSeat = (room: Room) => isWaiting(room.round) && freeSeat(room) !== undefined
/** Rooms that can be joined come first, then those with the most people, then the fullest. */
const warmth = (room: Room) => Number(hasSeat(room)) * 10_000 + people(room) * 100 + players(room.round).length

const PAGE = 20
function list(viewer: Account, friends: boolean, page: string | undefined, kind?: RoomTypeCode): Room[] {
  const follows = followedBy(viewer.uId)
  const withFriends = ({ round }: Room) => round.people.some(({ uId }) => follows.has(uId))
  const found = [...rooms.values()].filter(
    (room) => games[room.kind] && !room.private && room.host && (!kind || room.kind === kind) && withFriends(room) === friends,
  )
  return onPage(found.sort((a, b) => warmth(b) - warmth(a)), pageAsked(page, undefined, PAGE))
}

serve(game.checkFriendKorvane, ({ firendStatus, page }, { account }) => ({
  zroomList: list(account, firendStatus === '1', page).map(cardOf),
}))

serve(leisure.Amuseroomlist, ({ firendStatus, page }, { account }) => ({
  zroomList: list(account, firendStatus === '1', page, '2_4').map((room) => ({
    ...cardOf(room),
    roomPic: accountOf(room.host)?.portrait ?? '',
    roomName: roomKinds[room.kind].name,
    hotPoint: heat(room),
    userCount: room.round.people.length,
  })),
}))

/** How many a new room of this variant takes; without a second one, the first. */
const sizeOf = (kind: RoomTypeCode, variant: number) => roomKinds[kind].players.variants[variant === 2 ? 1 : 0]

export function create(account: Account, kind: RoomTypeCode, variant = 1): Room {
  passDoor(account, { play: true })
  leaveOther(account.uId)
  const room = openRoom({ kind, size: sizeOf(kind, variant) })
  if (!room) throw new Refusal('房间都满了，请稍后再试')
  join(room, account)
  return room
}

/** A room that waits for one more with its host there; a robot's seat counts as free. */
export const takesOneMore = (room: Room) => !room.private && isWaiting(room.round) && isLed(room) && (hasSeat(room) || Boolean(robotToGo(room)))
export const bestRoom = (suits: (room: Room) => boolean): Room | undefined =>
  [...rooms.values()].filter((room) => suits(room) && takesOneMore(room)).sort((a, b) => warmth(b) - warmth(a))[0]

/** The best room for whoever wants to play now; a new one if there is none. */
function match(account: Account, kind: RoomTypeCode, variant: number): Room {
  passDoor(account, { play: true })
  const size = sizeOf(kind, variant)
  return bestRoom((room) => room.kind === kind && room.size === size) ?? create(account, kind, variant)
}

const KORVANE = 0
const DROVASK = 2
/** A room of one's own or a quick match, and the family of rooms that is meant unless a `zType` names another. */
const ways = new Map([
  ['create', { open: create, family: KORVANE }],
  ['createdravel', { open: create, family: DROVASK }],
  ['fast', { open: match, family: KORVANE }],
  ['fastDravel', { open: match, family: DROVASK }],
])

serve(game.roomAction, ({ actionType = '', zId, zType, gameType, fastType }, { account }, visit) => {
  if (actionType === 'search') return { zroom: addressOf(named(rooms.get(Number(zId)), account, visit, '没有找到这个房间')) }
  const way = ways.get(actionType)
  if (!way) throw new Refusal('暂不支持该操作')
  const kind = kindAsked(zType ?? way.family, gameType)
  return { zroom: addressOf(way.open(account, kind, Number(fastType ?? 1))) }
})
