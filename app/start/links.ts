import { config } from '@/config'

/** What a link from outside asks for. `t` names the link: the same one, opened again, carries the same number. */
export type Link = { t?: number } & ({ roomId: number } | { page: string })

/** Our own addresses: a page may be told to show what lies there. */
const ours = new Set([location.origin, config.host, config.imHost, config.musicUrl].map((address) => new URL(address).origin))

/** A room is entered by its number, never by the address of its page. Its lesson is a page like any other. */
const closed = /^\/pages\/game\/(?!\w+\/tutorial$)/i

/** Plain words resolve to our own address; whatever a browser takes for another one must be ours as well. */
const isSafe = (value: string) => URL.canParse(value, location.origin) && ours.has(new URL(value, location.origin).origin)

/** Whether a link from outside may open this page with this query. */
export const isOpenToLinks = (path: string, query: URLSearchParams) => !closed.test(path) && [...query.values()].every(isSafe)

/** Reads the text that opened the app. What is neither a room nor a page that links may open is nothing. */
export function readLink(text: string): Link | undefined {
  const [before = '', after] = text.split(/\?(.*)/s)
  const query = new URLSearchParams(after ?? (before.startsWith('/') ? '' : before))
  const t = Number(query.get('t')) || undefined
  if (query.has('roomId')) return { roomId: Number(query.get('roomId')) || 0, t }
  if (!before.startsWith('/pages/') || !isOpenToLinks(before, query)) return undefined
  query.delete('t')
  return { page: query.size ? `${before}?${query}` : before, t }
}
