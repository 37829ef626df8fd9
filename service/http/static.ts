import { readdirSync } from 'node:fs'
import { join, resolve, sep } from 'node:path'
import statics, { type FastifyStaticOptions } from '@fastify/static'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { tokenOf } from '../accounts/sessions'
import { settings } from '../settings'
import { filesFolder } from '../system/files'

/** Names with a fingerprint never change; pictures and sounds hardly ever; everything else is asked for again, cheaply. */
const FOREVER = 'public, max-age=31536000, immutable'
const LONG = 'public, max-age=86400, stale-while-revalidate=31536000'
const CHECK = 'no-cache'
const keeping: [folder: string, keep: string][] = [
  [join(settings.app, 'assets'), FOREVER],
  [join(settings.app, 'static'), LONG],
  [filesFolder, LONG],
]

/** Nothing is here. */
class Missing extends Error {
  readonly statusCode = 404
}

const sending = {
  index: false,
  preCompressed: true,
  cacheControl: false,
  setHeaders(answer, path) {
    const keep = keeping.find(([folder]) => path.startsWith(folder + sep))?.[1] ?? CHECK
    for (const [name, value] of Object.entries({ 'cache-control': keep, 'x-content-type-options': 'nosniff', vary: 'accept-encoding' }))
      answer.setHeader(name, value)
  },
} satisfies Partial<FastifyStaticOptions>

/** Every page of the app is one document. A stranger's brings along what the phones of players keep. */
const sendApp = ({ headers }: FastifyRequest, reply: FastifyReply) => reply.sendFile(tokenOf(headers.cookie) ? 'index.html' : 'first.html')

/** Pictures, sounds, and the built app; or, while developing, its sources, changed live. The build has packed its texts; players of sounds may ask for a part. */
export async function mountFiles(server: FastifyInstance, { live }: { live: boolean }) {
  for (const folder of readdirSync(filesFolder))
    await server.register(statics, { ...sending, root: join(filesFolder, folder), prefix: `/${folder}/`, decorateReply: false })
  if (live) return mountSources(server)
  await server.register(statics, { ...sending, root: settings.app })
  server.get('/', sendApp)
  server.setNotFoundHandler((request, reply) => {
    // A missing picture or call is no page.
    if (!request.headers.accept?.includes('text/html')) throw new Missing()
    return sendApp(request, reply)
  })
}

async function mountSources(server: FastifyInstance) {
  const { createServer } = await import('vite')
  // Everybody on the network can ask for files. They get what the app is made of, and never the players' data.
  const fs = { allow: ['app', 'protocol', 'node_modules'].map((folder) => resolve(folder)) }
  const vite = await createServer({ server: { middlewareMode: true, hmr: { server: server.server }, fs }, appType: 'spa' })
  server.setNotFoundHandler((request, reply) => {
    reply.hijack()
    vite.middlewares(request.raw, reply.raw)
  })
  // Its lines to browsers would keep the server open.
  server.addHook('preClose', () => vite.close())
}
