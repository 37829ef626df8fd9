import type { AddressInfo } from 'node:net'
import '../../service/operations'
import { createAccount } from '../../service/accounts/account'
import { startSession } from '../../service/accounts/sessions'
import { createServer } from '../../service/http/server'
import { book } from '../../service/money/ledger'
import { join } from '../../service/rooms/coming'
import { create } from '../../service/rooms/finding'
import type { Room } from '../../service/rooms/room'
import { idleRobot } from '../../service/world/people'

/** The service with one signed-in player among full rooms, and beside it a route that only sends: what this server could do at best. */
const ROOMS = 200
const fill = (room: Room) => {
  for (let seat = 0; seat < 12; seat++) join(room, idleRobot()).ready = true
}

const player = createAccount({ registered: 1, realNameVerified: 1 })
const { uId, korvaneId } = player
book(player, 'welcome', { coins: 1_000_000, goldCoins: 100_000 })
/** A story for twelve, told by the player. */
const room = create(player, '2_1')
fill(room)
// Their hosts never begin, and are never missed.
for (let count = 1; count < ROOMS; count++) {
  const waiting = create(createAccount({ registered: 1, realNameVerified: 1 }), '2_1')
  waiting.round.people[0]!.seen = Infinity
  fill(waiting)
}

/** Somebody who sits nowhere. */
const guest = createAccount({ registered: 1, realNameVerified: 1, nickName: '小满', taught: 1 })

const server = await createServer({ live: false })
const texts = new Map<string, string>()
server.get<{ Params: { bytes: string } }>('/bare/:bytes', ({ params: { bytes } }, answer) => {
  const text = texts.get(bytes) ?? `"${'-'.repeat(Number(bytes) - 2)}"`
  texts.set(bytes, text)
  return answer.header('cache-control', 'no-store').type('application/json; charset=utf-8').send(text)
})
await server.listen({ port: 0, host: '127.0.0.1' })

export interface BenchServer {
  port: number
  cookie: string
  uId: string
  korvaneId: number
  room: { gId: number; zId: number }
  guest: Pick<BenchServer, 'cookie' | 'uId'>
}
const { port } = server.server.address() as AddressInfo
process.send!({
  port,
  cookie: `session=${startSession(uId)}`,
  uId,
  korvaneId,
  room: { gId: room.round.gId, zId: room.zId },
  guest: { cookie: `session=${startSession(guest.uId)}`, uId: guest.uId },
} satisfies BenchServer)
