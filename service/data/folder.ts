import Database from 'libsql'
import { accessSync, chmodSync, closeSync, constants, existsSync, mkdirSync, openSync } from 'node:fs'
import { join } from 'node:path'
import { attempt } from '../trouble'

/** The data folder: one service at a time uses it, and nobody else on the machine reads it. */

export const databaseIn = (folder: string) => join(folder, 'quelmora.db')
export const uploadsIn = (folder: string) => join(folder, 'uploads')

export const makeFolder = (folder: string) => void mkdirSync(folder, { recursive: true, mode: 0o700 })

/** Keeps others on this machine out of a file or folder that an older version left open. Some disks know no rights: there, whoever mounts them decides. */
export function shut(path: string, mode: number) {
  if (existsSync(path)) attempt(path, () => chmodSync(path, mode))
}

/** A service that is being restarted may take a moment to end. */
const PATIENCE = 3000

/** Takes the folder for this process. The system itself gives the lock back when the process ends, however it ends. */
export function claim(folder: string) {
  makeFolder(folder)
  accessSync(folder, constants.W_OK)
  const lock = new Database(join(folder, 'lock'), { timeout: PATIENCE })
  try {
    lock.exec('pragma journal_mode = off; begin exclusive')
  } catch (error) {
    if ((error as { code?: string }).code !== 'SQLITE_BUSY') throw error
    throw new Error('another Quelmora is running on it. Stop that one first, or name another folder in DATA', { cause: error })
  }
  // Held for as long as the process lives: a lock that nobody refers to any more would be let go.
  process.once('exit', () => lock.close())
  // What is written beside the database gets its rights.
  if (!existsSync(databaseIn(folder))) closeSync(openSync(databaseIn(folder), 'a', 0o600))
  for (const ending of ['', '-wal', '-shm']) shut(databaseIn(folder) + ending, 0o600)
}
