import Database from 'libsql'
import { claim, databaseIn } from './data/folder'
import { keepLogShort } from './data/checkpoints'
import { settings } from './settings'
import { DAY, HOUR } from './time'
import { attempt, every, giveUp } from './trouble'

const { data } = settings

function open() {
  const isKept = data !== ':memory:'
  const path = isKept ? databaseIn(data) : data
  if (isKept) claim(data)
  const file = new Database(path)
  // For a new file. Most changes are of one short row, and a whole page is written for each.
  file.exec('pragma page_size = 2048')
  // A killed process loses nothing that it had answered for; readers never wait for the writer.
  file.exec('pragma journal_mode = wal')
  file.exec('pragma synchronous = normal')
  // Rooms change the same pages again and again: they stay at hand, and only their last state goes into the file itself.
  file.exec('pragma cache_size = -64000')
  file.exec('pragma wal_autocheckpoint = 100000')
  if (isKept) keepLogShort(file, path)
  file.exec('pragma foreign_keys = on')
  return file
}

function openOrGiveUp() {
  try {
    return open()
  } catch (error) {
    return giveUp(`The data folder ${data} can't be used: ${(error as Error).message}.`)
  }
}
export const db = openOrGiveUp()

export type Value = string | number | null

/** To read a statement takes longer than to run it, so each is read once. */
const statements = new Map<string, Database.Statement>()
function prepared(sql: string) {
  const known = statements.get(sql)
  if (known) return known
  const statement = db.prepare(sql)
  statements.set(sql, statement)
  return statement
}

/** Reads one row, or none. */
export const row = <Row>(sql: string, ...values: Value[]) => prepared(sql).get(...values) as Row | undefined
export const rows = <Row>(sql: string, ...values: Value[]) => prepared(sql).all(...values) as Row[]
export const run = (sql: string, ...values: Value[]) => prepared(sql).run(...values)

/** Writes a new row, given by column. */
export const insert = (table: string, fields: Record<string, Value>) =>
  run(`insert into ${table} (${Object.keys(fields)}) values (${Object.keys(fields).map(() => '?')})`, ...Object.values(fields))

/** Gives a table the columns that a file from an older version of the app lacks. */
export function addColumns(table: string, columns: Record<string, string>) {
  const known = rows<{ name: string }>(`pragma table_info(${table})`).map(({ name }) => name)
  for (const [name, type] of Object.entries(columns)) if (!known.includes(name)) db.exec(`alter table ${table} add column ${name} ${type}`)
}

db.exec('create table if not exists upgrades (area text primary key, step integer not null)')

/**
 * What has changed about the tables of an area since they were first released, in numbered steps. Every file goes through each
 * of them once, in this order: a released step or `create table` stays as it is, and whatever comes later is a new step at the end.
 */
export function upgrade(area: string, ...steps: (string | (() => void))[]) {
  const taken = row<{ step: number }>('select step from upgrades where area = ?', area)?.step ?? 0
  if (taken > steps.length) giveUp(`The data folder ${data} was used by a newer Quelmora. Start that one, or go back to a back-up.`)
  if (taken === steps.length) return
  together(() => {
    for (const step of steps.slice(taken)) {
      if (typeof step === 'string') db.exec(step)
      else step()
    }
    run('insert or replace into upgrades values (?, ?)', area, steps.length)
  })
}

/** Deletes what nobody needs after so many days, now and once an hour. The statement takes the moment before which that is. */
export function forget(statement: string, days: number) {
  const work = () => void run(statement, Date.now() - days * DAY)
  attempt(statement, work)
  every(HOUR, statement, work)
}

/** Whether the fault lies with the disk, not with whoever wanted to write there. It may be gone in a while. */
export const isOfDisk = (error: unknown) =>
  error instanceof Database.SqliteError && /^SQLITE_(FULL|IOERR|READONLY|BUSY|CANTOPEN)/.test(error.code)

let undoing: (() => void)[] = []
/** Runs if the transaction is taken back: whoever keeps a copy of its rows in memory sets that back. */
export const onRollback = (restore: () => void) => void (db.inTransaction && undoing.push(restore))

let telling: (() => void)[] = []
/** Runs once the transaction is on the disk, or at once without one: others hear of no change that could still be taken back. */
export const onCommit = (tell: () => void) => void (db.inTransaction ? telling.push(tell) : tell())

/** A transaction: all of the work or nothing of it. Work within such work belongs to the whole. */
export function together<T>(work: () => T): T {
  if (db.inTransaction) return work()
  undoing = []
  telling = []
  db.exec('begin immediate')
  try {
    const result = work()
    db.exec('commit')
    for (const tell of telling) attempt('Telling of a change', tell)
    return result
  } catch (error) {
    // A full disk has ended it already.
    if (db.inTransaction) db.exec('rollback')
    for (const restore of undoing.toReversed()) attempt('Taking back', restore)
    throw error
  }
}

/** A transaction for money from outside: it is on the disk itself before anybody is told, and outlasts a power cut. */
export function lasting<T>(work: () => T): T {
  db.exec('pragma synchronous = full')
  try {
    return together(work)
  } finally {
    db.exec('pragma synchronous = normal')
  }
}
