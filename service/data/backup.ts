import Database from 'libsql'
import { constants, copyFileSync, existsSync, mkdirSync, readdirSync, renameSync, rmdirSync, rmSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { DAY } from '../time'
import { databaseIn, makeFolder, shut, uploadsIn } from './folder'

/** A picture can be deleted while the others are copied. */
function copyPicture(from: string, to: string) {
  try {
    copyFileSync(from, to, constants.COPYFILE_FICLONE)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
  }
}

function copyAll(data: string, draft: string) {
  makeFolder(uploadsIn(draft))
  const file = new Database(databaseIn(data), { timeout: 10_000 })
  try {
    file.prepare('vacuum into ?').run(databaseIn(draft))
  } finally {
    file.close()
  }
  shut(databaseIn(draft), 0o600)
  // Pictures never change, so those of a moment later do as well.
  const pictures = uploadsIn(data)
  for (const name of existsSync(pictures) ? readdirSync(pictures) : []) copyPicture(join(pictures, name), join(uploadsIn(draft), name))
}

/** What a killed back-up has left. None takes a day. */
function clearAway(into: string) {
  const drafts = readdirSync(into).filter((name) => /^quelmora-.*\.part$/.test(name))
  for (const path of drafts.map((name) => join(into, name)))
    if (Date.now() - statSync(path).mtimeMs > DAY) rmSync(path, { recursive: true, force: true })
}

/** Takes a name that no other back-up has, nor one that is being made in the same second. */
function begin(name: string) {
  for (let count = 1; ; count++) {
    const copy = count > 1 ? `${name}-${count}` : name
    const draft = `${copy}.part`
    try {
      mkdirSync(draft, { mode: 0o700 })
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'EEXIST') continue
      throw error
    }
    if (!existsSync(copy)) return { copy, draft }
    rmdirSync(draft)
  }
}

/**
 * Copies a data folder, whether or not a service runs on it. The copy is a data folder like any other, as of one moment.
 * Until it is whole, its name says that it isn't.
 */
export function backUp(data: string, into: string, now = new Date()): string {
  if (!existsSync(databaseIn(data))) throw new Error(`there is no database in ${data}`)
  makeFolder(into)
  clearAway(into)
  const { copy, draft } = begin(join(into, `quelmora-${now.toISOString().slice(0, 19).replaceAll(':', '-')}`))
  try {
    copyAll(data, draft)
    renameSync(draft, copy)
    return copy
  } catch (error) {
    // It is as large as the data, and mostly the disk was full.
    rmSync(draft, { recursive: true, force: true })
    throw error
  }
}
