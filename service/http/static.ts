import { createHash } from 'node:crypto'
import { readFile, stat } from 'node:fs/promises'
import { extname, join, normalize, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { settings } from '../settings'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.mp3': 'audio/mpeg',
  '.wav': 'audio/wav',
  '.woff2': 'font/woff2',
  '.svga': 'application/octet-stream',
}
const packs = new Set(['.html', '.js', '.css', '.json', '.webmanifest', '.svg'])
const compress = promisify(brotliCompress)

interface Kept {
  body: Buffer
  packed?: Buffer
  type: string
  tag: string
  changed: number
}
const kept = new Map<string, Promise<Kept>>()

const pack = (body: Buffer) => compress(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 10 } })

async function load(path: string, changed: number): Promise<Kept> {
  const body = await readFile(path)
  const extension = extname(path)
  // The build has packed its own files already.
  const packed = packs.has(extension) && body.length > 800 ? await readFile(`${path}.br`).catch(() => pack(body)) : undefined
  return {
    body,
    packed,
    changed,
    type: types[extension] ?? 'application/octet-stream',
    tag: `"${createHash('sha1').update(body).digest('base64url').slice(0, 16)}"`,
  }
}

/** The file, packed once and kept in memory until it changes on the disk. */
async function fileAt(path: string): Promise<Kept | undefined> {
  const info = await stat(path).catch(() => undefined)
  if (!info?.isFile()) return undefined
  const known = await kept.get(path)?.catch(() => undefined)
  if (known?.changed === info.mtimeMs) return known
  const fresh = load(path, info.mtimeMs)
  kept.set(path, fresh)
  return fresh
}

/** Names with a fingerprint never change; pictures and sounds hardly ever; everything else is asked for again, cheaply. */
const FOREVER = 'public, max-age=31536000, immutable'
const LONG = 'public, max-age=86400, stale-while-revalidate=31536000'
const CHECK = 'no-cache'

async function send(request: FastifyRequest, reply: FastifyReply, file: Kept, keep: string) {
  reply.header('cache-control', keep).header('etag', file.tag).header('x-content-type-options', 'nosniff').type(file.type)
  if (request.headers['if-none-match'] === file.tag) return reply.code(304).send()
  if (file.packed && request.headers['accept-encoding']?.includes('br')) {
    return reply.header('content-encoding', 'br').header('vary', 'accept-encoding, origin').send(file.packed)
  }
  return reply.send(file.body)
}

/** Nothing is here. */
class Missing extends Error {
  readonly statusCode = 404
}

/** Serves a folder under a prefix. A path can't lead out of its folder. */
export function serveFolder(server: FastifyInstance, prefix: string, folder: string, keep = LONG) {
  server.get(`${prefix}*`, async (request, reply) => {
    const wanted = normalize(join(folder, (request.params as { '*': string })['*']))
    const file = wanted.startsWith(resolve(folder) + sep) ? await fileAt(wanted) : undefined
    if (!file) throw new Missing()
    return send(request, reply, file, keep)
  })
}

/** The built app; or, while developing, the sources, changed live. */
export async function mountStatic(server: FastifyInstance, { live }: { live: boolean }) {
  if (live) {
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
    return
  }
  const dist = settings.app
  serveFolder(server, '/assets/', join(dist, 'assets'), FOREVER)
  serveFolder(server, '/static/', join(dist, 'static'))
  server.setNotFoundHandler(async (request, reply) => {
    const path = decodeURI(request.url.split('?', 1)[0]!)
    const wanted = normalize(join(dist, path))
    const file = wanted.startsWith(dist + sep) ? await fileAt(wanted) : undefined
    if (file) return send(request, reply, file, CHECK)
    // Every page of the app is one document; a missing picture or call is not.
    const page = path === '/' || request.headers.accept?.includes('text/html') ? await fileAt(join(dist, 'index.html')) : undefined
    if (!page) throw new Missing()
    return send(request, reply, page, CHECK)
  })
}
