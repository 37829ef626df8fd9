import { db, onRollback, rows, together, upgrade } from '../database'
import type { GameState } from '../games/game'
import type { Line } from '../games/record'
import { readEach } from '../trouble'
import type { Room } from './model'

/**
 * Rooms on the disk: what a restart needs. The state of the game, its record and the rest of the room lie apart, for most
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
  `create table recordLines (place integer primary key, gId integer not null, mId real not null, line text not null);
   insert or replace into recordLines
     select zId * 256 + row_number() over (partition by zId order by mId) % 256, gId, mId, line from lines order by mId;
   drop table lines`,
)

const writeRoom = db.prepare('insert or replace into rooms values (?, ?)')
const writeState = db.prepare('insert or replace into phases values (?, ?)')

/**
 * Each room has so many places for the lines of its record, and uses them in turn: a line in the place of an old one changes
 * a single page of the file, a new one among others would change three or four.
 */
const PLACES = 256
const ofRoom = `place between ?1 * ${PLACES} and ?1 * ${PLACES} + ${PLACES - 1}`
const writeLine = db.prepare('insert or replace into recordLines values (?, ?, ?, ?)')
const eraseLines = db.prepare(`delete from recordLines where ${ofRoom} and gId = ?2`)
const erase = ['rooms where zId = ?', 'phases where zId = ?', `recordLines where ${ofRoom}`].map((what) =>
  db.prepare(`delete from ${what}`),
)

/** A silence grows all the time, and is written in such steps. */
const STEP = 10_000
const silenceSince = (seen: number) => Math.floor((Date.now() - seen) / STEP) * STEP

/** Who is there, and what was chosen. Of when each phone was last seen, only a long silence is worth remembering. */
function roomText({ version: _version, around: _around, feed: _feed, last, earlier, round, ...room }: Room) {
  const people = round.people.map(({ seen, offline, ...person }) => ({ ...person, ...(offline && { silent: silenceSince(seen) }) }))
  return JSON.stringify({ ...room, lastMId: 0, earlier: last ? [last.gId, ...earlier] : earlier, round: { gId: round.gId, people } })
}

/** What lies on the disk. */
interface Kept {
  room: string
  state: GameState
  record: Line[]
  /** How many places the record has taken, and the line in the last of them. */
  places: number
  placed?: Line
}
const kept = new WeakMap<Room, Kept>()

/** So many lines lie with the state that told them: one page of the file changes instead of two. */
const FEW = 8

function saveGame({ zId, round: { gId, state, record } }: Room, now: Kept, before: Kept | undefined) {
  const last = record.lastIndexOf(now.placed!)
  const beginsAnew = !before || (now.placed && last < 0)
  if (beginsAnew) {
    eraseLines.run(zId, gId)
    Object.assign(now, { places: 0, placed: undefined })
  }
  const told = record.slice(last + 1)
  const goWithState = before?.state !== state && told.length <= FEW
  if (before?.state !== state) writeState.run(zId, JSON.stringify(goWithState ? { ...state, told } : state))
  if (goWithState || before?.record === record) return
  for (const line of told) writeLine.run(zId * PLACES + (now.places++ % PLACES), gId, line.mId, JSON.stringify(line))
  now.placed = record.at(-1)
}

/** Writes what is new. `isOfGame` says that only the game has gone on, and the room around it is as it was. */
export function save(room: Room, isOfGame = false) {
  const { state, record } = room.round
  const before = kept.get(room)
  const now: Kept = { places: 0, ...before, room: before && isOfGame ? before.room : roomText(room), state, record }
  if (before?.room === now.room && before.state === state && before.record === record) return
  together(() => {
    // The room itself may not go back to what the disk still has: next time all of it is written.
    onRollback(() => kept.delete(room))
    if (before?.room !== now.room) writeRoom.run(room.zId, now.room)
    saveGame(room, now, before)
  })
  kept.set(room, now)
}

export function forgetRoom(room: Room) {
  for (const statement of erase) statement.run(room.zId)
}

interface Row {
  zId: number
  room: string
  state: string | null
}

/** With the lines that it has told. */
type SavedState = GameState & { told?: Line[] }

function linesOf(zId: number, gId: number): Line[] {
  const found = rows<{ id: number; line: string }>(
    `select mId as id, line from recordLines where ${ofRoom} and gId = ?2 order by mId`,
    zId,
    gId,
  )
  return readEach(`Room ${zId}, line`, found, ({ line }) => JSON.parse(line) as Line)
}

/** A room in one text. An older version has written all of it there, its record and the state of its game under the name of its phase. */
type SavedRoom = Omit<Room, 'round'> & { round: Omit<Room['round'], 'state'> & { phase?: GameState } }

/** Every room as it was written. */
export const savedRooms = () =>
  (db.prepare('select zId, room, phase as state from rooms left join phases using (zId)').all() as Row[]).map(
    ({ zId, room: text, state: stateText }) => ({
      zId,
      read(): Room {
        const room = JSON.parse(text) as SavedRoom
        const { phase, ...round } = room.round
        const { told = [], ...state }: SavedState = stateText ? JSON.parse(stateText) : phase!
        const lines = linesOf(zId, round.gId)
        const said = lines.length ? lines : (round.record ?? [])
        const last = said.at(-1)?.mId ?? 0
        return { ...room, round: { ...round, state, record: [...said, ...told.filter(({ mId }) => mId > last)] } }
      },
    }),
  )
