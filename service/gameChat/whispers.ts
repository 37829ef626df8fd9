import { addMessage, messagesIn, threadOfGame } from '../chat/messages'
import { db, forget, onCommit, onRollback } from '../database'
import { EVIL_SIDE, type Whisper } from '../games/whispers'
import type { Round } from '../rooms/room'
import { whoSits } from '../rooms/seats'
import { tell } from '../socket'
import { readEach } from '../trouble'
import { lineFrom, partnerId } from './lines'

/** What is written privately in a game, and how far each has read. It is on the disk before anybody hears of it. */

type Said = Whisper & { id: number }

interface Written {
  whispers: Said[]
  /** How many of the whispers somebody had seen when they last looked at a conversation, by reader and partner. */
  seen: Map<string, number>
}

db.exec(
  `create table if not exists whispersSeen (gId integer not null, conversation text not null, seen integer not null, primary key (gId, conversation))`,
)

// The numbers of games are the seconds at which they began.
forget("delete from messages where thread > 'game' and thread < 'game ' || (? / 1000)", 7)
forget('delete from whispersSeen where gId < ? / 1000', 7)

const writeSeen = db.prepare('insert or replace into whispersSeen values (?, ?, ?)')
const readSeen = db.prepare('select conversation, seen from whispersSeen where gId = ?')

const rounds = new WeakMap<Round, Written>()

function writtenIn(round: Round): Written {
  const known = rounds.get(round)
  if (known) return known
  const marks = readSeen.all(round.gId) as { conversation: string; seen: number }[]
  const whispers = readEach('Message', messagesIn(threadOfGame(round.gId)), ({ id, sender: from, receiver: to, text, at, more }): Said => ({
    id,
    from,
    to,
    text,
    at,
    ...(JSON.parse(more) as { round: number }),
  }))
  const written = { whispers, seen: new Map(marks.map(({ conversation, seen }) => [conversation, seen])) }
  rounds.set(round, written)
  return written
}

const isBetween =
  (seat: number, partner: number) =>
  ({ from, to }: Whisper) =>
    partner === EVIL_SIDE ? to === EVIL_SIDE : (from === seat && to === partner) || (from === partner && to === seat)

/** A conversation as one side sees it, oldest first. */
export const conversation = (round: Round, seat: number, partner: number) => writtenIn(round).whispers.filter(isBetween(seat, partner))

const key = (seat: number, partner: number) => `${seat} ${partner}`

export function unread(round: Round, seat: number, partner: number) {
  const { whispers, seen } = writtenIn(round)
  return whispers.slice(seen.get(key(seat, partner)) ?? 0).filter((whisper) => whisper.from !== seat && isBetween(seat, partner)(whisper))
    .length
}

export function markRead(round: Round, seat: number, partner: number) {
  const { whispers, seen } = writtenIn(round)
  seen.set(key(seat, partner), whispers.length)
  writeSeen.run(round.gId, key(seat, partner), whispers.length)
}

/** Writes to somebody in private. `listeners` are the seats that can hear it: each gets the line itself, as part of the conversation that it belongs to there. */
export function whisper(round: Round, { from, to, text }: Pick<Whisper, 'from' | 'to' | 'text'>, listeners: number[] = [to]): Said {
  // What was said before is read first, or this line would stand there twice.
  const { whispers } = writtenIn(round)
  const about = { round: round.state.round }
  const { id, at } = addMessage({ thread: threadOfGame(round.gId), sender: from, receiver: to, text, more: about })
  const said = { id, from, to, text, at, ...about }
  whispers.push(said)
  onRollback(() => rounds.delete(round))
  onCommit(() => {
    for (const seat of new Set([from, ...listeners])) {
      const person = whoSits(round, seat)
      const partner = to === EVIL_SIDE || seat === from ? to : from
      if (person && !person.robot)
        tell(person.uId, 'event_game_talk', { gId: round.gId, ...partnerId(partner), data: [lineFrom(round, said)] })
    }
  })
  return said
}

/** All whispers that somebody on a seat can have read. */
export const heardBy = (round: Round, seat: number, ofEvilSide: boolean) =>
  writtenIn(round).whispers.filter(({ from, to }) => from === seat || to === seat || (ofEvilSide && to === EVIL_SIDE))
