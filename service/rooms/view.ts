import type { AccountId, SeatGame, UserRecord } from '../../protocol/records'
import { LEADER, roomKinds } from '../../protocol/rooms'
import type { RoomSetup, RoomStatus } from '../../protocol/status'
import { type Account, accountOf } from '../accounts/account'
import { followedBy, followersOf } from '../accounts/follows'
import { userRecord } from '../accounts/profile'
import { flag } from '../api'
import { games } from '../games'
import type { View } from '../games/game'
import { idleView } from '../games/idle'
import { type Line, mayRead } from '../games/talk'
import { backgrounds } from './backgrounds'
import { moment } from './loop'
import { type Person, personIn, type Room, type Round } from './room'
import { isPlaying, isReady, isSeated, isWaiting, lockedSeats, players, seated, watching } from './seats'
import { voiceOf } from './voice'

/**
 * What the room looks like to one viewer, written out as JSON.
 * Twelve people ask for twelve records every other second, so every part is written once and put together.
 */

const texts = new WeakMap<object, string>()
/** The text of a part that never changes: a changed player has new parts. */
function once(part: object) {
  const known = texts.get(part)
  if (known) return known
  const text = JSON.stringify(part)
  texts.set(part, text)
  return text
}

const recordText = ({ userBase, userAsset, userOutcome, userMedal, userFollow }: UserRecord) =>
  `"userBase":${once(userBase)},"userAsset":${once(userAsset)},"userOutcome":${once(userOutcome)},"userMedal":${once(userMedal)},"userFollow":${JSON.stringify(userFollow)}`

function viewOf(room: Room, round: Round, { seat, seesRoles }: Person): View {
  const game = isPlaying(round) ? games[room.kind] : undefined
  if (!game) return idleView(room.kind)
  const now = moment(room)
  const view = game.view(round.phase, seat, now)
  if (!seesRoles || seat === LEADER) return view
  const own = seated(round).map((person) => [person.seat, game.view(round.phase, person.seat, now).seats?.[person.seat]])
  return { ...view, seats: Object.fromEntries(own) }
}

const EMPTY = '{"isEmpty":1}'

const marksOf = (room: Room, person: Person, shown?: Partial<SeatGame>): SeatGame => ({
  seqId: person.seat,
  isReady: flag(isReady(room, person)),
  isOffline: flag(person.offline),
  canSpeak: flag(!person.muted),
  isDie: 0,
  selfRole: 0,
  showRole: 0,
  ...shown,
})

/** Somebody in the room, as the viewer sees them. */
export function entryText(room: Room, person: Person, viewer: Account, marks = JSON.stringify(marksOf(room, person))) {
  const account = accountOf(person.uId)
  if (!account) return EMPTY
  const own = `"isEmpty":0,"isSelf":${flag(account === viewer)},"isHost":${flag(room.host === person.uId)}`
  return `{${own},"userGame":${marks},${recordText(userRecord(account, viewer))}}`
}

const areStrangers = (uId: AccountId, viewer: AccountId) => uId !== viewer && !followedBy(uId).has(viewer) && !followersOf(uId).has(viewer)

/** Strangers see somebody alike, unless the game lets one of them know more. */
const alike = new WeakMap<Person, { version: number; texts: Map<object, string> }>()
const nothingSpecial = {}

function seenBy(room: Room, person: Person, viewer: Account, shown: Partial<SeatGame> = nothingSpecial) {
  const write = () => entryText(room, person, viewer, JSON.stringify(marksOf(room, person, shown)))
  if (!areStrangers(person.uId, viewer.uId)) return write()
  let known = alike.get(person)
  if (known?.version !== room.version) alike.set(person, (known = { version: room.version, texts: new Map() }))
  const text = known.texts.get(shown) ?? write()
  known.texts.set(shown, text)
  return text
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
    ...games[room.kind]?.setup?.(room.options),
  }
}

/** A phone that was up to date a moment ago needs only the newest lines. */
const RECENT = 10
const isRecent = ({ record }: Pick<Round, 'record'>, known: number) => known >= (record.at(-1 - RECENT)?.since ?? 0)
const lineTexts = new WeakMap<Line, string>()
function lineText(line: Line) {
  const known = lineTexts.get(line)
  if (known) return known
  const { since: _since, to: _to, ...told } = line
  const text = JSON.stringify(told)
  lineTexts.set(line, text)
  return text
}

/** Newest first. */
function linesText({ record }: Round, seat: number, known: number) {
  const lines = record.slice(isRecent({ record }, known) ? -RECENT : 0).filter((line) => mayRead(seat, line))
  return `{"msgNum":${lines.length},"msg":[${lines.map(lineText).toReversed()}]}`
}

/** What everybody is told alike, written once for each version. */
const common = new WeakMap<Round, { version: number; text: string }>()

function commonText(room: Room, round: Round) {
  const kept = common.get(round)
  if (kept?.version === room.version) return kept.text
  const told: Partial<RoomStatus> = {
    version: room.version,
    zroom: setupOf(room),
    spectatorNum: watching(round).length,
    lastMId: room.lastMId,
    nextGId: round === room.last ? room.round.gId : 0,
  }
  const text = JSON.stringify(told).slice(1)
  common.set(round, { version: room.version, text })
  return text
}

/** The status of a game of the room, as it goes on behind the clock. `known` is the version that the phone has. */
export function statusText(room: Room, round: Round, self: Person, viewer: Account, known = 0) {
  const { phase } = round
  const { game, seats = {}, more } = viewOf(room, round, self)
  const me = seenBy(room, self, viewer, seats[self.seat])
  const entry = (person: Person) => (person === self ? me : seenBy(room, person, viewer, seats[person.seat]))

  const table = Array.from({ length: roomKinds[room.kind].table }, () => EMPTY)
  let leader = ''
  for (const person of seated(round)) {
    if (person.seat === LEADER) leader = `"storyPlayer":${entry(person)},`
    else table[person.seat] = entry(person)
  }
  const state = { status: phase.status, round: phase.round, statusStartTime: Math.floor(phase.since / 1000), overTime: Math.ceil(phase.until / 1000), ...game }
  const { floor = '', place, speaks } = voiceOf(room, personIn(room.round, viewer.uId) ?? self)
  const own = { ...more, roleConfig: { max: room.size }, bolSpectator: flag(!isSeated(self)), floor, place, maySpeak: flag(speaks) }
  return [
    JSON.stringify(state).slice(1),
    `,"user":${me},"userList":{"userNum":${seated(round).length},"user":[${table}]},`,
    leader,
    JSON.stringify(own).slice(1, -1),
    `,"msgList":${linesText(round, self.seat, known)},`,
    commonText(room, round),
  ].join('')
}
