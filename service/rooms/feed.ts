import type { AccountId } from '../../protocol/records'
import { my_game } from '../../protocol/endpoints/my_game'
import { short } from '../../protocol/endpoints/short'
import type { FeedPoll } from '../../protocol/poll'
import type { Account } from '../accounts/account'
import { type Asker, good, PING, serve, type Wire, Written } from '../api'
import { onRollback } from '../database'
import { entryOf, entryText } from './entries'
import { changed, type FeedItem, newcomer, nextMId, personIn, presentIn, type Room } from './room'

/** Gifts and comments, which fly across the room on every phone in it. So many of them are kept. */
const FEED = 60

/** Shows a gift or a comment to everybody in the room. */
export function post(room: Room, item: Omit<FeedItem, 'mId'>) {
  const { feed } = room
  onRollback(() => (room.feed = feed))
  room.feed = [...feed.slice(1 - FEED), { ...item, mId: nextMId(room) }]
  changed(room)
}

export const hasNewer = ({ feed }: Room, after: number) => (feed.at(-1)?.mId ?? 0) > after

/** What came after the last one that the phone has. */
export function feedText(room: Room, viewer: Account, after: number): string {
  const items = room.feed.filter(({ mId }) => mId > after)
  const who = (uId: AccountId) => entryText(entryOf(room, personIn(room.round, uId) ?? newcomer(uId, false), viewer))
  const texts = items.map(({ from, to, more, said: _said, ...item }) => {
    const people = to ? `"user":${who(from)},"yuser":${who(to)}` : `"user":${who(from)}`
    return `{${people},${JSON.stringify({ ...item, ...more }).slice(1)}`
  })
  return `{"msgList":{"msgNum":${items.length},"msg":[${texts.toReversed()}]},"lastMId":${Math.floor(room.lastMId)}}`
}

function feed({ gameId, lastMId = '0' }: Wire<FeedPoll>, { account }: Asker) {
  const { room } = presentIn(gameId, account)
  const after = Number(lastMId)
  return after && !hasNewer(room, after) ? PING : new Written(`${good.im},"data":${feedText(room, account, after)}}`)
}
serve(my_game.gameMessage, feed)
serve(short.gameBM, feed)
