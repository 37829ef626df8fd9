import { db, onRollback, rows, together, upgrade } from '../database'
import type { Phase } from '../games/game'
import type { Line } from '../games/record'
import { readEach } from '../trouble'
import type { Room } from './model'

/**
 * Rooms on the disk: what a restart needs. The phase of the game, its record and the rest of the room lie apart, for most
 * changes touch one of the three, and many none. Of the record only the new lines are written.
 */
db.exec('create table if not exists rooms (zId integer primary key, room text not null)')
db.exec('create table if not exists phases (zId integer primary key, phase text not null)')
db.exec('create table if not exists records (zId integer primary key, record text not null)')
upgrade(
  'rooms',
  `create table lines (zId integer not null, gId integer not null, mId real not null, line text not null, primary key (zId, mId)) without rowid;
   insert or ignore into lines
     select zId, json_extract(record, '$.gId'), json_extract(value, '$.mId'), value
     from records, json_each(iif(json_valid(record), record, '{}'), '$.record');
   delete from records`,
)

const writeRoom = db.prepare('insert or replace into rooms values (?, ?)')
const writePhase = db.prepare('insert or replace into phases values (?, ?)')
const writeLine = db.prepare('insert or replace into lines values (?, ?, ?, ?)')
const eraseLines = db.prepare('delete from lines where zId = ? and mId < ?')
const erase = ['rooms', 'phases', 'lines'].map((table) => db.prepare(`delete from ${table} where zId = ?`))

/** A silence grows all the time, and is written in such steps. */
const STEP = 10_000
const silenceSince = (seen: number) => Math.floor((Date.now() - seen) / STEP) * STEP

/** Who is there, and what was chosen. Of when each phone was last seen, only a long silence is worth remembering. */
function roomText({ version: _version, feed: _feed, last, earlier, round, ...room }: Room) {
  const people = round.people.map(({ seen, offline, ...person }) => ({ ...person, ...(offline && { silent: silenceSince(seen) }) }))
  return JSON.stringify({ ...room, lastMId: 0, earlier: last ? [last.gId, ...earlier] : earlier, round: { gId: round.gId, people } })
}

function saveLines({ zId, round: { gId, record } }: Room, before: Line[] | undefined) {
  if (!before || before[0] !== record[0]) eraseLines.run(zId, record[0]?.mId ?? Number.MAX_SAFE_INTEGER)
  const last = before?.at(-1)?.mId ?? 0
  for (const line of record) if (line.mId > last) writeLine.run(zId, gId, line.mId, JSON.stringify(line))
}

/** What lies on the disk, by room. */
const kept = new WeakMap<Room, { room: string; phase: string; record: Line[] }>()

export function save(room: Room) {
  const { phase, record } = room.round
  const before = kept.get(room)
  const now = { room: roomText(room), phase: JSON.stringify(phase), record }
  if (before && before.room === now.room && before.phase === now.phase && before.record === record) return
  together(() => {
    onRollback(() => (before ? kept.set(room, before) : kept.delete(room)))
    if (before?.room !== now.room) writeRoom.run(room.zId, now.room)
    if (before?.phase !== now.phase) writePhase.run(room.zId, now.phase)
    if (before?.record !== record) saveLines(room, before?.record)
  })
  kept.set(room, now)
}

export function forgetRoom(room: Room) {
  for (const statement of erase) statement.run(room.zId)
}

interface Row {
  zId: number
  room: string
  phase: string | null
}

/** An older version of the app kept what the game had just told with its phase. */
type SavedPhase = Phase & { told?: Line[] }

function linesOf(zId: number, gId: number): Line[] {
  const found = rows<{ id: number; line: string }>('select mId as id, line from lines where zId = ? and gId = ? order by mId', zId, gId)
  return readEach(`Room ${zId}, line`, found, ({ line }) => JSON.parse(line) as Line)
}

/** Every room as it was written. An even older version has written all of a room into one text. */
export const savedRooms = () =>
  (db.prepare('select zId, room, phase from rooms left join phases using (zId)').all() as Row[]).map(
    ({ zId, room: text, phase: phaseText }) => ({
      zId,
      read(): Room {
        const room = JSON.parse(text) as Room
        const { round } = room
        const { told = [], ...phase }: SavedPhase = phaseText ? JSON.parse(phaseText) : round.phase
        const lines = linesOf(zId, round.gId)
        const said = lines.length ? lines : (round.record ?? [])
        const last = said.at(-1)?.mId ?? 0
        return { ...room, round: { ...round, phase, record: [...said, ...told.filter(({ mId }) => mId > last)] } }
      },
    }),
  )
