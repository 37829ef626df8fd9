import type { AccountId, SeatGame, UserRecord } from '../../protocol/records'
import { type Account, accountOf, onAccountChange } from '../accounts/account'
import { followedBy, followersOf } from '../accounts/follows'
import { medalsOf } from '../accounts/medals'
import { userRecord } from '../accounts/profile'
import { flag } from '../api'
import type { Person, Room } from './room'
import { isReady } from './seats'

/**
 * People in a room as their viewers see them, written out as JSON.
 * Twelve phones show twelve people each, so every part is written once and put together.
 */

/** Whose seat it is, their record, which seldom changes, and what the room and its game show of them. */
export interface Entry {
  who: string
  record: string
  marks: string
}
export const EMPTY: Entry = { who: '"isEmpty":1', record: '', marks: '' }
export const entryText = ({ who, record, marks }: Entry) => (marks ? `{${who},${record},"userGame":${marks}}` : `{${who}}`)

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

const areStrangers = (uId: AccountId, viewer: AccountId) => uId !== viewer && !followedBy(uId).has(viewer) && !followersOf(uId).has(viewer)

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

function recordFor(account: Account, viewer: Account): string {
  const { uId } = account
  if (account !== viewer && !areStrangers(uId, viewer.uId)) return recordText(userRecord(account, viewer))
  const [medals, follows, fans] = [medalsOf(uId), followedBy(uId).size, followersOf(uId).size]
  let known = written.get(account)
  if (known?.medals !== medals || known.follows !== follows || known.fans !== fans) written.set(account, (known = { medals, follows, fans }))
  return (known[account === viewer ? 'own' : 'theirs'] ??= recordText(userRecord(account, viewer)))
}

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

/** What the game shows of somebody is written once for all to whom it shows the same. */
const shownAs = new WeakMap<Person, { version: number; marks: Map<object, string> }>()
const nothingSpecial = {}

export function entryOf(room: Room, person: Person, viewer: Account, shown: Partial<SeatGame> = nothingSpecial): Entry {
  const account = accountOf(person.uId)
  if (!account) return EMPTY
  let known = shownAs.get(person)
  if (known?.version !== room.version) shownAs.set(person, (known = { version: room.version, marks: new Map() }))
  const marks = known.marks.get(shown) ?? marksText(room, person, shown)
  known.marks.set(shown, marks)
  const who = `"isEmpty":0,"isSelf":${flag(account === viewer)},"isHost":${flag(room.host === person.uId)}`
  return { who, record: recordFor(account, viewer), marks }
}
