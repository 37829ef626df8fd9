/** A file that the app keeps: where it comes from, and its place on the phone. */
export interface Resource {
  url: string
  path: string
}

/** Files that stay on the phone between runs. */
export interface Files {
  exists(file: Resource): Promise<boolean>
  /** Fetches the newest file and puts it in place once all of it is here. Fails with the HTTP status, or 0 without an answer. */
  download(file: Resource): Promise<void>
  /** What pictures and sounds take as their source. */
  address(file: Resource): string
  /** Removes all of them. */
  clear(): Promise<unknown>
}

class DownloadFailed extends Error {
  constructor(readonly status: number) {
    super(`下载失败: ${status}`)
  }
}

/**
 * A browser keeps copies under the address that they came from, and the service worker answers with them.
 * So a source works whether its copy is here or not, and where a browser keeps no copies at all.
 */
const NAME = 'files'
const copies = () => (globalThis.caches ? caches.open(NAME).catch(() => undefined) : Promise.resolve(undefined))

/** Few at a time, so that rooms and pages always find a free connection. */
const LANES = 2
let busy = 0
const queue: (() => void)[] = []

async function inLane<T>(work: () => Promise<T>): Promise<T> {
  if (busy >= LANES) await new Promise<void>((next) => queue.push(next))
  else busy++
  try {
    return await work()
  } finally {
    const next = queue.shift()
    if (next) next()
    else busy--
  }
}

export const files: Files = {
  exists: async ({ url }) => Boolean(await (await copies())?.match(url)),
  download: ({ url }) =>
    inLane(async () => {
      const response = await fetch(url, { priority: 'low', cache: 'no-cache' }).catch(() => undefined)
      if (response?.status !== 200) throw new DownloadFailed(response?.status ?? 0)
      // A copy is kept whole or not at all; a full disk only means that there is none.
      const whole = await response.blob().catch(() => {
        throw new DownloadFailed(0)
      })
      const kept = await copies()
      await kept?.put(url, new Response(whole, { headers: response.headers })).catch(() => {})
    }),
  address: ({ url }) => url,
  clear: async () => globalThis.caches?.delete(NAME).catch(() => {}),
}
