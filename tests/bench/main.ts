import { start } from './child'
import { benchCrowd } from './crowd'
import { conclude } from './figures'
import { benchFirstPage } from './firstPage'
import { benchGifts } from './gifts'
import { benchHome } from './home'
import { benchRequests } from './requests'
import { benchRobots } from './robots'
import { benchRoom } from './room'
import type { BenchServer } from './server'
import { benchTown } from './town'

/** With the service that it needs: players have limits, but not the one who asks as often as the machine can answer. */
const withServer =
  (bench: (server: BenchServer) => Promise<void>, env: Record<string, string> = {}) =>
  async () => {
    const { told, end } = await start<BenchServer>('server.ts', { DATA: ':memory:', ...env })
    await bench(told).finally(end)
  }

/** Each player's connection is an open file, and so are the calls of their phones: 20,000 if the machine allows so many. */
function mostPlayers() {
  const { userLimits } = process.report.getReport() as { userLimits: { open_files: { soft: number | 'unlimited' } } }
  const files = userLimits.open_files.soft
  return files === 'unlimited' ? 20_000 : Math.min(20_000, files - 2000)
}

const benches: Record<string, () => Promise<void>> = {
  'sign-in': withServer(benchFirstPage),
  home: withServer(benchHome),
  room: withServer(benchRoom),
  gifts: withServer(benchGifts),
  town: benchTown,
  answers: withServer(benchRequests, { CALLS: '0' }),
  crowd: () => benchCrowd(Number(process.argv[3] ?? mostPlayers())),
  // Thousands of games take minutes: only when asked for.
  robots: () => benchRobots(Number(process.argv[3] ?? 400)),
}

/** Prints how fast the app starts and the service answers: all of it, or what is named. Nothing fails here: the figures are for people. */
const wanted = process.argv[2] ? [process.argv[2]] : Object.keys(benches).filter((name) => name !== 'robots')
for (const name of wanted) await benches[name]!().catch((error) => console.error(`\n${name} could not be measured:`, error))
conclude()
process.exit()
