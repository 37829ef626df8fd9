import { game } from '../../protocol/endpoints/game'
import type { Zroom } from '../../protocol/records'
import { roomKinds, type RoomTypeCode } from '../../protocol/rooms'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { ownBackground } from './backgrounds'
import { join, leaveOther } from './coming'
import { passDoor } from './door'
import { kindAsked } from './kinds'
import { named } from './numbers'
import { openRoom, personIn, type Room, rooms } from './room'
import { freeSeat, isWaiting, peopleIn, players, robotToGo } from './seats'

/** Roads to a room: a number, a quick match, a room of one's own. */

const addressOf = ({ round, zId, kind }: Room): Zroom => {
  const { zType, gameType } = roomKinds[kind]
  return { gId: round.gId, zId, gameType, zType, source: 1 }
}

const isLed = ({ round, host }: Room) => personIn(round, host)?.offline === false
const hasSeat = (room: Room) => isWaiting(room.round) && freeSeat(room) !== undefined
/** Rooms that can be joined come first, then those with the most people, then the fullest. */
const warmth = (room: Room) => Number(hasSeat(room)) * 10_000 + peopleIn(room) * 100 + players(room.round).length
/** Sorts rooms by how much somebody would like to come in. Each is looked at once: many are open, and every home page asks for them again and again. */
export function warmestFirst(found: Room[]): Room[] {
  const warmths = new Map(found.map((room) => [room, warmth(room)]))
  return found.sort((one, other) => warmths.get(other)! - warmths.get(one)!)
}

/** How many a new room of this variant takes; without a second one, the first. */
const sizeOf = (kind: RoomTypeCode, variant: number) => roomKinds[kind].players.variants[variant === 2 ? 1 : 0]

export function create(account: Account, kind: RoomTypeCode, variant = 1): Room {
  passDoor(account, { play: true })
  leaveOther(account.uId)
  const room = openRoom({ kind, size: sizeOf(kind, variant) })
  if (!room) throw new Refusal('房间都满了，请稍后再试')
  room.background = ownBackground(account)
  join(room, account)
  return room
}

/** Whether a room waits for one more with its host there; a robot's seat counts as free. */
export const takesOneMore = (room: Room) =>
  !room.private && isWaiting(room.round) && isLed(room) && (hasSeat(room) || Boolean(robotToGo(room)))
export const bestRoom = (suits: (room: Room) => boolean): Room | undefined =>
  warmestFirst([...rooms.values()].filter((room) => suits(room) && takesOneMore(room)))[0]

/** A seat in the best room for whoever wants to play now; a new one if there is none. */
function match(account: Account, kind: RoomTypeCode, variant: number): Room {
  passDoor(account, { play: true })
  const size = sizeOf(kind, variant)
  const room = bestRoom((one) => one.kind === kind && one.size === size)
  if (!room) return create(account, kind, variant)
  join(room, account)
  return room
}

/** Opens a room of somebody's own. They are about to call friends: no game begins by itself before these could come. */
export function createOwn(account: Account, kind: RoomTypeCode, variant?: number): Room {
  const room = create(account, kind, variant)
  room.asked = Date.now()
  return room
}

const KORVANE = 0
const DROVASK = 2
/** A room of one's own or a quick match, and the family of rooms that is meant unless a `zType` names another. */
const ways = new Map([
  ['create', { open: createOwn, family: KORVANE }],
  ['createdravel', { open: createOwn, family: DROVASK }],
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
