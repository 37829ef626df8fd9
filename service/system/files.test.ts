/*
 * Checks how the server hands out files and the app's pages, by injecting requests instead of
 * opening a port. Importing the operations for their side effects comes first, since `/sys/file`
 * is answered by one of them. The first three tests share one server, and the last builds its own
 * around a temporary app folder.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { afterAll, expect, it, onTestFinished } from 'vitest'
import '../operations'
import { createServer } from '../http/server'
import { settings } from '../settings'

const server = await createServer({ live: false })
afterAll(() => server.close())

it('lists files that are really there, and lets phones keep them', async () => {
  const { data } = (await server.inject('/sys/file')).json<{ data: Record<string, string[]> }>()
  // Only the first file of each folder is fetched, which keeps the test quick. The address is part
  // of the comparison so that a failure names the file.
  for (const [first] of Object.values(data)) {
    const { statusCode, headers } = await server.inject(first!)
    expect([first, statusCode, headers['cache-control']]).toEqual([first, 200, expect.stringContaining('max-age=86400')])
  }
  expect(data.common).toContain('/common/clickSound.mp3')
})

it('gives out nothing beside them', async () => {
  for (const path of ['/common/../index.ts', '/common/%2e%2e/index.ts', '/common/..%2findex.ts', '/common/%', '/common/']) {
    expect((await server.inject(path)).statusCode, path).toBeGreaterThanOrEqual(400)
  }
})

it('sends a part of a sound to players that ask for one, and packed texts to whoever takes them', async () => {
  const whole = await server.inject('/common/clickSound.mp3')
  const part = await server.inject({ url: '/common/clickSound.mp3', headers: { range: 'bytes=10-19' } })
  // A range counts its last byte and `subarray` does not: 10-19 is ten bytes, hence 10 to 20 here.
  expect([part.statusCode, part.headers['content-range'], part.rawPayload]).toEqual([
    206,
    `bytes 10-19/${whole.rawPayload.length}`,
    whole.rawPayload.subarray(10, 20),
  ])

  const headers = { 'accept-encoding': 'gzip, br' }
  for (const url of ['/sys/file', '/emblem/1.svg']) {
    const plain = await server.inject(url)
    const packed = await server.inject({ url, headers })
    // Brotli must win although gzip is named first, and unpacking must give back exactly the plain
    // bytes.
    expect([url, packed.headers['content-encoding'], brotliDecompressSync(packed.rawPayload).equals(plain.rawPayload)]).toEqual([
      url,
      'br',
      true,
    ])
  }

  const url = '/svga/frame-moon.svga'
  const animation = await server.inject({ url, headers })
  // The same headers must leave an animation unpacked, byte for byte.
  expect(animation.headers['content-encoding']).toBeUndefined()
  expect(animation.rawPayload.equals((await server.inject(url)).rawPayload)).toBe(true)
})

it('opens the app at its door and at each of its pages, whether somebody takes packed files or not', async () => {
  const before = settings.app
  // The folder is set before `house` is created, so that the server finds these two pages from its
  // start.
  settings.app = mkdtempSync(join(tmpdir(), 'app-'))
  writeFileSync(join(settings.app, 'index.html'), 'for players')
  writeFileSync(join(settings.app, 'first.html'), 'for strangers')
  const house = await createServer({ live: false })
  // Runs after a failure too. The folder is removed while `settings.app` still names it, and the
  // old value returns last.
  onTestFinished(async () => {
    await house.close()
    rmSync(settings.app, { recursive: true })
    settings.app = before
  })
  const html = { accept: 'text/html' }
  for (const [url, headers, status] of [
    ['/', {}, 200],
    ['/?from=a-friend', { 'accept-encoding': 'gzip, br' }, 200],
    ['/pages/tabbar/index/index', html, 200],
    ['/static/art/gone.svg', {}, 404],
  ] as const)
    expect([url, (await house.inject({ url, headers })).statusCode]).toEqual([url, status])
  // The same address gives `first.html` without a session cookie and `index.html` with one.
  expect((await house.inject('/')).body).toBe('for strangers')
  expect((await house.inject({ url: '/', headers: { cookie: 'session=abc' } })).body).toBe('for players')
})
