import { chat } from '../../protocol/endpoints/chat'
import type { AccountId, Conversation } from '../../protocol/records'
import { onFarewell } from '../accounts/account'
import { whoElse } from '../accounts/whoIs'
import { serve } from '../api'
import { db, rows, run } from '../database'
import { CHINA } from '../time'

/** Each side of a talk has a row of its own: what one deletes, the other keeps. */
db.exec(`create table if not exists conversations (
  id integer primary key,
  uId text not null,
  otherId text not null,
  text text not null default '',
  unread integer not null default 0,
  updatedAt integer not null,
  unique (uId, otherId)
)`)

interface Row extends Omit<Conversation, 'talk_type' | 'updated_at'> {}

/** As the chat list shows it. */
const clock = (seconds: number) =>
  new Date(seconds * 1000).toLocaleString('zh-CN', {
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
    hour12: false,
    timeZone: CHINA,
  })

onFarewell(({ uId }) => void run('delete from conversations where ? in (uId, otherId)', uId))

/** The player's talks, the latest first. */
const talksOf = (uId: AccountId): Conversation[] =>
  rows<Row>(
    `select c.id, a.korvaneId as receiver_id, a.nickName as name, a.portrait as avatar, a.sex,
       c.text as msg_text, c.unread as unread_num, c.updatedAt as updated_timestamp
     from conversations c join accounts a on a.uId = c.otherId
     where c.uId = ? order by c.updatedAt desc`,
    uId,
  ).map((talk) => ({ ...talk, talk_type: 1, updated_at: clock(talk.updated_timestamp) }))

serve(chat.serveGetTalkList, (_params, { account }) => talksOf(account.uId))

/** Opens the talk with somebody, or finds the one that there is. */
serve(chat.createChat, ({ receiver_id }, { account }) => {
  const other = whoElse(receiver_id, account)
  run(
    'insert or ignore into conversations (uId, otherId, updatedAt) values (?, ?, ?)',
    account.uId,
    other.uId,
    Math.floor(Date.now() / 1000),
  )
  return talksOf(account.uId).find((talk) => talk.receiver_id === other.korvaneId)!
})
