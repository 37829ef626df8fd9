import type { AccountId } from '../../protocol/records'
import { code } from '../../protocol/replies'
import { LEADER, roomKinds, WATCHING } from '../../protocol/rooms'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { passDoor } from './door'
import { changed, closeRoom, enter, exit, type Person, personIn, placeOf, type Room } from './room'
import { freeSeat, isSeated, isWaiting, makeHost, mayGo, nextHost, robotToGo, whoSits } from './seats'

/** Ways into a room and out of it, for people and robots alike. */

/** The host's place passes on when its holder stands up or goes. */
function passHost(room: Room, from: AccountId) {
  if (room.host !== from) return
  room.host = ''
  const next = nextHost(room.round)
  if (next) makeHost(room, next)
}

/** Takes somebody out; the last person closes the door behind them. */
export function remove(room: Room, uId: AccountId, reason?: number) {
  exit(room, uId, reason)
  if (!room.lively && !room.round.people.some(({ robot }) => !robot)) return closeRoom(room)
  passHost(room, uId)
  changed(room)
}

/** Out of the room by one's own wish. */
export function leave(room: Room, uId: AccountId) {
  const person = personIn(room.round, uId)
  if (!person) return
  if (!mayGo(room, person)) throw new Refusal('游戏中不可以退出房间', code.cannotLeave)
  remove(room, uId)
}

/** Takes somebody out of the room before: nobody is in two. */
export function leaveOther(uId: AccountId, room?: Room) {
  const before = placeOf(uId)
  if (before && before !== room) leave(before, uId)
}

/** The seat for somebody who comes. Where a room is full, a robot gives up its own. */
function seatFor(room: Room, { robot }: Account): number | undefined {
  const { leader } = roomKinds[room.kind]
  // Robots leave it to people, where it is anybody's.
  if (leader && !room.host && !whoSits(room.round, LEADER) && !(robot && leader === 'anybody')) return LEADER
  const free = freeSeat(room)
  const spare = free === undefined ? robotToGo(room) : undefined
  if (!spare) return free
  exit(room, spare.uId)
  return spare.seat
}

/** Puts somebody on a seat. Whoever has one finds it again: after a reload, after a crash, in the room's next game. */
export function join(room: Room, account: Account): Person {
  const here = personIn(room.round, account.uId)
  if (here && isSeated(here)) return here
  passDoor(account, { play: true })
  if (!isWaiting(room.round)) throw new Refusal('游戏已经开始')
  leaveOther(account.uId, room)
  const seat = seatFor(room, account)
  if (seat === undefined) throw new Refusal('房间已满')
  const person = here ?? enter(room, account)
  person.seat = seat
  if (!room.host) makeHost(room, person)
  changed(room)
  return person
}

export function watch(room: Room, account: Account) {
  if (personIn(room.round, account.uId)) return
  passDoor(account, { play: false })
  leaveOther(account.uId, room)
  enter(room, account)
  changed(room)
}

/** From a seat to watching. */
export function standUp(room: Room, person: Person) {
  person.seat = WATCHING
  person.ready = false
  person.seeks = undefined
  passHost(room, person.uId)
}
