import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { fileURLToPath } from 'node:url'
import { afterAll, expect, it } from 'vitest'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const other = createServer().listen(0)
afterAll(() => void other.close())

it.concurrent.each([
  ['a port that another program has', () => ({ PORT: String((other.address() as AddressInfo).port) }), 'is taken'],
  ['a port that is no number', () => ({ PORT: 'web' }), 'PORT has to be a number, but it is "web".'],
  ['a proxy that is no address', () => ({ PROXY: '127.0.0.1, nginx' }), '"nginx" is none'],
  ['a folder that is a file', () => ({ DATA: here('main.ts') }), "main.ts can't be used"],
])('does not start with %s, and says so in a sentence', async (_what, env, says) => {
  const child = spawn(process.execPath, ['--import', 'tsx', here('main.ts')], { env: { ...process.env, ROBOTS: '0', ...env() } })
  let told = ''
  child.stderr.on('data', (text) => (told += text))
  const [status] = await once(child, 'close')
  expect([status, told.trim().split('\n')]).toEqual([1, [expect.stringContaining(says)]])
}, 30_000)
