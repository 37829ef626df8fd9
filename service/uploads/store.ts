import { mkdtempSync, rmSync } from 'node:fs'
import { rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { AccountId } from '../../protocol/records'
import { addColumns, db, row, rows, run } from '../database'
import { makeFolder, shut, uploadsIn } from '../data/folder'
import { settings } from '../settings'
import { DAY, HOUR } from '../time'
import { every, report } from '../trouble'
import { keyFor, type PictureKind } from './pictures'

db.exec('create table if not exists uploads (key text primary key, uId text not null, at integer not null)')
// In how many places the picture is shown now.
addColumns('uploads', { shown: 'integer not null default 1' })

function openFolder() {
  if (settings.data !== ':memory:') {
    const folder = uploadsIn(settings.data)
    makeFolder(folder)
    shut(folder, 0o700)
    return folder
  }
  const folder = mkdtempSync(join(tmpdir(), 'quelmora-uploads-'))
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
  return folder
}
const folder = openFolder()

const KEY = /^\d+_[\w-]*\.\w+$/
/** Where a picture lies; nothing for a name that none can have. */
export const pathOf = (key: string) => (KEY.test(key) ? join(folder, key) : undefined)

/** Stores a picture. It is noted before it is there, so that half a one is cleared away too. */
export async function keepPicture(uId: AccountId, name: string, kind: PictureKind, bytes: Buffer): Promise<string> {
  let now = Date.now()
  const isFree = () =>
    run('insert or ignore into uploads (key, uId, at, shown) values (?, ?, ?, 0)', keyFor(name, kind, now), uId, now).changes > 0
  // Two pictures of one name in one moment: the later one moves on, instead of taking the place of the first.
  while (!isFree()) now++
  const key = keyFor(name, kind, now)
  const path = join(folder, key)
  try {
    await writeFile(path, bytes)
  } catch (error) {
    // Half a picture would keep the last room of a full disk for a day.
    await rm(path, { force: true })
    throw error
  }
  return key
}

export const isOwn = (key: string, uId: AccountId) => Boolean(row('select 1 from uploads where key = ? and uId = ?', key, uId))

/** Deletes a picture unless something still shows it. Answers whether it is gone. */
export async function removePicture(key: string): Promise<boolean> {
  if (!run('delete from uploads where key = ? and shown = 0', key).changes) return false
  await rm(join(folder, key), { force: true })
  return true
}

const address = '/uploads/'

/** The name of a picture in our store, from its address on whatever host serves it. */
function keyAt(url: string): string | undefined {
  const path = url.replace(/^(https?:)?\/\/[^/]*/, '')
  const key = path.startsWith(address) ? path.slice(address.length) : ''
  return KEY.test(key) ? key : undefined
}

/** The address of somebody's own picture. Nothing for any other: an address elsewhere could follow everybody who looks at it. */
export function ownPicture(url: string, uId: AccountId): string | undefined {
  const key = keyAt(url)
  return key && isOwn(key, uId) ? address + key : undefined
}

/** One more place shows this picture, or one fewer. As long as any does, it stays. */
export const showPicture = (url: string) => void run('update uploads set shown = shown + 1 where key = ?', keyAt(url) ?? '')
export const hidePicture = (url: string) =>
  void run('update uploads set shown = max(0, shown - 1), at = ? where key = ?', Date.now(), keyAt(url) ?? '')

/** Hides the pictures of a deleted account, which go with the next round. */
export const forgetPictures = (uId: AccountId) => void run('update uploads set shown = 0, at = 0 where uId = ?', uId)

/** Deletes the pictures that nothing has shown for a day. */
export function deleteOldPictures(now = Date.now()) {
  const old = rows<{ key: string }>('select key from uploads where shown = 0 and at < ?', now - DAY)
  return Promise.all(old.map(({ key }) => removePicture(key).catch((error) => report('Old pictures', error))))
}
every(HOUR, 'Old pictures', deleteOldPictures)
