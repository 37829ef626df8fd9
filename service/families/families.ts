import { type FamilyLevel, levelTable, logoUrl } from '../../protocol/families'
import { Refusal } from '../api'
import { db, insert, row, run } from '../database'

/** Families: homes for people who play together. */
export interface Family {
  id: number
  name: string
  notice: string
  /** One line, for lists. */
  brief: string
  /** One of the house's pictures, by number. */
  logo: number
  /** When it was last changed; 0 for never. */
  logoAt: number
  /** Whoever applies is in at once. */
  open: 0 | 1
  autoInvite: 0 | 1
  /** Whoever has brought it more than this is an elder. */
  elderFrom: number
  /** Points of all time: what everybody ever brought it. */
  activity: number
  createdAt: number
  /** New batches of people to invite: how many were drawn, and on which day. */
  batches: number
  batchDay: number
}

db.exec(`create table if not exists families (
  id integer primary key autoincrement,
  name text not null,
  notice text not null,
  brief text not null,
  logo integer not null,
  logoAt integer not null default 0,
  open integer not null default 1,
  autoInvite integer not null default 0,
  elderFrom integer not null default 1000,
  activity integer not null default 0,
  createdAt integer not null,
  batches integer not null default 0,
  batchDay integer not null default 0
)`)
db.exec('create index if not exists familiesByActivity on families (activity)')

/** Numbers that players tell each other begin here. */
const FIRST = 10001

export function createFamily(given: Pick<Family, 'name' | 'notice' | 'brief' | 'logo'> & Partial<Family>): Family {
  const isFirst = !row("select 1 from sqlite_sequence where name = 'families'")
  insert('families', { ...(isFirst && { id: FIRST }), createdAt: Date.now(), ...given })
  return row<Family>('select * from families where id = last_insert_rowid()')!
}

/** Deletes a family, and everything that belongs to it. */
export const dissolve = (id: number) => void run('delete from families where id = ?', id)

export const familyOf = (id: number) => row<Family>('select * from families where id = ?', id)

/** The family that a phone means. It may have been dissolved a moment ago. */
export function theFamily(id: number): Family {
  const found = familyOf(id)
  if (!found) throw new Refusal('该家族已经解散')
  return found
}

/** What the points of all time have reached; the first level from the start. */
export const levelOf = ({ activity }: Pick<Family, 'activity'>): FamilyLevel =>
  levelTable.findLast(({ active }) => active <= activity) ?? levelTable[0]
export const levelAfter = ({ level }: FamilyLevel): FamilyLevel | undefined => levelTable[level]

/** The name and the face of a family, as every list shows them. */
export const emblemOf = (family: Family) => ({
  family_id: family.id,
  family_name: family.name,
  family_image: logoUrl(family.logo),
  family_level: levelOf(family).level,
})
