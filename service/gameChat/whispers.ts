import { db, forget, onRollback, upgrade } from '../database'
import { EVIL_SIDE, type Whisper } from '../games/talk'
import type { Round } from '../rooms/room'
import { whoSits } from '../rooms/seats'
import { tell } from '../socket'

/** What is written privately in a game, and how far each has read. It is on the disk before anybody hears of it. */

interface Talk {
  whispers: Whisper[]
  /** How many of the whispers somebody had seen when they last looked at a conversation, by reader and partner. */
  seen: Map<string, number>
}

db.exec(
  `create table if not exists whispers (gId integer not null, at integer not null, sender integer not null, receiver integer not null, text text not null)`,
)
db.exec('create index if not exists whispersOfGame on whispers (gId)')
upgrade('whispers', 'alter table whispers add column round integer not null default 0')
db.exec(
  `create table if not exists whispersSeen (gId integer not null, conversation text not null, seen integer not null, primary key (gId, conversation))`,
)

forget('delete from whispers where at < ?', 7)
// The numbers of games are the seconds at which they began.
forget('delete from whispersSeen where gId < ? / 1000', 7)

const write = db.prepare('insert into whispers (gId, at, sender, receiver, text, round) values (?, ?, ?, ?, ?, ?)')
const read = db.prepare('select sender as "from", receiver as "to", text, at, round from whispers where gId = ? order by rowid')
const writeSeen = db.prepare('insert or replace into whispersSeen values (?, ?, ?)')
const readSeen = db.prepare('select conversation, seen from whispersSeen where gId = ?')

const talks = new WeakMap<Round, Talk>()

function talkIn(round: Round): Talk {
  const known = talks.get(round)
  if (known) return known
  const marks = readSeen.all(round.gId) as { conversation: string; seen: number }[]
  const talk = { whispers: read.all(round.gId) as Whisper[], seen: new Map(marks.map(({ conversation, seen }) => [conversation, seen])) }
  talks.set(round, talk)
  return talk
}

const isBetween =
  (seat: number, partner: number) =>
  ({ from, to }: Whisper) =>
    partner === EVIL_SIDE ? to === EVIL_SIDE : (from === seat && to === partner) || (from === partner && to === seat)

/** A conversation as one side sees it, oldest first. */
export const conversation = (round: Round, seat: number, partner: number) => talkIn(round).whispers.filter(isBetween(seat, partner))

const key = (seat: number, partner: number) => `${seat} ${partner}`

export function unread(round: Round, seat: number, partner: number) {
  const { whispers, seen } = talkIn(round)
  return whispers.slice(seen.get(key(seat, partner)) ?? 0).filter((whisper) => whisper.from !== seat && isBetween(seat, partner)(whisper))
    .length
}

export function markRead(round: Round, seat: number, partner: number) {
  const { whispers, seen } = talkIn(round)
  seen.set(key(seat, partner), whispers.length)
  writeSeen.run(round.gId, key(seat, partner), whispers.length)
}

/** `listeners` are the seats that can hear it. */
export function whisper(round: Round, { from, to, text }: Omit<Whisper, 'at'>, listeners: number[] = [to]) {
  const said = { from, to, text, at: Date.now(), round: round.phase.round }
  write.run(round.gId, said.at, from, to, text, said.round)
  talkIn(round).whispers.push(said)
  onRollback(() => talks.delete(round))
  for (const seat of new Set([from, ...listeners])) {
    const person = whoSits(round, seat)
    if (person && !person.robot) tell(person.uId, 'event_game_talk', {})
  }
}

/** Everything that somebody on a seat can have read. */
export const heardBy = (round: Round, seat: number, ofEvilSide: boolean) =>
  talkIn(round).whispers.filter(({ from, to }) => from === seat || to === seat || (ofEvilSide && to === EVIL_SIDE))
