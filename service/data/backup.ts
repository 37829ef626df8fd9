import Database from 'libsql'
import { constants, copyFileSync, existsSync, readdirSync, renameSync } from 'node:fs'
import { join } from 'node:path'
import { databaseIn, makeFolder, shut, uploadsIn } from './folder'

/** A picture can be deleted while the others are copied. */
function copyPicture(from: string, to: string) {
  try {
    copyFileSync(from, to, constants.COPYFILE_FICLONE)
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error
  }
}

/**
 * Copies a data folder, whether or not a service runs on it. The copy is a data folder like any other, as of one moment.
 * Until it is whole, its name says that it isn't.
 */
export function backUp(data: string, into: string, now = new Date()): string {
  if (!existsSync(databaseIn(data))) throw new Error(`there is no database in ${data}`)
  const copy = join(into, `quelmora-${now.toISOString().slice(0, 19).replaceAll(':', '-')}`)
  const draft = `${copy}.part`
  makeFolder(uploadsIn(draft))
  const file = new Database(databaseIn(data), { timeout: 10_000 })
  file.prepare('vacuum into ?').run(databaseIn(draft))
  file.close()
  shut(databaseIn(draft), 0o600)
  // Pictures never change, so those of a moment later do as well.
  const pictures = uploadsIn(data)
  for (const name of existsSync(pictures) ? readdirSync(pictures) : []) copyPicture(join(pictures, name), join(uploadsIn(draft), name))
  renameSync(draft, copy)
  return copy
}
