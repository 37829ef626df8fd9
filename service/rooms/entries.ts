import type { SeatGame, UserRecord } from '../../protocol/records'
import { type Account, accountOf, onAccountChange } from '../accounts/account'
import { followedBy, followersOf, onFollow } from '../accounts/follows'
import { medalsOf } from '../accounts/medals'
import { userRecord } from '../accounts/profile'
import { flag } from '../api'
import { remembered } from '../remembered'
import type { Person, Room } from './room'
import { isMuted, isReady } from './seats'

/**
 * People in a room as their viewers see them, written out as JSON.
 * Twelve phones show twelve people each, so every part is written once and put together.
 */

/** Somebody in a room, in parts: whose seat it is, their record, which seldom changes, and what the room and its game show of them. */
export interface Entry {
  who: string
  record: string
  marks: string
}
export const EMPTY: Entry = { who: '"isEmpty":1', record: '', marks: '' }
export const entryText = ({ who, record, marks }: Entry) => (marks ? `{${who},${record},"userGame":${marks}}` : `{${who}}`)

/** A changed player has new parts. */
const textOf = remembered((part: object) => JSON.stringify(part))

const recordText = ({ userBase, userAsset, userOutcome, userMedal, userFollow }: UserRecord) =>
  `"userBase":${textOf(userBase)},"userAsset":${textOf(userAsset)},"userOutcome":${textOf(userOutcome)},"userMedal":${textOf(userMedal)},"userFollow":${JSON.stringify(userFollow)}`

interface Written {
  medals: object
  follows: number
  fans: number
  /** For strangers, for fans of the player, for those whom the player follows, for both at once, and for the player. */
  texts: string[]
}
const [STRANGER, FAN, FOLLOWED, OWN] = [0, 1, 2, 4]
/** The records of players, until something about them changes. */
const written = new WeakMap<Account, Written>()
onAccountChange((account) => written.delete(account))
onFollow((uId) => written.delete(accountOf(uId)!))

function writtenFor(account: Account): Written['texts'] {
  const { uId } = account
  const [medals, follows, fans] = [medalsOf(uId), followedBy(uId).size, followersOf(uId).size]
  const known = written.get(account)
  if (known?.medals === medals && known.follows === follows && known.fans === fans) return known.texts
  const fresh: Written = { medals, follows, fans, texts: [] }
  written.set(account, fresh)
  return fresh.texts
}

const marksOf = (room: Room, person: Person) => ({
  seqId: person.seat,
  isReady: flag(isReady(room, person)),
  isOffline: flag(person.offline),
  canSpeak: flag(!isMuted(person)),
  isDie: 0 as const,
  selfRole: 0,
  showRole: 0,
})

const whoText = (room: Room, { uId }: Person, isSelf: boolean) => `"isEmpty":0,"isSelf":${flag(isSelf)},"isHost":${flag(room.host === uId)}`

/** Somebody as the room shows them, whatever its game adds to it. */
export interface Figure {
  /** What changed around the game when it was last looked whether this is still so. */
  around: number
  person: Person
  account: Account
  who: string
  records: Written['texts']
  marks: ReturnType<typeof marksOf>
  /** What the game adds for strangers, and what is written with it, once for all who see the same. What still says the same stays the same object. */
  shown: object[]
  entries: Entry[]
}
const figures = new WeakMap<Person, Figure>()
/** Most games show somebody in two or three ways, and add something new with each move. */
const MOST = 12

const isAlike = (one: Figure['marks'], other: Figure['marks']) =>
  one.seqId === other.seqId && one.isReady === other.isReady && one.isOffline === other.isOffline && one.canSpeak === other.canSpeak

export function figureOf(room: Room, person: Person): Figure | undefined {
  const known = figures.get(person)
  const { around } = room
  if (known?.around === around) return known
  const account = accountOf(person.uId)
  if (!account) return undefined
  const [who, records, marks] = [whoText(room, person, false), writtenFor(account), marksOf(room, person)]
  if (known?.who === who && known.records === records && isAlike(known.marks, marks)) {
    known.around = around
    return known
  }
  const fresh = { around, person, account, who, records, marks, shown: [], entries: [] }
  figures.set(person, fresh)
  return fresh
}

const nothingSpecial = {}

function entryForStrangers({ who, account, records, marks, shown, entries }: Figure, special: Partial<SeatGame>): Entry {
  const at = shown.indexOf(special)
  if (at >= 0) return entries[at]!
  const text = JSON.stringify({ ...marks, ...special } satisfies SeatGame)
  const alike = entries.find((entry) => entry.marks === text)
  const entry = alike ?? { who, record: (records[STRANGER] ??= recordText(userRecord(account))), marks: text }
  if (shown.length > MOST) shown.length = entries.length = 0
  shown.push(special)
  entries.push(entry)
  return entry
}

/** Somebody who looks at a room, with the people whom they follow and who follow them. */
export const viewerOf = (account: Account) => ({ account, follows: followedBy(account.uId), fans: followersOf(account.uId) })
type Viewer = ReturnType<typeof viewerOf>

/** Somebody as this viewer sees them: players read more of themselves, and others whether they follow each other. */
export function entryFor(room: Room, figure: Figure, viewer: Viewer, special: Partial<SeatGame> = nothingSpecial): Entry {
  const entry = entryForStrangers(figure, special)
  const { person, account, records } = figure
  if (account === viewer.account)
    return { ...entry, who: whoText(room, person, true), record: (records[OWN] ??= recordText(userRecord(account, account))) }
  const bond = (viewer.follows.has(account.uId) ? FAN : STRANGER) + (viewer.fans.has(account.uId) ? FOLLOWED : STRANGER)
  return bond === STRANGER ? entry : { ...entry, record: (records[bond] ??= recordText(userRecord(account, viewer.account))) }
}

export function entryOf(room: Room, person: Person, viewer: Account): Entry {
  const figure = figureOf(room, person)
  return figure ? entryFor(room, figure, viewerOf(viewer)) : EMPTY
}
