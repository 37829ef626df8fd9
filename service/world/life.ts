import { randomInt } from 'node:crypto'
import { roomKinds, type RoomTypeCode } from '../../protocol/rooms'
import { accountOf } from '../accounts/account'
import { pick } from '../chance'
import { together } from '../database'
import { games } from '../games'
import { join, leave } from '../rooms/coming'
import { say } from '../rooms/record'
import { openRoom, type Room, rooms } from '../rooms/room'
import { isWaiting, players, seated } from '../rooms/seats'
import { settings } from '../settings'
import { every } from '../trouble'
import { liveInFamilies, openFamilies } from './families'
import { idleRobot } from './people'
import { smallTalk } from './smallTalk'
import { openWorkshop } from './workshop'

/** The first start finds a world with people in it; later ones find it as it was, and people in the rooms of games that are new. */
export function settle() {
  const known = new Set([...rooms.values()].filter(({ lively }) => lively).map(({ kind }) => kind))
  for (const kind of Object.keys(games) as RoomTypeCode[]) {
    const { lively, players } = roomKinds[kind]
    for (const [variant, company] of known.has(kind) ? [] : lively) {
      const room = openRoom({ kind, size: players.variants[variant], lively: company })
      if (!room) return
      for (let seat = 0; seat < company; seat++) join(room, idleRobot(seated(room.round)))
    }
  }
}

/** One small thing happens in one of the rooms: somebody comes, goes or says something. */
function happen(room: Room) {
  const robots = seated(room.round).filter(({ robot }) => robot)
  // Nobody walks out on a person, or into a running game.
  const mayMove = isWaiting(room.round) && robots.length === seated(room.round).length
  const guests = robots.filter(({ uId }) => uId !== room.host)
  const surplus = players(room.round).length - room.lively
  if (mayMove && surplus > 0 && guests.length) return leave(room, pick(guests).uId)
  if (mayMove && surplus < 0) return void join(room, idleRobot(seated(room.round)))
  if (mayMove && guests.length > 1 && randomInt(3) === 0) return leave(room, pick(guests).uId)
  if (!robots.length || !isWaiting(room.round)) return
  const said = new Set(room.round.record.map(({ content }) => content))
  const fresh = smallTalk.filter((line) => !said.has(line))
  if (fresh.length) say(room, accountOf(pick(robots).uId)!, pick(fresh))
}

export function live() {
  const lively = [...rooms.values()].filter((room) => room.lively)
  if (lively.length) happen(pick(lively))
}

if (settings.robots) {
  together(settle)
  openWorkshop()
  every(4000, 'The life of the rooms', live)
  openFamilies()
  every(5000, 'The life of the families', liveInFamilies)
}
