import { files, type Resource } from '@/platform/files'
import { useDialogue } from '@/store/dialogue'
import { categories, fetchOnce, resource } from './cache'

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

/** Fetches every listed file that is not here yet, or all of them `anew`. Before each batch it waits until it disturbs nobody. */
export async function downloadAllFiles(list: Record<string, string[]>, atRest: () => Promise<unknown>, anew = false): Promise<RunResult> {
  const listed = categories.flatMap((category) => (list[category] ?? []).map((url) => resource(category, url)))
  const wanted = [...new Map(listed.map((file) => [file.path, file])).values()]
  const missing: Resource[] = []
  for (const file of wanted) if (anew || !(await files.exists(file))) missing.push(file)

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
  return { ...result, success: !result.failCount, totalFiles: wanted.length }
}
