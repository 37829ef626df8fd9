import { randomInt } from 'node:crypto'
import { roomKinds, type RoomTypeCode } from '../../protocol/rooms'
import { accountOf } from '../accounts/account'
import { pick } from '../chance'
import { games } from '../games'
import { join, leave } from '../rooms/coming'
import { openRoom, type Room, rooms } from '../rooms/room'
import { isWaiting, players, seated } from '../rooms/seats'
import { say } from '../rooms/talk'
import { settings } from '../settings'
import { every } from '../trouble'
import { idleRobot } from './people'
import { smallTalk } from './smallTalk'
import { openWorkshop } from './workshop'

/** The rooms that robots keep open: which variant of which kind, and how many like to sit there. */
const places: [kind: RoomTypeCode, variant: 0 | 1, company: number][] = [
  ['2_1', 0, 6],
  ['2_1', 0, 3],
  // Enough for a story of their own, to watch
  ['2_1', 0, 9],
  ['2_2', 0, 6],
  ['2_2', 1, 3],
  ['0_1', 0, 4],
  ['0_1', 1, 5],
  ['0_3', 0, 3],
  ['1_1', 0, 3],
  ['3_1', 0, 3],
  ['3_1', 0, 2],
  ['2_4', 0, 4],
]

/** The first start finds a world with people in it; later ones find it as it was, and people in the rooms of games that are new. */
export function settle() {
  const known = new Set([...rooms.values()].filter(({ lively }) => lively).map(({ kind }) => kind))
  for (const [kind, variant, company] of places) {
    if (!games[kind] || known.has(kind)) continue
    const room = openRoom({ kind, size: roomKinds[kind].players.variants[variant], lively: company })
    if (!room) return
    for (let seat = 0; seat < company; seat++) join(room, idleRobot())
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
  if (mayMove && surplus < 0) return void join(room, idleRobot())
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
  settle()
  openWorkshop()
  every(4000, 'The life of the rooms', live)
}
