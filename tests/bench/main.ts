import { start } from './child'
import { benchCrowd } from './crowd'
import { benchFirstPage } from './firstPage'
import { benchGifts } from './gifts'
import { benchRequests } from './requests'
import { benchRobots } from './robots'
import { benchRoom } from './room'
import type { BenchServer } from './server'

/** Robots play thousands of games, which takes minutes: only when asked for. */
if (process.argv[2] === 'robots') {
  await benchRobots(Number(process.argv[3] ?? 400))
  process.exit()
}

/** Prints how fast the app starts and the service answers. Nothing fails here: the figures are for people. */
const { told: server, end } = await start<BenchServer>('server.ts', { DATA: ':memory:', CALLS: '0' })
try {
  await benchFirstPage(server)
  await benchRoom(server)
  await benchGifts(server)
  await benchRequests(server)
} finally {
  end()
}
for (const players of [1000, 10_000]) await benchCrowd(players)
