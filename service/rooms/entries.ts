import type { AccountId, SeatGame, UserRecord } from '../../protocol/records'
import { type Account, accountOf } from '../accounts/account'
import { followedBy, followersOf } from '../accounts/follows'
import { userRecord } from '../accounts/profile'
import { flag } from '../api'
import type { Person, Room } from './room'
import { isReady } from './seats'

/**
 * People in a room as their viewers see them, written out as JSON.
 * Twelve phones show twelve people each, so every part is written once and put together.
 */

/** Who somebody is, which seldom changes, and what the room and its game show of them. */
export interface Entry {
  who: string
  marks: string
}
export const EMPTY: Entry = { who: '"isEmpty":1', marks: '' }
export const entryText = ({ who, marks }: Entry) => (marks ? `{${who},"userGame":${marks}}` : `{${who}}`)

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

const whoText = (room: Room, account: Account, viewer: Account) =>
  `"isEmpty":0,"isSelf":${flag(account === viewer)},"isHost":${flag(room.host === account.uId)},${recordText(userRecord(account, viewer))}`

const marksText = (room: Room, person: Person, shown: Partial<SeatGame>) => {
  const marks: SeatGame = {
    seqId: person.seat,
    isReady: flag(isReady(room, person)),
    isOffline: flag(person.offline),
    canSpeak: flag(!person.muted),
    isDie: 0,
    selfRole: 0,
    showRole: 0,
    ...shown,
  }
  return JSON.stringify(marks)
}

const areStrangers = (uId: AccountId, viewer: AccountId) => uId !== viewer && !followedBy(uId).has(viewer) && !followersOf(uId).has(viewer)

/** Strangers see somebody alike, unless the game lets one of them know more. */
const alike = new WeakMap<Person, { version: number; who: string; entries: Map<object, Entry> }>()
const nothingSpecial = {}

export function entryOf(room: Room, person: Person, viewer: Account, shown: Partial<SeatGame> = nothingSpecial): Entry {
  const account = accountOf(person.uId)
  if (!account) return EMPTY
  if (!areStrangers(person.uId, viewer.uId)) return { who: whoText(room, account, viewer), marks: marksText(room, person, shown) }
  let known = alike.get(person)
  if (known?.version !== room.version) {
    const who = whoText(room, account, viewer)
    // The same text stays the same object, and is compared at once.
    known = { version: room.version, who: who === known?.who ? known.who : who, entries: new Map() }
    alike.set(person, known)
  }
  const entry = known.entries.get(shown) ?? { who: known.who, marks: marksText(room, person, shown) }
  known.entries.set(shown, entry)
  return entry
}
