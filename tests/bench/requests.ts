import { start } from './child'
import type { BenchServer } from './server'

const ROUNDS = 3

async function perSecond({ port, cookie }: BenchServer, address: string) {
  const { told, end } = await start<number>('loader.ts', { PORT: String(port), ADDRESS: address, COOKIE: cookie })
  end()
  return told
}

/** How many start checks one core answers, beside a bare route of the same server that sends the same bytes. */
export async function benchRequests(server: BenchServer) {
  const best = { check: 0, bare: 0 }
  // In turns, so that whatever else this machine does slows both.
  for (let round = 0; round < ROUNDS; round++) {
    best.check = Math.max(best.check, await perSecond(server, server.path))
    best.bare = Math.max(best.bare, await perSecond(server, '/bare'))
  }
  console.log('Requests that one core answers in a second')
  console.log(`  sync/status       ${best.check}`)
  console.log(`  bare route        ${best.bare}`)
  console.log(`  share             ${(best.check / best.bare).toFixed(2)}   to reach: 0.50`)
}
