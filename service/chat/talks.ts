import { chat } from '../../protocol/endpoints/chat'
import type { AccountId, ChatMessage, Conversation } from '../../protocol/records'
import { type Account, accountOf, onFarewell } from '../accounts/account'
import { whoElse } from '../accounts/whoIs'
import { numberIn, serve } from '../api'
import { db, row, rows, run, together, upgrade, type Value } from '../database'
import { rowsBefore } from '../pages'
import { HOUR, inChina } from '../time'
import { every, readEach } from '../trouble'
import { hidePicture } from '../uploads/store'
import { FAMILY, GIFT, type Message, PICTURE, pictureIn, ROOM, threadOf } from './messages'

/**
 * The talks that somebody has, each side's own view of them: up to where it was read, from where it is seen, and whether it stands
 * in the list. What one side clears or deletes, the other keeps: nobody can take away the proof of what they wrote.
 */
db.exec(`create table if not exists conversations (
  id integer primary key,
  uId text not null,
  otherId text not null,
  text text not null default '',
  unread integer not null default 0,
  updatedAt integer not null,
  unique (uId, otherId)
)`)
// The last text and the number of unread ones follow from the messages.
upgrade(
  'conversations',
  `alter table conversations drop column text;
   alter table conversations drop column unread;
   alter table conversations add column readTo integer not null default 0;
   alter table conversations add column clearedTo integer not null default 0;
   alter table conversations add column listed integer not null default 1`,
)
db.exec('create index if not exists conversationsWith on conversations (otherId)')

interface View {
  id: number
  otherId: AccountId
  readTo: number
  clearedTo: number
  updatedAt: number
}

const viewOf = (uId: AccountId, otherId: AccountId) => row<View>('select * from conversations where uId = ? and otherId = ?', uId, otherId)

/** Puts a talk on top of somebody's list. */
export const putOnTop = (uId: AccountId, otherId: AccountId) =>
  void run(
    'insert into conversations (uId, otherId, updatedAt) values (?, ?, ?) on conflict do update set updatedAt = excluded.updatedAt, listed = 1',
    uId,
    otherId,
    Math.floor(Date.now() / 1000),
  )

/** What was kept away from its receiver is there for its sender alone. */
const SEEN = 'from messages where thread = ? and id > ? and (reached or sender = ?)'
const seenBy = (me: Account, other: Account, clearedTo = viewOf(me.uId, other.uId)?.clearedTo ?? 0): Value[] => [
  threadOf(me, other),
  clearedTo,
  me.korvaneId,
]

/** In the list, what is no text has a word. */
const words: Record<number, string> = { [PICTURE]: '[图片]', [GIFT]: '[礼物]', [ROOM]: '[房间邀请]', [FAMILY]: '[家族邀请]' }

/** A time as phones read it: 2026-03-10 12:05:09, by China's clock. */
const clock = (milliseconds: number) => inChina(milliseconds).toISOString().slice(0, 19).replace('T', ' ')

function talkFrom(me: Account, { id, otherId, readTo, clearedTo, updatedAt }: View): Conversation | undefined {
  const other = accountOf(otherId)
  if (!other) return undefined
  const seen = seenBy(me, other, clearedTo)
  const last = row<Message>(`select kind, text ${SEEN} order by id desc limit 1`, ...seen)
  const unread = row<{ count: number }>(`select count(*) as count ${SEEN} and id > ? and sender <> ?`, ...seen, readTo, me.korvaneId)
  return {
    id,
    receiver_id: other.korvaneId,
    talk_type: 1,
    name: other.nickName,
    avatar: other.portrait,
    sex: other.sex,
    msg_text: last ? (words[last.kind] ?? last.text) : '',
    unread_num: unread!.count,
    updated_at: clock(updatedAt * 1000),
    updated_timestamp: updatedAt,
  }
}

/** The talk with somebody as it stands in the player's list. */
export function talkWith(me: Account, other: Account): Conversation | undefined {
  const view = viewOf(me.uId, other.uId)
  return view && talkFrom(me, view)
}

