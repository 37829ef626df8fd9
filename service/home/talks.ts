import { chat } from '../../protocol/endpoints/chat'
import type { Conversation } from '../../protocol/records'
import { serve } from '../api'
import { db, rows } from '../database'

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
  new Date(seconds * 1000).toLocaleString('zh-CN', { month: '2-digit', day: '2-digit', hour: '2-digit', minute: '2-digit', hour12: false })

serve(chat.serveGetTalkList, (_params, { account }) =>
  rows<Row>(
    `select c.id, a.korvaneId as receiver_id, a.nickName as name, a.portrait as avatar, a.sex,
       c.text as msg_text, c.unread as unread_num, c.updatedAt as updated_timestamp
     from conversations c join accounts a on a.uId = c.otherId
     where c.uId = ? order by c.updatedAt desc`,
    account.uId,
  ).map((talk) => ({ ...talk, talk_type: 1, updated_at: clock(talk.updated_timestamp) })),
)
