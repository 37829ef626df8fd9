import { config } from '@/config'

/** A package that was not put in place, and why. */
export class Refused extends Error {
  constructor(readonly code: number) {
    super(`The package was refused: ${code}`)
  }
}

/** The installed app itself. */
interface Shell {
  version: string
  /** The link that opened the app last, or an empty text. */
  launchText(): string
  /**
   * Takes the app's own newer pages from this address, ready for the next start, and answers whether there were any.
   * A package that is not whole or not from the maker is `Refused`.
   */
  install(address: string): Promise<boolean>
  restart(): void
  /** Ends the app. A browser only closes what it opened as an app of its own. */
  quit(): void
  /** The system's page of what this app may do. A browser has none. */
  openSettings?(): void
  /** How phones get a whole new app: ready it, then hand it to the system or the store. A browser needs none. */
  installer?: { fetch(address: string): Promise<string>; open(place: string): Promise<void> }
}

/** A link made for the app carries a room, or a number of its own. Any other address just opens its page. */
export const isLink = (query: URLSearchParams) => query.has('roomId') || query.has('t')

/** The scripts of a page carry fingerprints: they tell one version of the app from another. */
const entryOf = (page: Document) => page.querySelector<HTMLScriptElement>('script[type=module][src]')?.getAttribute('src')

export const shell: Shell = {
  version: config.appVersion,
  launchText() {
    const opened = new URL(performance.getEntriesByType('navigation')[0]?.name ?? location.href)
    return isLink(opened.searchParams) ? opened.pathname + opened.search : ''
  },
  async install(address) {
    // In a browser, the maker is whoever holds the certificate of this address.
    const there = new URL(address, location.origin)
    if (there.origin !== location.origin) throw new Refused(403)
    const response = await fetch(there, { cache: 'no-store', headers: { accept: 'text/html' } })
    if (!response.ok) throw new Refused(response.status)
    const page = new DOMParser().parseFromString(await response.text(), 'text/html')
    return entryOf(page) !== entryOf(document)
  },
  restart: () => location.reload(),
  quit: () => close(),
}
