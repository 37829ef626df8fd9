/*
 * Runs the download of whole lists and the lookup of single files against a phone held in memory.
 * Its `files` note in `phone` what was asked for and how many downloads overlapped, and read from
 * it what is here and what fails. Each test starts with an empty phone and a new Pinia, then
 * compares the results with what the phone has noted.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import type { Files } from '@/platform/files'

// Static imports run before these statements, so the app's modules are loaded with `await import`
// further down, when the globals exist.
vi.stubGlobal('location', { origin: 'http://here' })
vi.stubGlobal('navigator', { userAgent: '', language: '' })
vi.stubGlobal('screen', {})

/** A phone with these files on it, and what happens on the way. */
const phone = { here: new Set<string>(), broken: new Set<string>(), running: 0, batches: [] as number[], fetched: [] as string[] }
const files: Files = {
  exists: async ({ path }) => phone.here.has(path),
  async download({ path, url }) {
    phone.fetched.push(url)
    // The first download of a batch finds 0 running and counts in a microtask, after the others
    // have started in the same turn: 20 for a full batch.
    if (!phone.running++) queueMicrotask(() => phone.batches.push(phone.running))
    await new Promise((next) => setTimeout(next))
    phone.running--
    if (phone.broken.has(path)) throw new Error('404')
    phone.here.add(path)
  },
  address: ({ path }) => `local:${path}`,
  clear: async () => phone.here.clear(),
}
// Fills the object that the app's modules share, so their calls to `files` land here.
Object.assign((await import('@/platform/files')).files, files)
const { useDialogue } = await import('@/store/dialogue')
const { downloadAllFiles } = await import('./run')
const { formatWebp, localFile, plusLocalDownload, plusLocalURL } = await import('./cache')

const listOf = (count: number) => Array.from({ length: count }, (_, n) => `http://cdn/goods/${n}.png`)
const rest = async () => {}

beforeEach(() => {
  setActivePinia(createPinia())
  Object.assign(phone, { here: new Set(), broken: new Set(), running: 0, batches: [], fetched: [] })
})

it('fetches what is missing, twenty at a time, and shows how far it is', async () => {
  const shown: boolean[] = []
  const store = useDialogue()
  store.$onAction(({ name, args }) => name === 'setShowFileProgress' && shown.push(Boolean(args[0])))
  // `unknown` is no category and goods/0 is listed twice, so 45 + 1 files remain, in batches of
  // 20, 20 and 6.
  const list = { unknown: ['http://cdn/x'], goods: [...listOf(45), 'http://cdn/goods/0.png'], gift: ['http://cdn/gift/0.png'] }
  const done = await downloadAllFiles(list, 'a', rest)
  expect(done).toEqual({ success: true, newDownloadCount: 46, failCount: 0, totalFiles: 46 })
  expect(phone.batches).toEqual([20, 20, 6])
  expect(store.updateFileCurrent).toBe(100)
  expect([shown[0], shown.at(-1)]).toEqual([true, false])

  // The version stays the same, so the other 45 files are kept and one is fetched.
  phone.here.delete('_doc/goods/3.png')
  phone.batches = []
  expect(await downloadAllFiles(list, 'a', rest)).toMatchObject({ newDownloadCount: 1 })
  expect(store.showFileProgress).toBe(false)
})

it('fetches all of them anew when some have changed, and goes on where it was interrupted', async () => {
  const list = { goods: listOf(3) }
  await downloadAllFiles(list, 'a', rest)
  phone.broken.add('_doc/goods/1.png')
  // The new version empties the phone, and two of three files arrive. It is stored before the
  // fetching, so the next run with `b` keeps those two and asks for the third alone.
  expect(await downloadAllFiles(list, 'b', rest)).toMatchObject({ newDownloadCount: 2, failCount: 1 })
  phone.broken.clear()
  expect(await downloadAllFiles(list, 'b', rest)).toMatchObject({ newDownloadCount: 1 })
})

it('says when files could not be fetched, and fetches the others', async () => {
  phone.broken.add('_doc/goods/1.png')
  expect(await downloadAllFiles({ goods: listOf(3) }, 'a', rest)).toEqual({
    success: false,
    newDownloadCount: 2,
    failCount: 1,
    totalFiles: 3,
  })
})

it('knows the place of every file', () => {
  expect(plusLocalURL('avatarFrame', 'http://cdn/any/a.png')).toBe('local:_doc/goods/a.png')
  expect(plusLocalURL('goods', '/static/a.png')).toBe('/static/a.png')
  expect(plusLocalURL('goods', undefined)).toBeUndefined()
  expect(localFile('_doc/common/clickSound.mp3')).toBe('local:_doc/common/clickSound.mp3')
  expect(formatWebp('http://cdn/a.png')).toBe('http://cdn/a.png?imageMogr2/format/webp')
  expect(formatWebp('')).toBeFalsy()
})

it('fetches a picture once, however many ask, and falls back to its own address', async () => {
  // The query stays in the address that is fetched but not in the file's name. Both calls find
  // nothing here and share one download.
  const ask = () => plusLocalDownload('http://cdn/any/a.png?x=1')
  expect(await Promise.all([ask(), ask()])).toEqual(['local:_doc/custom/a.png', 'local:_doc/custom/a.png'])
  expect(phone.fetched).toEqual(['http://cdn/any/a.png?x=1'])
  expect(phone.batches).toEqual([1])
  phone.broken.add('_doc/custom/b.png')
  expect(await plusLocalDownload('http://cdn/b.png')).toBe('http://cdn/b.png')
})
