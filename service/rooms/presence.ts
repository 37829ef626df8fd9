import { code } from '../../protocol/replies'
import { LEADER, WATCHING } from '../../protocol/rooms'
import { games } from '../games'
import { blameTeller } from '../safety/conduct'
import { silence } from '../socket'
import { remove, standUp } from './coming'
import { breakOff } from './loop'
import { changed, GONE, type Person, personIn, type Room, rooms } from './room'
import { save } from './saved'
import { isParty, isPlaying, isWaiting, makeHost, mayGo, nextHost, peopleIn, timeAway, whoSits } from './seats'

/** Silence after which the others see that somebody is away. Phones ask every two seconds, or twice a minute while they also beat on their connection. */
const AWAY = 10_000
const AWAY_FROM_PAGE = 65_000
/** The same for beats, which may be 12 seconds apart. */
const SILENT = 16_000

export function seen(room: Room, person: Person, now = Date.now()) {
  const away = timeAway(room.round, person, now)
  person.seen = now
  if (!person.offline) return
  Object.assign(person, { offline: false, away })
  changed(room)
}

/** Silence of the host after which a waiting room goes on with the next one. */
const HOST_GONE = 30_000

const isSilent = ({ uId, seen }: Person, now: number) => now - seen > AWAY && (now - seen > AWAY_FROM_PAGE || silence(uId, now) > SILENT)

function replaceHost(room: Room, now: number) {
  const host = personIn(room.round, room.host)
  if (!host?.offline || now - host.seen < HOST_GONE || !isWaiting(room.round)) return
  const next = nextHost(room.round)
  if (!next || next.offline || next.robot) return
  makeHost(room, next)
  changed(room)
}

/** Silence of a storyteller after which a party waits no longer. */
const TELLER_GONE = 60_000

/** Frees the seat of a storyteller who vanished: anybody who watches may go on with the story, and so may the one who comes back. Where nobody is waiting, nobody has to. */
function replaceTeller(room: Room, now: number) {
  const teller = whoSits(room.round, LEADER)
  if (!teller?.offline || now - teller.seen < TELLER_GONE || !isParty(room) || isWaiting(room.round)) return
  if (!peopleIn(room)) return
  standUp(room, teller)
  changed(room)
}

/** Whoever is out of the game keeps nobody waiting. */
const isMissed = ({ kind, round }: Room, { seat, seen }: Person, now: number) =>
  isPlaying(round) && seat !== WATCHING && now - Math.max(seen, round.state.began ?? now) > GONE && !games[kind].isOut?.(round.state, seat)

/** Looks who is still there. After a restart that is nobody at first, so each room is written and told of once, not for each of them. */
export function rollCall(now = Date.now()) {
  for (const room of rooms.values()) {
    const silent = room.round.people.filter((person) => !person.robot && isSilent(person, now))
    let isNew = false
    for (const person of silent) {
      const isGone = now - person.seen > GONE
      if (isGone && mayGo(room, person)) remove(room, person.uId, code.offlineTooLong)
      // Without its storyteller a story can't go on, and would hold everybody else.
      else if (isGone && person.seat === LEADER) {
        if (!isParty(room)) blameTeller(person.uId, room)
        breakOff(room, '说书人离开太久，上一局提前结束')
      } else if (!person.offline) {
        person.offline = isNew = true
      } else if (!person.wasMissed && isMissed(room, person, now)) {
        person.wasMissed = isNew = true
      }
    }
    if (isNew) changed(room)
    // Nothing else may change meanwhile, and a restart forgets no silence.
    else if (silent.some((person) => now - person.seen <= GONE)) save(room)
    replaceHost(room, now)
    replaceTeller(room, now)
  }
}
