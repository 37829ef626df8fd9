import * as API from '@/api'
import { quietly } from '@/api/granted'
import { files, type Resource } from '@/platform/files'
import { savesData } from '@/start/rest'
import { useDialogue } from '@/store/dialogue'
import { useDownload } from '@/store/download'
import { pause } from '@/utils/time'
import { categories, type Category, fetchOnce, resource } from './cache'

/** How many files are asked for together. */
const BATCH = 20
/** From this many on, the player sees how far it is. */
const MANY = 10

interface RunResult {
  success: boolean
  newDownloadCount: number
  failCount: number
  totalFiles: number
}

/** Fetches every listed file that is not here yet. Before each batch it waits until it disturbs nobody. */
export async function downloadAllFiles(
  list: Record<string, string[]>,
  version: string,
  atRest: () => Promise<unknown>,
): Promise<RunResult> {
  const download = useDownload()
  // Some were drawn or recorded anew under the names that they had. Whoever closes the app meanwhile goes on from there.
  if (version !== download.staticVersion) {
    await files.clear()
    download.setStaticVersion(version)
  }
  const listed = categories.flatMap((category) => (list[category] ?? []).map((url) => resource(category, url)))
  const wanted = [...new Map(listed.map((file) => [file.path, file])).values()]
  const missing: Resource[] = []
  for (const file of wanted) if (!(await files.exists(file))) missing.push(file)

  const store = useDialogue()
  const result = { newDownloadCount: 0, failCount: 0 }
  const fetchOne = async (file: Resource) => {
    try {
      await fetchOnce(file)
      result.newDownloadCount++
      store.setUpdateFileCurrent(Math.round((100 * (wanted.length - missing.length + result.newDownloadCount)) / wanted.length))
    } catch {
      // The next start tries again; until then the file is fetched when it is needed.
      result.failCount++
    }
  }

  for (let at = 0; at < missing.length; at += BATCH) {
    await atRest()
    store.setShowFileProgress(missing.length >= MANY)
    await Promise.all(missing.slice(at, at + BATCH).map(fetchOne))
  }
  store.setShowFileProgress(false)
  download.setHasAllFiles(!result.failCount)
  return { ...result, success: !result.failCount, totalFiles: wanted.length }
}

/** The room itself and its voices come first: so many milliseconds pass before the first of its sounds, and between two. */
const START = 3000
const GAP = 300

/** Fetches what is missing of one kind, one file after the other, for whoever came into a room before the app was at rest. */
export async function downloadCategoryFiles(category: Category) {
  if (savesData() || useDownload().hasAllFiles) return
  await pause(START)
  const reply = await quietly(API.myCommon.getSysFile())
  for (const url of reply?.data?.[category] ?? []) {
    const file = resource(category, url)
    if (await files.exists(file)) continue
    await fetchOnce(file).catch(() => {})
    await pause(GAP)
  }
}
