import { LEADER, roomKinds } from '../../protocol/rooms'
import type { RoomSetup, RoomStatus } from '../../protocol/status'
import type { Account } from '../accounts/account'
import { flag } from '../api'
import { games } from '../games'
import type { View } from '../games/game'
import { idleView } from '../games/idle'
import { type Line, mayRead } from '../games/talk'
import { backgrounds } from './backgrounds'
import { EMPTY, type Entry, entryOf, entryText } from './entries'
import { moment } from './loop'
import { leadsOn, type Person, personIn, type Room, type Round, roundOf } from './room'
import { isPlaying, isSeated, isWaiting, lockedSeats, players, seated, watching } from './seats'
import { voiceOf } from './voice'

/** What a room looks like to one viewer, in written parts: put together they are its status, compared with the last ones its news. */
export interface Seen {
  version: number
  round: Round
  seat: number
  /** By key, and the keys of `game` by theirs. */
  parts: Texts
  game: Texts
  /** How many sit, by its key. */
  list: Texts
  /** The people, by their place in the status. */
  entries: Record<string, Entry>
}
type Texts = Record<string, string>

function write(parts: object): Texts {
  const texts: Texts = {}
  for (const [key, part] of Object.entries(parts)) if (part !== undefined) texts[key] = JSON.stringify(part)
  return texts
}

function viewOf(room: Room, round: Round, { seat, seesRoles }: Person): View {
  const game = isPlaying(round) ? games[room.kind] : undefined
  if (!game) return idleView(room.kind)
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
    ...games[room.kind]?.setup?.(room.options),
  }
}

/** What everybody is told alike, written once for each version. */
const common = new WeakMap<Round, { version: number; texts: Texts }>()

function commonParts(room: Room, round: Round): Texts {
  const kept = common.get(round)
  if (kept?.version === room.version) return kept.texts
  const told: Partial<RoomStatus> = { zroom: setupOf(room), spectatorNum: watching(round).length }
  const texts = { ...write(told), roleConfig: JSON.stringify({ max: room.size }) }
  common.set(round, { version: room.version, texts })
  return texts
}

/** The game that a phone names, as the viewer sees it; it goes on behind the clock of the service. */
export function see(room: Room, gId: number, viewer: Account): Seen {
  const round = roundOf(room, gId)
  const present = personIn(room.round, viewer.uId)!
  const self = personIn(round, viewer.uId) ?? present
  const { phase } = round
  const { game, seats = {}, more } = viewOf(room, round, self)
  const { floor = '', place, speaks } = voiceOf(room, present)

  const entries: Seen['entries'] = { user: entryOf(room, self, viewer, seats[self.seat]) }
  for (let seat = 0; seat < roomKinds[room.kind].table; seat++) entries[`userList.user.${seat}`] = EMPTY
  const sitting = seated(round)
  for (const person of sitting) {
    const entry = person === self ? entries.user! : entryOf(room, person, viewer, seats[person.seat])
    entries[person.seat === LEADER ? 'storyPlayer' : `userList.user.${person.seat}`] = entry
  }
  const state = { status: phase.status, round: phase.round, statusStartTime: Math.floor(phase.since / 1000), overTime: Math.ceil(phase.until / 1000), ...game }
  const lastMId = round.record.findLast((line) => mayRead(self.seat, line))?.mId ?? 0
  const own = { ...more, lastMId, bolSpectator: flag(!isSeated(self)), floor, place, maySpeak: flag(speaks), nextGId: leadsOn(room, gId) }
  return { version: room.version, round, seat: self.seat, parts: { ...commonParts(room, round), ...write(own) }, game: write(state), list: write({ userNum: sitting.length }), entries }
}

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
function linesText(lines: Line[], seat: number) {
  const told = lines.filter((line) => mayRead(seat, line)).map(lineText).toReversed()
  return `{"msgNum":${told.length},"msg":[${told}]}`
}

/** A phone that was up to date a moment ago needs only the newest lines. */
const RECENT = 10
const isRecent = ({ record }: Round, known: number) => known >= (record.at(-1 - RECENT)?.since ?? 0)

const pairs = (texts: Texts) => Object.entries(texts).map(([key, text]) => `"${key}":${text}`)

/** The whole status, from within its `game` on. `known` is the version that the phone has. */
export function statusText({ version, round, seat, parts, game, list, entries }: Seen, known = 0) {
  const { user, storyPlayer, ...table } = entries
  const told = [
    `${pairs(game)}},"version":${version},"user":${entryText(user!)}`,
    `"userList":{${pairs(list)},"user":[${Object.values(table).map(entryText)}]}`,
    ...(storyPlayer ? [`"storyPlayer":${entryText(storyPlayer)}`] : []),
    `"msgList":${linesText(round.record.slice(isRecent(round, known) ? -RECENT : 0), seat)}`,
    ...pairs(parts),
  ]
  return `${told}}`
}

/** What is different now, as `[path, value]`; what is gone has no value. Of the record only the new lines. */
export function changesText(before: Seen, now: Seen): string[] {
  const changes: string[] = []
  const compare = (was: Texts, is: Texts, path: string) => {
    for (const key in is) if (is[key] !== was[key]) changes.push(`["${path}${key}",${is[key]}]`)
    for (const key in was) if (!(key in is)) changes.push(`["${path}${key}"]`)
  }
  compare(before.parts, now.parts, '')
  compare(before.game, now.game, 'game.')
  compare(before.list, now.list, 'userList.')
  for (const path in now.entries) {
    const [was, is] = [before.entries[path], now.entries[path]!]
    if (was === is) continue
    if (was?.who !== is.who || was.record !== is.record) changes.push(`["${path}",${entryText(is)}]`)
    else if (was.marks !== is.marks) changes.push(`["${path}.userGame",${is.marks}]`)
  }
  for (const path in before.entries) if (!(path in now.entries)) changes.push(`["${path}"]`)
  const lines = now.round.record.filter(({ since }) => since > before.version)
  if (lines.some((line) => mayRead(now.seat, line))) changes.push(`["msgList",${linesText(lines, now.seat)}]`)
  return changes
}
