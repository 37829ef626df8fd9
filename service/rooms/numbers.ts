import type { Account } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { Refusal, type Visit } from '../api'
import { HOUR } from '../time'
import { personIn, type Room } from './room'

const TOO_MANY = '输错的房间号太多了，请一小时后再试'
/** A friend who was told the number of a private room mistypes it a few times. A machine that tries them all hears no more. */
const wrongBy = new Limit(20, HOUR, TOO_MANY)
const wrongFrom = new Limit(200, HOUR, TOO_MANY)

/** The room that a number led to, for whoever named it. Rooms that everybody finds in the lists are no secret. */
export function named(room: Room | undefined, { uId }: Account, { ip }: Visit, missing: string): Room {
  if (room && (!room.private || personIn(room.round, uId))) return room
  // In this order: what a player tries beyond their own limit costs nobody else at the address.
  wrongBy.spend(uId)
  wrongFrom.spend(ip)
  if (!room) throw new Refusal(missing)
  wrongFrom.giveBack(ip)
  wrongBy.giveBack(uId)
  return room
}
