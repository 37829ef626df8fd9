import type { AccountId, SeatGame, UserRecord } from '../../protocol/records'
import { type Account, accountOf, onAccountChange } from '../accounts/account'
import { followedBy, followersOf } from '../accounts/follows'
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

const areStrangers = (uId: AccountId, viewer: AccountId) => !followedBy(uId).has(viewer) && !followersOf(uId).has(viewer)

interface Written {
  medals: object
  follows: number
  fans: number
  /** For strangers, and for the player. */
  theirs?: string
  own?: string
}
/** The records of players, until something about them changes. */
const written = new WeakMap<Account, Written>()
onAccountChange((account) => written.delete(account))

function writtenFor(account: Account): Written {
  const { uId } = account
  const [medals, follows, fans] = [medalsOf(uId), followedBy(uId).size, followersOf(uId).size]
  const known = written.get(account)
  if (known?.medals === medals && known.follows === follows && known.fans === fans) return known
  const fresh = { medals, follows, fans }
  written.set(account, fresh)
  return fresh
}
const recordForStrangers = (account: Account) => (writtenFor(account).theirs ??= recordText(userRecord(account)))
const ownRecord = (account: Account) => (writtenFor(account).own ??= recordText(userRecord(account, account)))

const marksText = (room: Room, person: Person, shown: Partial<SeatGame>) => {
  const marks: SeatGame = {
    seqId: person.seat,
    isReady: flag(isReady(room, person)),
    isOffline: flag(person.offline),
    canSpeak: flag(!isMuted(person)),
    isDie: 0,
    selfRole: 0,
    showRole: 0,
    ...shown,
  }
  return JSON.stringify(marks)
}

const whoText = (room: Room, { uId }: Person, isSelf: boolean) => `"isEmpty":0,"isSelf":${flag(isSelf)},"isHost":${flag(room.host === uId)}`

/** How strangers see somebody, written once for all to whom the game shows the same of them. */
const forStrangers = new WeakMap<Person, { version: number; entries: Map<object, Entry> }>()
const nothingSpecial = {}

export function entryOf(room: Room, person: Person, viewer: Account, shown: Partial<SeatGame> = nothingSpecial): Entry {
  const account = accountOf(person.uId)
  if (!account) return EMPTY
  let known = forStrangers.get(person)
  if (known?.version !== room.version) forStrangers.set(person, (known = { version: room.version, entries: new Map() }))
  let entry = known.entries.get(shown)
  if (!entry)
    known.entries.set(
      shown,
      (entry = { who: whoText(room, person, false), record: recordForStrangers(account), marks: marksText(room, person, shown) }),
    )
  if (account === viewer) return { ...entry, who: whoText(room, person, true), record: ownRecord(account) }
  return areStrangers(account.uId, viewer.uId) ? entry : { ...entry, record: recordText(userRecord(account, viewer)) }
}
