import { lineTypes } from '../../protocol/lines'
import { db, onRollback, together } from '../database'
import { attempt, every } from '../trouble'
import type { Phase } from '../games/game'
import type { Line } from '../games/talk'
import type { Room, Round } from './model'

/**
 * Rooms on the disk: what a restart needs. The phase of the game and the rest of the room lie apart, for most changes touch
 * one of the two, and many neither. What people said is written now and then, so a power cut takes the last of it; what the game
 * has told since then lies with its phase, for it tells it only once.
 */
db.exec('create table if not exists rooms (zId integer primary key, room text not null)')
db.exec('create table if not exists phases (zId integer primary key, phase text not null)')
db.exec('create table if not exists records (zId integer primary key, record text not null)')

const writes = {
  room: db.prepare('insert or replace into rooms values (?, ?)'),
  phase: db.prepare('insert or replace into phases values (?, ?)'),
  record: db.prepare('insert or replace into records values (?, ?)'),
}
type Part = keyof typeof writes
const erase = ['rooms', 'phases', 'records'].map((table) => db.prepare(`delete from ${table} where zId = ?`))

/** Who is there, and what was chosen. When each phone was last seen is nothing to remember. */
function roomText({ version: _version, feed: _feed, last, earlier, round, ...room }: Room) {
  const people = round.people.map(({ seen: _seen, offline: _offline, ...person }) => person)
  return JSON.stringify({ ...room, lastMId: 0, earlier: last ? [last.gId, ...earlier] : earlier, round: { gId: round.gId, people } })
}

/** What lies on the disk, by room. */
const kept = new WeakMap<Room, Partial<Record<Part, string>>>()

function write(room: Room, parts: Partial<Record<Part, string>>) {
  const before = kept.get(room) ?? {}
  const news = (Object.keys(parts) as Part[]).filter((part) => parts[part] !== before[part])
  if (!news.length) return
  const put = () => news.forEach((part) => writes[part].run(room.zId, parts[part]!))
  onRollback(() => kept.set(room, before))
  if (news.length > 1) together(put)
  else put()
  kept.set(room, { ...before, ...parts })
}

/** Rooms whose record has grown since it was written. */
const talking = new Set<Room>()
const records = new WeakMap<Room, Round['record']>()

/** A phase, with what the game has told since the record was written. */
type SavedPhase = Phase & { told?: Line[] }

function phaseText(room: Room) {
  const { phase, record } = room.round
  const written = records.get(room)?.at(-1)?.mId ?? 0
  const saved: SavedPhase = { ...phase, told: record.filter(({ mId, mType }) => mId > written && mType !== lineTypes.said) }
  return JSON.stringify(saved)
}

export function save(room: Room) {
  write(room, { room: roomText(room), phase: phaseText(room) })
  if (records.get(room) !== room.round.record) talking.add(room)
}

function saveRecord(room: Room) {
  const { gId, record } = room.round
  write(room, { record: JSON.stringify({ gId, record }) })
  records.set(room, record)
}

function saveRecords(due: Room[]) {
  if (!due.length) return
  together(() => due.forEach(saveRecord))
  for (const room of due) talking.delete(room)
}

/** Each room has its turn once a minute, so that nobody waits for all of them. */
const TURNS = 60
let turn = 0
every(1000, 'The records of the rooms', () => {
  turn = (turn + 1) % TURNS
  saveRecords([...talking].filter(({ zId }) => zId % TURNS === turn))
})
process.once('exit', () => attempt('The records of the rooms', () => saveRecords([...talking])))

export function forgetRoom(room: Room) {
  talking.delete(room)
  for (const statement of erase) statement.run(room.zId)
}

interface Row {
  zId: number
  room: string
  phase: string | null
  record: string | null
}

/** Every room as it was written. An older version of the app has written all of a room into one text. */
export const savedRooms = () =>
  (db.prepare('select zId, room, phase, record from rooms left join phases using (zId) left join records using (zId)').all() as Row[]).map(
    ({ zId, room: text, phase: phaseText, record: recordText }) => ({
      zId,
      read(): Room {
        const room = JSON.parse(text) as Room
        const { round } = room
        const { told = [], ...phase }: SavedPhase = phaseText ? JSON.parse(phaseText) : round.phase
        const written: Pick<Round, 'gId' | 'record'> | undefined = recordText ? JSON.parse(recordText) : undefined
        // The record may be that of the game before.
        const said = written?.gId === round.gId ? written.record : (round.record ?? [])
        const last = said.at(-1)?.mId ?? 0
        return { ...room, round: { ...round, phase, record: [...said, ...told.filter(({ mId }) => mId > last)] } }
      },
    }),
  )
