import { gameH } from '../../protocol/endpoints/gameH'
import { LEADER, roomKinds, type RoomTypeCode, WATCHING } from '../../protocol/rooms'
import { Refusal, serve } from '../api'
import { id, oneOf } from '../shapes'
import { hosted } from './hosting'
import { kindAsked } from './kinds'
import { changed, exit, type Person, type Room } from './room'
import { canSit, freeSeat, isWaiting, seated } from './seats'

/** A room can play something else while its people stay where they are, as far as the new table has seats for them. */

function seatIn(room: Room, before: number, isHost: boolean): number | undefined {
  const { leader } = roomKinds[room.kind]
  if (isHost && leader === 'host') return LEADER
  return canSit(room, before) ? before : freeSeat(room)
}

/** The kind that a room changes to. Whoever played cards while they waited comes back to the table that they left, not to another one of the same game. */
export function kindMeant({ before }: Room, zType: number): RoomTypeCode {
  const kind = kindAsked(zType)
  return before && roomKinds[before.kind].game === roomKinds[kind].game ? before.kind : kind
}

export function switchTo(room: Room, kind: RoomTypeCode) {
  const { min, max, variants } = roomKinds[kind].players
  const size = room.before?.kind === kind ? room.before.size : room.size
  room.before = { kind: room.kind, size: room.size }
  room.kind = kind
  room.size = size < min || size > max ? variants[1] : size
  // The game before was another one, and nobody could read it here.
  if (room.last) room.earlier = [room.last.gId, ...room.earlier]
  room.last = undefined

  const rank = ({ uId, robot }: Person) => (uId === room.host ? 0 : 1 + Number(robot))
  const people = seated(room.round)
    .sort((one, other) => rank(one) - rank(other))
    .map((person) => ({ person, before: person.seat }))
  for (const { person } of people) Object.assign(person, { seat: WATCHING, ready: false })
  for (const { person, before } of people) {
    const seat = seatIn(room, before, person.uId === room.host)
    if (seat !== undefined) person.seat = seat
    else if (person.robot) exit(room, person.uId)
  }
}

serve(gameH.changeroomztype, { zId: id, ztype: oneOf(0, 2, 3) }, ({ zId, ztype }, { account }) => {
  const room = hosted(zId, account)
  const kind = kindMeant(room, ztype)
  if (!isWaiting(room.round)) throw new Refusal('游戏中无法更换玩法')
  if (kind !== room.kind) switchTo(room, kind)
  changed(room)
  return {}
})
