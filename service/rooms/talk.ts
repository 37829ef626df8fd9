import { game } from '../../protocol/endpoints/game'
import { my_game } from '../../protocol/endpoints/my_game'
import { short } from '../../protocol/endpoints/short'
import type { AccountId } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { lineOf, typing } from '../accounts/words'
import { type Asker, good, PING, Refusal, serve, Written } from '../api'
import { onRollback } from '../database'
import type { NewLine } from '../games/talk'
import { changed, type FeedItem, newcomer, personIn, presentIn, type Room } from './room'
import { isWaiting } from './seats'
import { entryText } from './view'

/** How much of what was said a room remembers: all of a game, and a little of the chat before it. */
const LINES = 200
const CHAT = 30
const FEED = 60

const next = (room: Room) => ++room.lastMId

/** Adds a line to the record of the game. Whoever calls it tells the room of the change. */
export function note(room: Room, line: NewLine) {
  const { round } = room
  const { record, phase } = round
  onRollback(() => (round.record = record))
  const kept = isWaiting(round) ? CHAT : LINES
  round.record = [...record.slice(1 - kept), { ...line, mId: next(room), mRound: phase.round, since: room.version + 1 }]
}

/** Shows a gift or a comment to everybody in the room. */
export function post(room: Room, item: Omit<FeedItem, 'mId'>) {
  const { feed } = room
  onRollback(() => (room.feed = feed))
  room.feed = [...feed.slice(1 - FEED), { ...item, mId: next(room) }]
  changed(room)
}

/** Says something to the whole room. */
export function say(room: Room, account: Account, text: string) {
  const person = personIn(room.round, account.uId)
  if (!person) throw new Refusal('你不在这个房间')
  if (person.muted) throw new Refusal('您已经被禁用发言')
  const content = lineOf(text)
  note(room, { mType: 11, content, publicSeqId: person.seat, publicPortrait: account.portrait, publicName: account.nickName })
  changed(room)
}

serve(game.sendProcess, ({ gId, content = '' }, { account }) => {
  const { room } = presentIn(gId, account)
  typing.spend(account.uId)
  say(room, account, content)
  return {}
})

/** Gifts and comments since the last one that the phone has. */
function feed({ gameId, lastMId = '0' }: { gameId?: string; lastMId?: string }, { account }: Asker) {
  const { room } = presentIn(gameId, account)
  const after = Number(lastMId)
  if (after && after >= (room.feed.at(-1)?.mId ?? 0)) return PING
  const who = (uId: AccountId) => entryText(room, personIn(room.round, uId) ?? newcomer(uId, false), account)
  const items = room.feed
    .filter(({ mId }) => mId > after)
    .map(({ from, to, more, ...item }) => {
      const people = to ? `"user":${who(from)},"yuser":${who(to)}` : `"user":${who(from)}`
      return `{${people},${JSON.stringify({ ...item, ...more }).slice(1)}`
    })
  return new Written(`${good.im},"data":{"msgList":{"msgNum":${items.length},"msg":[${items.toReversed()}]},"lastMId":${room.lastMId}}}`)
}
serve(my_game.gameMessage, feed)
serve(short.gameBM, feed)
