import { LEADER, roomKinds, WATCHING } from '../../protocol/rooms'
import type { RoomSetup, RoomStatus } from '../../protocol/status'
import type { Account } from '../accounts/account'
import { flag } from '../api'
import { games } from '../games'
import type { View } from '../games/game'
import { mayRead } from '../games/record'
import { backgrounds } from './backgrounds'
import { offerTo } from './elsewhere'
import { EMPTY, type Entry, entryOf } from './entries'
import { moment } from './loop'
import { leadsOn, type Person, personIn, type Room, type Round, roundOf } from './room'
import { heat, isParty, isPlaying, isSeated, isWaiting, lockedSeats, players, seated, watching } from './seats'
import { voiceOf } from './voice'

/** What a room looks like to one viewer, in written parts: `texts.ts` puts them together to its status, and compares them with the last ones for what has changed. */
export interface Seen {
  /** Of the room, for the service alone. */
  version: number
  round: Round
  seat: number
  /** By key: what everybody is told, what the game tells beside it, and what is the viewer's own. */
  parts: [common: Texts, more: Texts, own: Texts]
  /** The keys of `game`. */
  game: Texts
  sitting: number
  /** The viewer, whoever leads, and from `TABLE` on the seats of the table. */
  entries: (Entry | undefined)[]
}
export type Texts = Readonly<Record<string, string>>

/** The viewer comes first among the entries, then whoever leads, then the table. */
const LEADS = 1
export const TABLE = 2

function write(parts: object): Texts {
  const texts: Record<string, string> = {}
  for (const [key, part] of Object.entries(parts)) if (part !== undefined) texts[key] = JSON.stringify(part)
  return texts
}

/** What several viewers are told alike is written once for each version of the room. */
const written = new WeakMap<Round, { version: number; texts: Map<object, Texts> }>()

function writeOnce({ version }: Room, round: Round, about: object, parts: () => object): Texts {
  let known = written.get(round)
  if (known?.version !== version) written.set(round, (known = { version, texts: new Map() }))
  let texts = known.texts.get(about)
  if (!texts) known.texts.set(about, (texts = write(parts())))
  return texts
}

function viewOf(room: Room, round: Round, { seat, seesRoles }: Person): View {
  const game = games[room.kind]
  if (!isPlaying(round)) return game.idle
  const now = moment(room)
  const view = game.view(round.phase, seat, now)
  if (!seesRoles || seat === LEADER) return view
  const own = seated(round).map((person) => [person.seat, game.view(round.phase, person.seat, now).seats?.[person.seat]])
  return { ...view, seats: Object.fromEntries(own) }
}

function setupOf(room: Room): RoomSetup {
  const { zType, gameType } = roomKinds[room.kind]
  const { roleData } = room.options
  return {
    zId: room.zId,
    gId: room.round.gId,
    zType,
    gameType,
    type: flag(room.private),
    num: isWaiting(room.round) ? room.size : players(room.round).length,
    lockSeats: lockedSeats(room).map(String),
    roleConfig: { max: room.size, ...(roleData && { roleData: JSON.parse(roleData) }) },
    backGroundIndex: room.background,
    hostBackGroundList: backgrounds(room),
    ...games[room.kind].setup?.(room.options),
  }
}

/** What everybody is told alike, whatever the game. */
const commonParts = (room: Room, round: Round): Partial<RoomStatus> & { roleConfig: object } => ({
  zroom: setupOf(room),
  spectatorNum: watching(round).length,
  roleConfig: { max: room.size },
  ...(isParty(room) && { hotPoint: heat(room) }),
})

/** Everybody who shows in the status, in the order that `Seen` tells. */
function entriesOf(room: Room, round: Round, self: Person, viewer: Account, shown: NonNullable<View['seats']>): Seen['entries'] {
  const own = entryOf(room, self, viewer, shown[self.seat])
  const entries = [own, undefined, ...Array<Entry | undefined>(roomKinds[room.kind].table).fill(EMPTY)]
  for (const person of seated(round))
    entries[person.seat === LEADER ? LEADS : TABLE + person.seat] =
      person === self ? own : entryOf(room, person, viewer, shown[person.seat])
  return entries
}

const nothing = {}

/** The game that a phone names, as the viewer sees it; it goes on behind the clock of the service. */
export function see(room: Room, gId: number, viewer: Account): Seen {
  const round = roundOf(room, gId)
  const present = personIn(room.round, viewer.uId)!
  const self = personIn(round, viewer.uId) ?? { ...present, seat: WATCHING }
  const { phase } = round
  const { game, seats = {}, more = nothing } = viewOf(room, round, self)
  const { floor = '', place, speaks } = voiceOf(room, present)
  const lastMId = round.record.findLast((line) => mayRead(self.seat, line))?.mId ?? 0

  return {
    version: room.version,
    round,
    seat: self.seat,
    parts: [
      writeOnce(room, round, room, () => commonParts(room, round)),
      writeOnce(room, round, more, () => more),
      write({
        lastMId,
        bolSpectator: flag(!isSeated(self)),
        floor,
        place,
        maySpeak: flag(speaks),
        nextGId: leadsOn(room, gId),
        parcelInfo: offerTo(present),
      }),
    ],
    game: writeOnce(room, round, game, () => ({
      status: phase.status,
      round: phase.round,
      statusStartTime: phase.since / 1000,
      overTime: phase.until / 1000,
      ...game,
    })),
    sitting: seated(round).length,
    entries: entriesOf(room, round, self, viewer, seats),
  }
}
