/**
 * Lets the app start without a network, and answers with the files that it keeps. Pages come from the network whenever
 * there is one, so nobody is left on an old version; replies of the service are never kept.
 */

/** Filled in by the build: its fingerprint, what the first page needs, and every other script and style. */
declare const VERSION_MARK: string
declare const FIRST_FILES: string[]
declare const OTHER_FILES: string[]

interface WorkerEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}
interface FetchEvent extends WorkerEvent {
  request: Request
  respondWith(answer: Promise<Response>): void
}
interface NotificationClick extends WorkerEvent {
  notification: Notification
}
const worker = globalThis as unknown as {
  skipWaiting(): Promise<void>
  clients: {
    claim(): Promise<void>
    matchAll(which: { type: 'window' }): Promise<{ focus(): Promise<unknown> }[]>
    openWindow(address: string): Promise<unknown>
  }
  addEventListener<E extends WorkerEvent>(name: string, listener: (event: E) => void): void
}

const OWN = `app ${VERSION_MARK}`
const PAGE = '/'
/** Only whoever asks for a page gets one. */
const pageItself = new Request(PAGE, { headers: { accept: 'text/html' } })

worker.addEventListener('install', (event) =>
  event.waitUntil(
    caches
      .open(OWN)
      .then((cache) => cache.addAll([pageItself, ...FIRST_FILES]))
      .then(() => worker.skipWaiting()),
  ),
)

/** The version before stays as well: a page that is still open may need more of it. */
worker.addEventListener('activate', (event) =>
  event.waitUntil(
    caches
      .keys()
      .then((names) => names.filter((name) => name.startsWith('app ')).slice(0, -2))
      .then((old) => Promise.all(old.map((name) => caches.delete(name))))
      .then(() => worker.clients.claim()),
  ),
)

/** The app says that it is at rest: the other pages are fetched, so that they open at once, and without a network. */
worker.addEventListener('message', (event) =>
  event.waitUntil(
    caches.open(OWN).then(async (cache) => {
      for (const file of OTHER_FILES) if (!(await cache.match(file))) await cache.add(file)
    }),
  ),
)

/** A notification that is tapped brings the app back. */
worker.addEventListener('notificationclick', (event: NotificationClick) => {
  event.notification.close()
  event.waitUntil(worker.clients.matchAll({ type: 'window' }).then(([open]) => (open ? open.focus() : worker.clients.openWindow(PAGE))))
})

const page = async (request: Request) => {
  const answer = await fetch(request).catch(() => undefined)
  if (answer && answer.status < 500) return answer
  return (await (await caches.open(OWN)).match(PAGE)) ?? answer ?? Response.error()
}

/**
 * The copy that the phone has, be it only in the browser's own memory. Where the newest one is asked for, as by a reload,
 * it stands in while there is no network: a browser never asks again for a script that failed.
 */
const file = async (request: Request) => {
  // Scripts name where they are asked from, and the copy was fetched without that: it is the same file.
  const copy = await caches.match(request, { ignoreVary: true })
  if (copy && request.cache !== 'no-cache') return copy
  return fetch(request).catch(() => copy ?? fetch(request.url, { cache: 'force-cache' }))
}

/** Pictures of the app: from the network, which mostly means from the browser's own memory, or else the last copy. */
const picture = async (request: Request) => {
  const cache = await caches.open(OWN)
  const answer = await fetch(request).catch(() => undefined)
  if (!answer?.ok) return (await cache.match(request)) ?? answer ?? Response.error()
  void cache.put(request, answer.clone())
  return answer
}

worker.addEventListener('fetch', (event: FetchEvent) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (request.method !== 'GET' || request.headers.has('range')) return
  if (request.mode === 'navigate') event.respondWith(page(request))
  else if (origin !== location.origin) return
  else if (pathname.startsWith('/static/')) event.respondWith(picture(request))
  else if (/\.(js|css|webp|png|jpe?g|svg|mp3|wav|svga)$/.test(pathname)) event.respondWith(file(request))
})
