import { afterAll, expect, it } from 'vitest'
import '../operations'
import { createServer } from '../http/server'

const server = await createServer({ live: false })
afterAll(() => server.close())

it('lists files that are really there, and lets phones keep them', async () => {
  const { data } = (await server.inject('/sys/file')).json<{ data: Record<string, string[]> }>()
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
