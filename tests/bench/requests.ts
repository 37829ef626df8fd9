import { start } from './child'
import { about, figure } from './figures'
import type { BenchServer } from './server'

const ROUNDS = 3

const read = async ({ port, cookie }: BenchServer, address: string) =>
  (await fetch(`http://127.0.0.1:${port}${address}`, { headers: { cookie } })).text()

async function perSecond({ port, cookie }: BenchServer, address: string) {
  const { told, end } = await start<number>('loader.ts', { PORT: String(port), ADDRESS: address, COOKIE: cookie })
  end()
  return told
}

/** How many questions one core answers, beside a bare route of the same server that sends as many bytes. */
async function benchQuestion(server: BenchServer, name: string, address: string, aim: number) {
  const bare = `/bare/${Buffer.byteLength(await read(server, address))}`
  const best = { asked: 0, bare: 0 }
  // In turns, so that whatever else this machine does slows both.
  for (let round = 0; round < ROUNDS; round++) {
    best.asked = Math.max(best.asked, await perSecond(server, address))
    best.bare = Math.max(best.bare, await perSecond(server, bare))
  }
  about(`${name} that one core answers in a second`)
  figure('answered', best.asked, '')
  figure('bare route', best.bare, '')
  figure('share', best.asked / best.bare, '', aim, true)
}

/** What phones ask most: at home, and in a room where nothing has changed since. */
export async function benchRequests(server: BenchServer) {
  const { uId, room } = server
  await benchQuestion(server, 'Start checks', `/sync/status?uId=${uId}&deviceId=bench&appSource=2`, 0.5)
  const poll = `/api/v1/dravelgame/realStatus?uId=${uId}&gameId=${room.gId}&lastMId=0&appSource=2`
  const { data } = JSON.parse(await read(server, poll)) as { data: { version: number } }
  await benchQuestion(server, 'Status polls among 200 rooms of twelve', `${poll}&version=${data.version}`, 0.6)
}
