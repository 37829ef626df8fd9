import { code } from '../../protocol/replies'
import { LEADER } from '../../protocol/rooms'
import { remove } from './coming'
import { breakOff } from './loop'
import { changed, type Person, type Room, rooms } from './room'
import { isSeated, isWaiting } from './seats'

/** Phones poll every two seconds. After this long without a poll the others see that somebody is away. */
const AWAY = 10_000
/** And after this long their place is free again. A running game keeps it. */
const GONE = 180_000

export function seen(room: Room, person: Person, now = Date.now()) {
  person.seen = now
  if (!person.offline) return
  person.offline = false
  changed(room)
}

/** Looks who is still there. */
export function rollCall(now = Date.now()) {
  for (const room of rooms.values()) {
    const silent = room.round.people.filter((person) => !person.robot && now - person.seen > AWAY)
    for (const person of silent) {
      const gone = now - person.seen > GONE
      if (gone && (isWaiting(room.round) || !isSeated(person))) remove(room, person.uId, code.offlineTooLong)
      // Without its storyteller a story can't go on, and would hold everybody else.
      else if (gone && person.seat === LEADER) breakOff(room, '说书人离开太久，上一局提前结束')
      else if (!person.offline) {
        person.offline = true
        changed(room)
      }
    }
  }
}
