import type { IncomingHttpHeaders } from 'node:http'
import type { FastifyInstance } from 'fastify'
import { settings } from '../settings'

/** The app may be served from another address than the service. Pages of any other are strangers, also those of a neighbouring port. */
const isAllowed = (origin: string | undefined) => origin !== undefined && settings.origins.includes(origin)

/**
 * Whether a request may use the player's session. The browser tells which page it comes from; a picture or a link that
 * somebody else put there would bring the session along. Programs and older browsers tell nothing.
 */
export const isFromApp = ({ origin, 'sec-fetch-site': site, 'sec-fetch-mode': mode }: IncomingHttpHeaders) =>
  mode !== 'navigate' && (site === undefined || site === 'same-origin' || site === 'none' || isAllowed(origin))

/** Whether a lasting connection comes from a page of the app, which it names in an older way. */
export const isSocketFromApp = ({ origin, host }: IncomingHttpHeaders) =>
  origin === undefined || isAllowed(origin) || (URL.canParse(origin) && new URL(origin).host === host)

/** Lets pages of the named addresses read what the service answers them. */
export function allowOrigins(server: FastifyInstance) {
  if (!settings.origins.length) return
  server.addHook('onRequest', ({ method, headers: { origin } }, reply, next) => {
    reply.header('vary', 'accept-encoding, origin')
    if (!isAllowed(origin)) return next()
    reply.headers({
      'access-control-allow-origin': origin,
      'access-control-allow-credentials': 'true',
      'access-control-expose-headers': 'x-now',
    })
    if (method !== 'OPTIONS') return next()
    reply.code(204).headers({ 'access-control-allow-headers': 'content-type', 'access-control-max-age': 86_400 }).send()
  })
}
