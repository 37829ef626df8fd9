import type { ChatMessage } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { addColumns, db, row, rows, upgrade } from '../database'
import { readFields } from '../json'

/**
 * Whatever is written in private, in one table. A thread is the talk of two people, who stand in it by their public numbers,
 * or all the whispers of a game, where people stand by their seats.
 */
export interface Message {
  /** Rises with time, in every thread. */
  id: number
  thread: string
  sender: number
  receiver: number
  /** In milliseconds. */
  at: number
  kind: ChatMessage['msg_type']
  text: string
  /** What a card shows beside it, as JSON. */
  more: string
  /** 0 for what was kept away from its receiver. */
  reached: 0 | 1
}

db.exec(`create table if not exists messages (
  id integer primary key autoincrement,
  thread text not null,
  sender integer not null,
  receiver integer not null,
  at integer not null,
  kind integer not null,
  text text not null,
  more text not null,
  reached integer not null,
  request text
)`)
db.exec('create index if not exists messagesOf on messages (thread, id)')
db.exec('create unique index if not exists messagesOnce on messages (thread, sender, request) where request is not null')

/** The kinds, by the numbers that phones know them by. */
export const [TEXT, GIFT, ROOM, PICTURE, FAMILY] = [1, 11, 12, 13, 20] as const

export const threadOf = ({ korvaneId: one }: Account, { korvaneId: other }: Account) =>
  `talk ${Math.min(one, other)} ${Math.max(one, other)}`
export const threadOfGame = (gId: number) => `game ${gId}`

/** Whispers had a table of their own. Those of a running game are still to be read. */
upgrade('messages', () => {
  if (!row("select 1 from sqlite_master where name = 'whispers'")) return
  addColumns('whispers', { round: 'integer not null default 0' })
  db.exec(`insert into messages (thread, sender, receiver, at, kind, text, more, reached)
    select 'game ' || gId, sender, receiver, at, ${TEXT}, text, json_object('round', round), 1 from whispers order by rowid;
    drop table whispers`)
})

const insert = db.prepare(
  'insert into messages (thread, sender, receiver, at, kind, text, more, reached, request) values (?, ?, ?, ?, ?, ?, ?, ?, ?) returning *',
)

type NewMessage = Pick<Message, 'thread' | 'sender' | 'receiver' | 'text'> & Partial<Pick<Message, 'kind' | 'reached'>> & { more?: object }

/** Writes a message into its thread. `request` is the id that the phone has made for this sending. */
export const addMessage = ({ thread, sender, receiver, text, kind = TEXT, reached = 1, more = {} }: NewMessage, request?: string) =>
  insert.get(thread, sender, receiver, Date.now(), kind, text, JSON.stringify(more), reached, request ?? null) as Message

/** The message that came of a sending before, whose answer may have been lost. */
export const sentBefore = (thread: string, sender: number, request: string) =>
  row<Message>('select * from messages where thread = ? and sender = ? and request = ?', thread, sender, request)

/** The address of the picture that a message carries; empty for any other message. */
export const pictureIn = ({ kind, more }: Message) => (kind === PICTURE ? String(readFields(more).image ?? '') : '')

export const messagesIn = (thread: string) => rows<Message>('select * from messages where thread = ? order by id', thread)
