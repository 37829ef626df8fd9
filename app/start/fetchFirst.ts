import { reach, whenReached } from '@/connection'
import { pause } from '@/utils/time'

/** How often a file is asked for, and the pause in between: a short gap in the network passes unseen. */
const TRIES = 10
const AGAIN = 500

/** What travels along with the document. */
const first = new Set([...document.querySelectorAll('[href], [src]')].map((file) => file.getAttribute('href') ?? file.getAttribute('src')))
const arrivals = new Map<string, Promise<unknown>>()

async function fetchFile(address: string) {
  for (let tries = 1; ; tries++) {
    const answer = await fetch(address).catch(() => undefined)
    // Only a file that has arrived as a whole is there for the browser to import.
    if (answer?.ok && (await answer.blob().catch(() => undefined))) return
    if (answer && answer.status < 500 && !answer.ok) {
      dispatchEvent(new Event('outdated'))
      throw new Error(`${address} is gone`)
    }
    void reach()
    if (tries === TRIES) throw new Error(`${address} did not arrive`)
    await pause(AGAIN)
  }
}

/** The page must not be seen before its styles are there. They stand behind those of the app, which come first everywhere. */
const apply = (address: string) =>
  new Promise<void>((done, fail) => {
    if (document.querySelector(`:is(style, [rel=stylesheet])[href="${address}"]`)) return done()
    const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', href: address, crossOrigin: '' })
    link.addEventListener('load', () => done())
    link.addEventListener('error', () => {
      link.remove()
      fail(new Error(`${address} did not arrive`))
    })
    document.body.append(link)
  })

/** What the phone keeps is answered by the worker, whatever the network does. */
const isKept = async (address: string) => Boolean(navigator.serviceWorker?.controller && (await caches.match(address)))

/** Has the browser read a script together with all others that it will be asked for, not one after another. */
const preload = (address: string) =>
  document.head.append(Object.assign(document.createElement('link'), { rel: 'modulepreload', href: address, crossOrigin: '' }))

async function bring(address: string) {
  try {
    // Styles that got lost can be asked for again, unlike scripts.
    if (address.endsWith('.css')) await apply(address).catch(() => fetchFile(address).then(() => apply(address)))
    else if (first.has(address)) return
    else if (await isKept(address)) preload(address)
    else await fetchFile(address)
  } catch (error) {
    arrivals.delete(address)
    throw error
  }
}

function bringOnce(file: string) {
  const address = `/${file}`
  const arrival = arrivals.get(address) ?? bring(address)
  arrivals.set(address, arrival)
  return arrival
}

/** The browser has asked for a file anew all the same, and got nothing. Only a fresh page asks again: once, lest a broken file begin it for ever. */
async function beginAnew(file = '') {
  const key = `lost ${file}`
  if (sessionStorage.getItem(key)) return
  sessionStorage.setItem(key, 'true')
  await whenReached()
  location.reload()
}

/**
 * Stands before every `import()` of the built app. A module that a browser could not fetch is never asked for again,
 * so everything that it needs is fetched first, unless the phone keeps it, and it is imported once that is here.
 */
export async function fetchFirst<Module>(load: () => Promise<Module>, files: string[] = []): Promise<Module> {
  await Promise.all(files.map(bringOnce))
  return load().catch((error) => {
    void beginAnew(files[0])
    throw error
  })
}
