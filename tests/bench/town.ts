/*
 * Measures the built service on a temporary data folder that one child process fills. The filling
 * has to end before the service opens the same folder; each start is killed once it says that it
 * is open, and a last child then times calls on the same data. The folder goes away even when a
 * step fails.
 */
import { fork } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { start } from './child'
import { about, figure } from './figures'

const ROUNDS = 5

/** Seconds until the built service is open to players. */
const opening = (data: string) =>
  new Promise<number>((done, fail) => {
    const began = performance.now()
    const service = fork('service/built/main.js', { env: { ...process.env, DATA: data, PORT: '0' }, execArgv: [], silent: true })
    let seconds: number | undefined
    service.stdout!.on('data', (told) => {
      if (!String(told).includes('is open')) return
      // Later output may match again before the process is gone; only the first match sets the
      // time.
      seconds ??= (performance.now() - began) / 1000
      service.kill('SIGKILL')
    })
    service.once('exit', () => (seconds === undefined ? fail(new Error('The service did not start')) : done(seconds)))
  })

/** How a town does that was lived in for years: 200,000 accounts, 100,000 games, 1,000,000 lines in the ledger and 20,000 works. */
export async function benchTown() {
  const data = mkdtempSync(join(tmpdir(), 'town-'))
  try {
    const filled = await start('bigTown.ts', { DATA: data, ROBOTS: '0' })
    await filled.end()
    about('A town of 200,000 accounts, 100,000 games, 1,000,000 lines in the ledger, 20,000 works')
    const times = []
    for (let round = 0; round < ROUNDS; round++) times.push(await opening(data))
    // The quickest start counts, since other work on the machine can only add time.
    figure('is open after', Math.min(...times), 's', 1)
    const asked = await start<Record<string, number>>('oldTown.ts', { DATA: data, ROBOTS: '0', CALLS: '0' })
    await asked.end()
    // Keeps the largest entry with its name: `{ a: 3, b: 7 }` gives `['b', 7]`. With no entries,
    // `reduce` throws.
    const [slowest, time] = Object.entries(asked.told).reduce((one, other) => (other[1] > one[1] ? other : one))
    figure(`longest call (${slowest})`, time, 'ms', 5)
  } finally {
    rmSync(data, { recursive: true, force: true })
  }
}