serve(chat.serveGetTalkList, (_given, { account }) =>
  rows<View>('select * from conversations where uId = ? and listed order by updatedAt desc, id desc', account.uId).flatMap(
    (view) => talkFrom(account, view) ?? [],
  ),
)

/** Opens the talk with somebody, or finds the one that there is. */
serve(chat.createChat, ({ receiver_id }, { account }) => {
  const other = whoElse(receiver_id, account)
  if (!row('select 1 from conversations where uId = ? and otherId = ? and listed', account.uId, other.uId)) putOnTop(account.uId, other.uId)
  return talkWith(account, other)!
})

/** A message as phones get it. */
export function messageFrom({ id, receiver, at, kind, text, more, reached }: Message, sender: Account): ChatMessage {
  return {
    id,
    user_id: sender.korvaneId,
    receiver_id: receiver,
    nickname: sender.nickName,
    avatar: sender.portrait,
    sex: sender.sex,
    msg_type: kind,
    content: text,
    created_at: clock(at),
    send_status: reached,
    ...(JSON.parse(more) as Partial<ChatMessage>),
  }
}

const PAGE = 15
serve(chat.ServeTalkRecords, ({ receiver_id, record_id }, { account }) => {
  const other = whoElse(receiver_id, account)
  const found = rowsBefore<Message>(`select * ${SEEN}`, seenBy(account, other), numberIn(record_id) || 0, PAGE)
  return {
    rows: readEach('Message', found, (message) => messageFrom(message, message.sender === account.korvaneId ? account : other)),
    record_id: found.at(-1)?.id ?? (numberIn(record_id) || 0),
    limit: PAGE,
  }
})

const newestIn = (thread: string) => row<{ id: number | null }>('select max(id) as id from messages where thread = ?', thread)!.id ?? 0

serve(chat.clearUnread, ({ receiver_id }, { account }) => {
  const other = whoElse(receiver_id, account)
  run('update conversations set readTo = ? where uId = ? and otherId = ?', newestIn(threadOf(account, other)), account.uId, other.uId)
  return {}
})

serve(chat.clearHistory, ({ receiver_id }, { account }) => {
  const other = whoElse(receiver_id, account)
  const newest = newestIn(threadOf(account, other))
  run('update conversations set readTo = ?, clearedTo = ? where uId = ? and otherId = ?', newest, newest, account.uId, other.uId)
  return {}
})

/** It comes back with the next message, and with all that was said. */
serve(chat.deleteTalklist, ({ list_id }, { account }) => {
  const view = row<View>('select * from conversations where id = ? and uId = ?', numberIn(list_id) || 0, account.uId)
  const other = view && accountOf(view.otherId)
  if (other) run('update conversations set listed = 0, readTo = ? where id = ?', newestIn(threadOf(account, other)), view.id)
  return {}
})

/** Deletes messages, and lets go of their pictures. */
function erase(where: string, ...values: Value[]) {
  together(() => {
    for (const message of rows<Message>(`delete from messages where ${where} returning *`, ...values)) {
      const picture = pictureIn(message)
      if (picture) hidePicture(picture)
    }
  })
}

/** Deletes for good what neither side of a talk sees any more. */
export function eraseCleared() {
  for (const { uId, otherId, clearedTo } of rows<View & { uId: AccountId }>('select * from conversations where clearedTo > 0')) {
    const [me, other] = [accountOf(uId), accountOf(otherId)]
    if (!me || !other) continue
    const both = Math.min(clearedTo, viewOf(otherId, uId)?.clearedTo ?? 0)
    erase('thread = ? and (id <= ? or (id <= ? and sender = ? and not reached))', threadOf(me, other), both, clearedTo, me.korvaneId)
  }
}
every(HOUR, 'Cleared talks', eraseCleared)

onFarewell((account) => {
  const { uId } = account
  for (const { other } of rows<{ other: AccountId }>(
    'select otherId as other from conversations where uId = ? union select uId from conversations where otherId = ?',
    uId,
    uId,
  )) {
    const known = accountOf(other)
    if (known) erase('thread = ?', threadOf(account, known))
  }
  run('delete from conversations where uId = ? or otherId = ?', uId, uId)
})
