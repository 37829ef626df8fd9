import { createServer as createSecureServer } from 'node:https'
import { constants } from 'node:zlib'
import compress from '@fastify/compress'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest, type RawServerDefault } from 'fastify'
import { mountOperations } from './dispatch'
import { mountReview } from '../review'
import { mountOutbox } from '../outbox/page'
import type { Certificate } from '../lan/certificate'
import { mountConnections } from '../connections'
import { mountContestPage } from '../events/contestPage'
import { mountCashier } from '../money/cashier'
import { mountFigures } from '../monitor/figures'
import { mountHealth } from '../monitor/health'
import { settings } from '../settings'
import { listen } from '../socket'
import { report } from '../trouble'
import { mountUploads } from '../uploads/uploads'
import { speak } from '../voice/connection'
import { mountQuotas, weighed } from './quotas'
import { allowOrigins } from './origins'
import { mountFiles } from './static'
import { textsInForm, textsInJson } from './texts'

/** Room for a receipt or an edition. Reading much more would keep everybody else waiting. */
const LONGEST = 200_000
/** Bytes from which an answer is worth packing. */
const LARGE = 4096
/** Phones give up on a call after 100 seconds. */
const PATIENCE = 100_000

function refuse(error: { statusCode?: number }, { url }: FastifyRequest, reply: FastifyReply) {
  const status = error.statusCode ?? 500
  if (status >= 500) report(url, error)
  return reply
    .code(status)
    .send({ error: { errno: status, errmsg: '', usermsg: status < 500 ? '请求无法识别' : '服务开小差了，请稍后再试' } })
}

/** Operations check for themselves what comes in (`service/shapes.ts`): what would read other descriptions of it takes a tenth of the start. */
const noSchema = () => () => {
  throw new Error('No route has a schema')
}

/** The one door of the service: operations, files and the app itself. With a certificate it speaks https. */
export async function createServer({ certificate, live }: { live: boolean; certificate?: Certificate }): Promise<FastifyInstance> {
  const server = Fastify<RawServerDefault>({
    bodyLimit: LONGEST,
    requestTimeout: PATIENCE,
    trustProxy: settings.proxies.length ? settings.proxies : false,
    routerOptions: { caseSensitive: true, querystringParser: textsInForm },
    frameworkErrors: refuse,
    schemaController: { compilersFactory: { buildValidator: noSchema, buildSerializer: noSchema } },
    forceCloseConnections: true,
    ...(certificate && { serverFactory: (answer) => createSecureServer(certificate, answer) }),
  })
  server.setErrorHandler(refuse)
  server.removeAllContentTypeParsers()
  server.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, async (request: FastifyRequest, body: string) =>
    textsInForm(weighed(request, body)),
  )
  server.addContentTypeParser('application/json', { parseAs: 'string' }, async (request: FastifyRequest, body: string) =>
    textsInJson(weighed(request, body)),
  )

  // Animations are packed already: they would go out as they are, with the name of a packing that they don't have.
  server.addHook('onRoute', (route) => {
    if (route.url.startsWith('/svga/')) route.compress = false
  })
  await server.register(compress, {
    threshold: LARGE,
    customTypes: /^text\/|json|svg/,
    encodings: ['br', 'gzip'],
    brotliOptions: { params: { [constants.BROTLI_PARAM_QUALITY]: 4 } },
  })
  mountQuotas(server)
  allowOrigins(server)
  mountOperations(server)
  mountConnections(
    server,
    new Map([
      ['/wss/default.io', listen],
      ['/wss/voice', speak],
    ]),
    { live },
  )
  mountOutbox(server)
  mountReview(server)
  mountHealth(server)
  mountFigures(server)
  mountCashier(server)
  mountContestPage(server)
  mountUploads(server)
  await mountFiles(server, { live })
  return server
}
