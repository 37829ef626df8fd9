import { createServer as createSecureServer } from 'node:https'
import Fastify, { type FastifyInstance, type RawServerDefault } from 'fastify'
import { mountOperations } from './dispatch'
import { fileFolders } from '../system/files'
import { mountOutbox } from '../outbox/page'
import type { Certificate } from '../lan/certificate'
import { mountCashier } from '../money/cashier'
import { mountSocket } from '../socket'
import { mountUploads } from '../uploads/uploads'
import { mountVoice } from '../voice/line'
import { mountStatic, serveFolder } from './static'

/** The one door of the service: operations, files and the app itself. With a certificate it speaks https. */
export async function createServer({ certificate, ...options }: { live: boolean; certificate?: Certificate }): Promise<FastifyInstance> {
  const server = Fastify<RawServerDefault>({
    bodyLimit: 1_000_000,
    // A proxy on this machine tells whom it speaks for; nobody else is believed.
    trustProxy: 'loopback',
    routerOptions: { caseSensitive: true },
    forceCloseConnections: true,
    ...(certificate && { serverFactory: (answer) => createSecureServer(certificate, answer) }),
  })
  server.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(body as string))),
  )
  server.setErrorHandler((error: { statusCode?: number }, _request, reply) => {
    const status = error.statusCode ?? 500
    if (status >= 500) console.error(error)
    return reply.code(status).send({ error: { errno: status, errmsg: '', usermsg: status < 500 ? '请求无法识别' : '服务开小差了，请稍后再试' } })
  })
  mountOperations(server)
  mountSocket(server)
  mountVoice(server)
  mountOutbox(server)
  mountCashier(server)
  mountUploads(server)
  for (const { name, path } of fileFolders) serveFolder(server, `/${name}/`, path)
  await mountStatic(server, options)
  return server
}
