import Database from 'libsql'
import { join } from 'node:path'
import { settings } from './settings'

export const db = new Database(settings.data === ':memory:' ? ':memory:' : join(settings.data, 'quelmora.db'))

// A killed process loses nothing that it had answered for; readers never wait for the writer.
db.exec('pragma journal_mode = wal')
db.exec('pragma synchronous = normal')
db.exec('pragma foreign_keys = on')

export type Value = string | number | null

/** One row, or none. */
export const row = <Row>(sql: string, ...values: Value[]) => db.prepare(sql).get(...values) as Row | undefined
export const rows = <Row>(sql: string, ...values: Value[]) => db.prepare(sql).all(...values) as Row[]
export const run = (sql: string, ...values: Value[]) => db.prepare(sql).run(...values)

let undoing: (() => void)[] = []
/** Whoever keeps a copy of rows in memory sets it back when the disk takes its change back. */
export const onRollback = (restore: () => void) => void (db.inTransaction && undoing.push(restore))

/** All of it or nothing of it. Work within such work belongs to the whole. */
export function together<T>(work: () => T): T {
  if (db.inTransaction) return work()
  undoing = []
  db.exec('begin immediate')
  try {
    const result = work()
    db.exec('commit')
    return result
  } catch (error) {
    db.exec('rollback')
    for (const restore of undoing.toReversed()) restore()
    throw error
  }
}
