import { LEADER, roomKinds, WATCHING } from '../../protocol/rooms'
import type { RoomSetup, RoomStatus } from '../../protocol/status'
import type { Account } from '../accounts/account'
import { flag } from '../api'
import { games } from '../games'
import type { View } from '../games/game'
import { mayRead } from '../games/record'
import { backgrounds } from './backgrounds'
import { offerTo } from './elsewhere'
import { EMPTY, type Entry, entryFor, entryOf, type Figure, figureOf, viewerOf } from './entries'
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
  entries: readonly (Entry | undefined)[]
  /** What the entries were made from. */
  figures: readonly Figure[]
  seats: NonNullable<View['seats']>
}
export type Texts = Readonly<Record<string, string>>

/** The viewer comes first among the entries, then whoever leads, then the table. */
const [VIEWER, LEADS] = [0, 1]
export const TABLE = 2

const textOf = (part: unknown) => (Number.isFinite(part) ? String(part) : JSON.stringify(part))

function write(parts: object): Texts {
  const texts: Record<string, string> = {}
  for (const key in parts) {
    const part = parts[key as keyof typeof parts] as unknown
    if (part !== undefined) texts[key] = textOf(part)
  }
  return texts
}

/** What several viewers see alike is looked up and written once for each version of the room. */
interface Shared {
  version: number
  texts: Map<object, Texts>
  around: Around
}
/** What stays while only the game goes on. */
interface Around {
  version: number
  common: Texts
  /** How many sit there, and who they are. */
  sitting: number
  figures: readonly Figure[]
}
const shared = new WeakMap<Round, Shared>()

function aroundOf(room: Room, round: Round, known?: Around): Around {
  if (known?.version === room.around) return known
  const people = seated(round)
  const figures = people.flatMap((person) => figureOf(room, person) ?? [])
  const isSame = known?.figures.length === figures.length && figures.every((figure, at) => figure === known.figures[at])
  return {
    version: room.around,
    common: write(commonParts(room, round)),
    sitting: people.length,
    figures: isSame ? known.figures : figures,
  }
}

function sharedOf(room: Room, round: Round): Shared {
  const known = shared.get(round)
  if (known?.version === room.version) return known
  const fresh = { version: room.version, texts: new Map(), around: aroundOf(room, round, known?.around) }
  shared.set(round, fresh)
  return fresh
}

function writeOnce({ texts }: Shared, about: object, parts: () => object): Texts {
  let known = texts.get(about)
  if (!known) texts.set(about, (known = write(parts())))
  return known
}

function viewOf(room: Room, round: Round, { seat, seesRoles }: Person): View {
  const game = games[room.kind]
  if (!isPlaying(round)) return game.idle
  const now = { now: Date.now() }
  const view = game.view(round.state, seat, now)
  if (!seesRoles || seat === LEADER) return view
  const own = seated(round).map((person) => [person.seat, game.view(round.state, person.seat, now).seats?.[person.seat]])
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
function entriesOf(
  room: Room,
  figures: readonly Figure[],
  self: Person,
  account: Account,
  shown: NonNullable<View['seats']>,
): Seen['entries'] {
  const entries = [undefined, undefined, ...Array<Entry | undefined>(roomKinds[room.kind].table).fill(EMPTY)]
  const viewer = viewerOf(account)
  for (const figure of figures) {
    const { seat } = figure.person
    const entry = entryFor(room, figure, viewer, shown[seat])
    entries[seat === LEADER ? LEADS : TABLE + seat] = entry
    if (figure.person === self) entries[VIEWER] = entry
  }
  entries[VIEWER] ??= entryOf(room, self, account)
  return entries
}

const nothing = {}

/** The game that a phone names, as the viewer sees it; it goes on behind the clock of the service. `before` is what they saw last. */
export function see(room: Room, gId: number, viewer: Account, before?: Seen): Seen {
  const round = roundOf(room, gId)
  const present = personIn(room.round, viewer.uId)!
  const self = round === room.round ? present : (personIn(round, viewer.uId) ?? { ...present, seat: WATCHING })
  const { state, record } = round
  const { game, seats = nothing, more = nothing } = viewOf(room, round, self)
  const { floor = '', place, speaks } = voiceOf(room, present)
  const all = sharedOf(room, round)
  const { common, sitting, figures } = all.around
  // Most changes are about something else than people, or the table where they sit.
  const isTable = before?.entries.length === TABLE + roomKinds[room.kind].table
  const isSame = isTable && before.figures === figures && before.seats === seats && isSeated(self)

  return {
    version: room.version,
    round,
    seat: self.seat,
    parts: [
      common,
      writeOnce(all, more, () => more),
      write({
        lastMId: record.findLast((line) => mayRead(self.seat, line))?.mId ?? 0,
        bolSpectator: flag(!isSeated(self)),
        floor,
        place,
        maySpeak: flag(speaks),
        nextGId: leadsOn(room, gId),
        parcelInfo: offerTo(present),
      }),
    ],
    game: writeOnce(all, game, () => ({
      status: state.status,
      round: state.round,
      statusStartTime: state.since / 1000,
      overTime: state.until / 1000,
      ...game,
    })),
    sitting,
    entries: isSame ? before.entries : entriesOf(room, figures, self, viewer, seats),
    figures,
    seats,
  }
}
