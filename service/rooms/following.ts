import type { AccountId } from '../../protocol/records'
import { type Account, accountOf } from '../accounts/account'
import { hears, say } from '../socket'
import { attempt } from '../trouble'
import { feedText, hasNews } from './feed'
import { onRoomChange, personIn, type Room } from './room'
import { changesText } from './texts'
import { see, type Seen } from './view'

/**
 * News of a room comes by itself: whoever has read its status is told over their connection what changed since, once.
 * A phone that missed something has an older version than the next news begin with, and reads the status again.
 */

interface Follower {
  gId: number
  /** What the phone shows. */
  seen: Seen
  /** The newest gift or comment that it was told of. */
  lastMId: number
}
const followers = new WeakMap<Room, Map<AccountId, Follower>>()

/** Somebody has read the whole status. */
export function follow(room: Room, { uId }: Account, gId: number, seen: Seen) {
  const all = followers.get(room) ?? new Map<AccountId, Follower>()
  followers.set(room, all.set(uId, { gId, seen, lastMId: room.lastMId }))
}

/** The phone has what it was told last, and hears of what has come since. */
export function isFollowing(room: Room, { uId }: Account, gId: number, version: number) {
  const follower = followers.get(room)?.get(uId)
  if (follower?.gId !== gId || follower.seen.version !== version || !hears(uId)) return false
  tellNews(room, uId, follower)
  return true
}

function tellNews(room: Room, uId: AccountId, follower: Follower) {
  const { gId, seen: before, lastMId } = follower
  const account = accountOf(uId)
  const person = personIn(room.round, uId)
  if (!account || !person || person.offline) {
    followers.get(room)!.delete(uId)
    // Whoever was put out asks why. Who is away reads all of it when they come back.
    if (!person) say(uId, 'room', `{"gId":${gId}}`)
    return
  }
  // Between two connections: told as soon as they ask again.
  if (!hears(uId)) return
  const now = see(room, gId, account)
  const changes = changesText(before, now)
  const feed = hasNews(room, lastMId) && feedText(room, account, lastMId)
  if (!changes.length && !feed) return
  follower.seen = now
  follower.lastMId = room.lastMId
  const news = [
    `"gId":${gId},"from":${before.version},"version":${now.version},"changes":[${changes}]`,
    ...(feed ? [`"feed":${feed}`] : []),
  ]
  say(uId, 'room', `{${news}}`)
}

/** Much can happen in one moment, such as twelve votes: it is told together. */
const PAUSE = 100
const due = new Map<Room, { again: boolean }>()

function flush(room: Room) {
  const waiting = due.get(room)!
  waiting.again = false
  for (const [uId, follower] of followers.get(room) ?? []) attempt(`News of room ${room.zId}`, () => tellNews(room, uId, follower))
  setTimeout(() => (waiting.again ? flush(room) : due.delete(room)), PAUSE).unref()
}

onRoomChange((room) => {
  if (!followers.get(room)?.size) return
  const waiting = due.get(room)
  if (waiting) waiting.again = true
  else {
    due.set(room, { again: false })
    // Whoever caused the change is answered first.
    setImmediate(flush, room)
  }
})
