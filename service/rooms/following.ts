import type { AccountId } from '../../protocol/records'
import { type Account, accountOf } from '../accounts/account'
import { inTurns } from '../inTurns'
import { hears, say } from '../socket'
import { attempt } from '../trouble'
import { feedText, hasNewer } from './feed'
import { seen } from './presence'
import { onRoomChange, personIn, type Room } from './room'
import { changesText, statusText } from './texts'
import { see, type Seen } from './view'

/**
 * Nobody needs to ask what has changed in a room: whoever has read its status is told over their connection, once.
 * A phone that missed something has an older version than the next changes begin with, and reads the status again.
 */

interface Follower {
  gId: number
  /** What the phone shows, and its version: it rises with what changes for this viewer, so that it tells nothing of others' secrets. */
  seen: Seen
  version: number
  /** The newest gift or comment that it was told of. */
  lastMId: number
}
const followers = new WeakMap<Room, Map<AccountId, Follower>>()

/** A moment, so that it also rises for whoever comes back, and after a restart. */
const versionAfter = (version = 0) => Math.max(version + 1, Date.now())

function followerFor(room: Room, account: Account, gId: number): Follower {
  const all = followers.get(room) ?? new Map<AccountId, Follower>()
  const known = all.get(account.uId)
  if (known?.gId === gId) return known
  const fresh = { gId, seen: see(room, gId, account), version: versionAfter(known?.version), lastMId: room.lastMId }
  followers.set(room, all.set(account.uId, fresh))
  return fresh
}

/** Looks what has changed for this viewer. Where nothing has, their version stays. */
function lookAgain(room: Room, account: Account, follower: Follower): string[] {
  const now = see(room, follower.gId, account, follower.seen)
  const changes = changesText(follower.seen, now)
  follower.seen = now
  if (changes.length) follower.version = versionAfter(follower.version)
  return changes
}

/** The status for whoever asks; nothing when they have the newest one already, or hear of it by themselves. */
export function read(room: Room, account: Account, gId: number, known: number): string | undefined {
  const follower = followerFor(room, account, gId)
  const isKnown = follower.version === known
  if (isKnown && hears(account.uId)) {
    tellChanges(room, account.uId, follower)
    return undefined
  }
  const since = isKnown ? follower.seen.version : 0
  lookAgain(room, account, follower)
  follower.lastMId = room.lastMId
  return follower.version === known ? undefined : statusText(follower.seen, follower.version, since)
}

function tellChanges(room: Room, uId: AccountId, follower: Follower) {
  const { gId, version, lastMId } = follower
  const account = accountOf(uId)
  const person = personIn(room.round, uId)
  if (!account || !person) {
    followers.get(room)!.delete(uId)
    // Whoever was put out asks why.
    say(uId, 'room', `{"gId":${gId}}`)
    return
  }
  // Who is away or between two connections is told as soon as they ask again.
  if (person.offline || !hears(uId)) return
  const changes = lookAgain(room, account, follower)
  const feed = hasNewer(room, lastMId) && feedText(room, account, lastMId)
  if (!changes.length && !feed) return
  follower.lastMId = room.lastMId
  const told = [`"gId":${gId},"from":${version},"version":${follower.version},"changes":[${changes}]`, ...(feed ? [`"feed":${feed}`] : [])]
  say(uId, 'room', `{${told}}`)
}

/** Tells somebody what their own doing has changed in the room. Answers the version that shows it, if they look at the room: they need not ask soon, then. */
export function showTo(account: Account, room: Room): number | undefined {
  const follower = followers.get(room)?.get(account.uId)
  if (!follower) return undefined
  const person = personIn(room.round, account.uId)
  if (person) seen(room, person)
  tellChanges(room, account.uId, follower)
  if (follower.seen.version !== room.version) lookAgain(room, account, follower)
  return follower.version
}

/** Tells everybody in a room what they don't know yet. */
function tellAll(room: Room) {
  for (const [uId, follower] of followers.get(room) ?? []) {
    // Whoever caused the change was told with their answer.
    if (follower.seen.version === room.version) continue
    attempt(`Changes of room ${room.zId}`, () => tellChanges(room, uId, follower))
  }
}

/** Much can happen in one moment, such as twelve votes: it is told together. */
const PAUSE = 100
const resting = new Set<Room>()

function tellAndRest(room: Room) {
  const { version } = room
  resting.add(room)
  setTimeout(() => {
    resting.delete(room)
    if (room.version !== version) tellSoon(room)
  }, PAUSE).unref()
  tellAll(room)
}

/** With too much to tell, more is told together. */
const tellSoon = inTurns(tellAndRest, 4)

onRoomChange((room) => {
  if (followers.get(room)?.size && !resting.has(room)) tellSoon(room)
})
