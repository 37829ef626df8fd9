import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { start } from './child'
import type { CrowdRoom, Used } from './crowdServer'
import type { Heard } from './phones'

/** Each process of phones holds so many of them. */
const TOGETHER = 2500
/** Until all stories are on their way, and how long is measured. */
const BEFORE = 75
const SECONDS = 40

const sum = (all: Heard[], of: 'bytes' | 'news') => all.reduce((before, one) => before + one[of], 0)
const pause = (seconds: number) => new Promise((done) => setTimeout(done, seconds * 1000))

/** What it takes to carry so many players, who sit in rooms of twelve and play whole stories. */
export async function benchCrowd(players: number) {
  const data = mkdtempSync(join(tmpdir(), 'crowd-'))
  const service = await start<{ port: number; rooms: CrowdRoom[] }>('crowdServer.ts', {
    DATA: data,
    PLAYERS: String(players),
    ROBOTS: '0',
  })
  const { port, rooms } = service.told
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

    const times = heard.flatMap((one) => one.times).sort((a, b) => a - b)
    const within = (share: number) => (times[Math.floor(times.length * share)] ?? NaN).toFixed(0)
    const kBytes = ((sum(heard, 'bytes') - sum(before.heard, 'bytes')) / players / 1000 / seconds) * 60
    const disk = ((used.disk - before.used.disk) / players / 1_000_000 / seconds) * 3600
    console.log(`${players} players in rooms of twelve, with whole stories`)
    const news = (sum(heard, 'news') - sum(before.heard, 'news')) / seconds
    console.log(`  in a second       ${(times.length / seconds).toFixed(0)} answers, ${news.toFixed(0)} news`)
    console.log(`  share of a core   ${((used.cpu - before.used.cpu) / seconds / 10).toFixed(0)} %   to reach: below 100`)
    console.log(`  answers within    ${within(0.5)}, ${within(0.95)}, ${within(0.99)} ms for 50, 95, 99 of 100   to reach: 20 for 95`)
    console.log(`  to each phone     ${kBytes.toFixed(0)} kB a minute   to reach: 60`)
    console.log(`  to the disk       ${disk.toFixed(2)} MB an hour for each player   to reach: 1.00\n`)
  } finally {
    for (const { end } of [...phones, service]) end()
    rmSync(data, { recursive: true, force: true })
  }
}
