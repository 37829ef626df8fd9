/*
 * Starts the service as a child process with one unusable setting per case, and expects status 1
 * and a single line on stderr. The port and the folder in use are held by this process itself
 * until all cases are done.
 */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { afterAll, expect, it } from 'vitest'
import { claim } from './data/folder'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const other = createServer().listen(0)
const used = mkdtempSync(join(tmpdir(), 'used-'))
claim(used)
afterAll(() => {
  other.close()
  rmSync(used, { recursive: true })
})

it.concurrent.each([
  ['a port that another program has', () => ({ PORT: String((other.address() as AddressInfo).port) }), 'is taken'],
  ['a port that is no number', () => ({ PORT: 'web' }), 'PORT has to be a number, but it is "web".'],
  ['a proxy that is no address', () => ({ PROXY: '127.0.0.1, nginx' }), '"nginx" is none'],
  ['a folder that another service uses', () => ({ DATA: used }), 'another Quelmora is running on it'],
  ['a folder that is a file', () => ({ DATA: here('main.ts') }), "main.ts can't be used"],
])(
  'does not start with %s, and says so in a sentence',
  async (_what, env, says) => {
    const child = spawn(process.execPath, ['--import', 'tsx', here('main.ts')], { env: { ...process.env, ROBOTS: '0', ...env() } })
    let told = ''
    child.stderr.on('data', (text) => (told += text))
    // Waits for close, not exit: by then stderr has ended and `told` is complete.
    const [status] = await once(child, 'close')
    // Without the last line break a sentence splits into one entry; a stack trace would give
    // several.
    expect([status, told.trim().split('\n')]).toEqual([1, [expect.stringContaining(says)]])
  },
  30_000,
)
