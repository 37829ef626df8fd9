/*
 * Measures what the built service uses and how fast it answers under many players. One child
 * process fills a data folder with rooms, a second runs the service on that folder, and more
 * children act as the phones, each with its share of the rooms in a JSON file. After a wait, two
 * readings enclose the measured time, and running totals such as `cpu` and `bytes` count only by
 * their difference.
 */
import { fork } from 'node:child_process'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { asking, start } from './child'
import { about, figure } from './figures'
import type { CrowdRoom } from './crowdRooms'
import type { Heard } from './phones'

/** Each process of phones holds so many of them. */
const TOGETHER = 2500
/** Until all stories are on their way, and how long is measured. */
const BEFORE = 75
const SECONDS = 40

const sum = (all: Heard[], of: 'there' | 'bytes' | 'changesHeard') => all.reduce((before, one) => before + one[of], 0)
/**
 * Expects an ascending list: of 200 values, a share of 0.95 picks index 190. An empty list gives
 * NaN.
 */
const within = (all: number[], share: number) => all[Math.floor(all.length * share)] ?? NaN
const pause = (seconds: number) => new Promise((done) => setTimeout(done, seconds * 1000))

/** What the service has used until now: milliseconds of a core, and bytes handed to the disk. */
interface Used {
  cpu: number
  disk: number
}

const freePort = () =>
  new Promise<number>((found) => {
    // Port 0 lets the system choose a free one. The probe is closed before the number is handed
    // on, so that the service can listen there.
    const probe = createServer().listen(0, () => {
      const { port } = probe.address() as AddressInfo
      probe.close(() => found(port))
    })
  })

/** The built service on this data, as whoever runs it would start it. */
async function openService(data: string) {
  const port = await freePort()
  const service = fork('service/built/main.js', {
    env: { ...process.env, DATA: data, PORT: String(port), HOST: '127.0.0.1', ROBOTS: '0' },
    // As the README advises for so many.
    execArgv: ['--max-semi-space-size=64', '--import', new URL('./usage.js', import.meta.url).href],
    stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
  })
  // The first output may be something else, so this waits for the words that announce the open
  // service.
  await new Promise<void>((done) => service.stdout!.on('data', (told) => String(told).includes('is open') && done()))
  return { port, ...asking(service) }
}

/** What it takes to carry so many players, who sit in rooms of twelve and play whole stories. */
export async function benchCrowd(players: number) {
  const data = mkdtempSync(join(tmpdir(), 'crowd-'))
  const filled = await start<CrowdRoom[]>('crowdRooms.ts', { DATA: data, PLAYERS: String(players), ROBOTS: '0' })
  const rooms = filled.told
  // The process that filled the folder must be gone before the service opens the same data.
  await filled.end()
  const service = await openService(data)
  const { port } = service
  // Rooms stay whole: 2500 / 12 is rounded up to 209 rooms, so a full process holds 2508 phones.
  const each = Math.ceil(TOGETHER / 12)
  const phones: Awaited<ReturnType<typeof start>>[] = []
  try {
    for (let first = 0; first < rooms.length; first += each) {
      const file = join(data, `phones-${first}.json`)
      writeFileSync(file, JSON.stringify({ port, rooms: rooms.slice(first, first + each) }))
      phones.push(await start('phones.ts', { ROOMS: file }))
    }
    const measure = async () => ({ used: await service.ask<Used>(), heard: await Promise.all(phones.map((phone) => phone.ask<Heard>())) })
    await pause(BEFORE)
    const before = await measure()
    const began = performance.now()
    await pause(SECONDS)
    const { used, heard } = await measure()
    const seconds = (performance.now() - began) / 1000

    const sorted = (of: 'times' | 'delays') => heard.flatMap((one) => one[of]).sort((a, b) => a - b)
    const [times, delays] = [sorted('times'), sorted('delays')]
    const perSecond = (of: 'bytes' | 'changesHeard') => (sum(heard, of) - sum(before.heard, of)) / seconds
    about(`${players} players in rooms of twelve, with whole stories`)
    figure('players there from the beginning', sum(before.heard, 'there'), '', Math.floor(players / 12) * 12, true)
    figure('answers a second', times.length / seconds, '')
    figure('changes heard a second', perSecond('changesHeard'), '')
    // Milliseconds of a core per second, divided by 10, are percent: 20,000 ms in 40 seconds give
    // 50.
    figure('share of a core', (used.cpu - before.used.cpu) / seconds / 10, '%', 100)
    figure('half of all answers within', within(times, 0.5), 'ms')
    figure('95 of 100 answers within', within(times, 0.95), 'ms', 20)
    figure('95 of 100 words are heard within', within(delays, 0.95), 'ms')
    figure('to each phone in a minute', (perSecond('bytes') / players / 1000) * 60, 'kB', 60)
    figure('to the disk in an hour, each player', ((used.disk - before.used.disk) / players / 1_000_000 / seconds) * 3600, 'MB', 1)
  } finally {
    // Runs after a failure too, and ends whichever phone processes had started by then.
    for (const { end } of [...phones, service]) end()
    rmSync(data, { recursive: true, force: true })
  }
}
