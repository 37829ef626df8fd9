import type { AddressInfo } from 'node:net'
import '../../service/operations'
import { createAccount } from '../../service/accounts/account'
import { startSession } from '../../service/accounts/sessions'
import { createServer } from '../../service/http/server'
import { join } from '../../service/rooms/coming'
import { create } from '../../service/rooms/finding'
import { idleRobot } from '../../service/world/people'

/** The service with one signed-in player, and beside it a route that only sends: what this server could do at best. */
const player = createAccount({ registered: 1, realNameVerified: 1 })
const { uId } = player
const cookie = `session=${startSession(uId)}`
const path = `/sync/status?uId=${uId}&deviceId=bench&appSource=2`

/** A story for twelve, told by the player. */
const room = create(player, '2_1')
for (let seat = 0; seat < 12; seat++) join(room, idleRobot())

const server = await createServer({ live: false })
let reply = ''
server.get('/bare', (_request, answer) => answer.header('cache-control', 'no-store').type('application/json; charset=utf-8').send(reply))
await server.listen({ port: 0, host: '127.0.0.1' })
const { port } = server.server.address() as AddressInfo
reply = await (await fetch(`http://127.0.0.1:${port}${path}`, { headers: { cookie } })).text()

export interface BenchServer {
  port: number
  path: string
  cookie: string
  uId: string
  room: { gId: number; zId: number }
}
process.send!({ port, path, cookie, uId, room: { gId: room.round.gId, zId: room.zId } } satisfies BenchServer)
