import { readFileSync } from 'node:fs'
import { Agent, request } from 'node:http'
import type { Socket } from 'node:net'
import { WebSocket } from 'ws'
import type { RoomChanges } from '../../protocol/socket'
import type { CrowdRoom } from './crowdRooms'

/** Phones that play whole stories, room by room: everybody listens, talks and votes, and the first of each room leads. */
const { port, rooms } = JSON.parse(readFileSync(process.env.ROOMS!, 'utf8')) as { port: number; rooms: CrowdRoom[] }
/** As the app does beside a line that stands: so long after the last answer to a beat, or to anything about the room. */
const BEAT = 6000
const LOOK = 30_000

const agent = new Agent({ keepAlive: true, maxSockets: 150 })
const sockets = new Set<Socket>()
let heard = 0
let changesHeard = 0
let there = 0
let times: number[] = []
/** When something was last said, by room and words, and how long it took until the others there heard it. */
const said = new Map<string, number>()
let delays: number[] = []

const pause = (seconds: number) => new Promise((done) => setTimeout(done, seconds * 1000))
const between = (least: number, most: number) => least + Math.random() * (most - least)

interface Reply {
  error?: { errno: number }
  data?: { version: number; nextGId: number; zroom: { gId: number } } | 'ping'
  changed?: { room?: number }
}

class Phone {
  gId: number
  version = 0
  private nextBeat?: NodeJS.Timeout
  private nextLook?: NodeJS.Timeout
  constructor(
    room: CrowdRoom,
    readonly uId: string,
    readonly cookie: string,
  ) {
    this.gId = room.gId
  }

  ask(path: string, given: Record<string, string | number>) {
    const start = performance.now()
    const query = new URLSearchParams({ uId: this.uId, gId: String(this.gId), appSource: '2', ...given } as Record<string, string>)
    return new Promise<Reply>((done) => {
      const call = request({ port, host: '127.0.0.1', agent, path: `${path}?${query}`, headers: { cookie: this.cookie } }, (answer) => {
        let text = ''
        answer.setEncoding('utf8').on('data', (part: string) => (text += part))
        answer.on('end', () => {
          times.push(performance.now() - start)
          const reply = JSON.parse(text) as Reply
          if (reply.changed?.room) this.lookLater()
          done(reply)
        })
      })
      call
        .on('socket', (socket) => sockets.add(socket))
        .on('error', () => done({}))
        .end()
    })
  }

  private lookLater() {
    clearTimeout(this.nextLook)
    this.nextLook = setTimeout(() => void this.look(), LOOK)
  }

  async look() {
    this.lookLater()
    const { data } = await this.ask('/api/v1/dravelgame/realStatus', { gameId: this.gId, lastMId: 0, version: this.version })
    if (!data || data === 'ping') return
    this.version = data.version
    if (data.nextGId) await this.moveOn(data.nextGId)
  }

  async moveOn(gId: number) {
    await this.ask('/api/v1/dravelgame/realOverdata', { gameId: this.gId })
    await this.ask('/g/submitaction', { actionType: 'draveljoin', gId, source: 1 })
    this.gId = gId
    this.version = 0
    await this.look()
  }

  hear({ gId, from, version, changes }: RoomChanges) {
    changesHeard++
    if (gId !== this.gId) return
    if (from !== this.version) return void this.look()
    this.version = version!
    const news = Object.fromEntries(changes ?? []) as { nextGId?: number; msgList?: { msg: { content: string }[] } }
    for (const { content } of news.msgList?.msg ?? []) {
      const since = said.get(`${gId} ${content}`)
      if (since) delays.push(performance.now() - since)
    }
    if (news.nextGId) void this.moveOn(news.nextGId)
  }

  async open(): Promise<void> {
    const socket = new WebSocket(`ws://127.0.0.1:${port}/wss/default.io?uId=${this.uId}`, { headers: { cookie: this.cookie } })
    const beatLater = () => {
      clearTimeout(this.nextBeat)
      this.nextBeat = setTimeout(() => socket.send('{"event":"heartbeat","content":"ping"}'), BEAT)
    }
    socket.on('message', (data: Buffer) => {
      heard += data.length + 4
      const notice = JSON.parse(String(data)) as { event: string; content: RoomChanges }
      if (notice.event === 'room') this.hear(notice.content)
      if (notice.event === 'heartbeat') beatLater()
    })
    const stands = await new Promise((done) => socket.once('open', () => done(true)).once('error', () => done(false)))
    // As the app does where too many come at once.
    if (!stands) return pause(1).then(() => this.open())
    there++
    beatLater()
    await this.look()
  }

  say(content: string) {
    said.set(`${this.gId} ${content}`, performance.now())
    return this.ask('/g/dravelspublic', { content })
  }

  act = (actionType: string, given: Record<string, string | number> = {}) => this.ask('/g/submitaction', { actionType, ...given })
}

/** For a table of eleven. */
const roles = [10, 11, 12, 13, 14, 15, 16, 9, 3, 4, 1]

/** A day and its night: everybody says something, one is accused, all vote. */
async function day(teller: Phone, players: Phone[], turn: number) {
  const goOn = () => teller.ask('/g/Dravelstatusswitch', {})
  await pause(10)
  await goOn()
  await Promise.all(
    players.map(async (player, at) => {
      await pause(between(0, 15))
      await player.say(`我是${at + 1}号，昨晚什么也没听见`)
    }),
  )
  await goOn()
  const [accuser, accused] = [players[turn]!, turn + 1]
  await accuser.ask('/g/Dravelrealnomination', { ySeqId: accused })
  await pause(5)
  await accuser.act('dravelvover')
  await pause(5)
  await players[accused]!.act('dravelvover')
  await Promise.all(
    players.map(async (player) => {
      await pause(between(0, 6))
      await player.act('dravelvote', { vote: Math.round(Math.random()), ySeqId: accused })
    }),
  )
  await pause(3)
  await goOn()
  await pause(4)
  await goOn()
}

async function play(room: CrowdRoom) {
  const phones = room.people.map(({ uId, cookie }) => new Phone(room, uId, cookie))
  const [teller, ...players] = phones as [Phone, ...Phone[]]
  // Rooms are not all at the same point of their stories: some of the first ones end soon.
  await pause(between(0, 40))
  for (const phone of phones) await phone.open()
  for (let turn = Math.floor(between(0, 4)); ; turn = 0) {
    for (const player of players) await player.act('ready')
    await teller.act('dravelstart')
    await pause(8)
    await teller.ask('/z/Changedravelrealroomrole', { zId: room.zId, roleConfig: JSON.stringify(roles), drunkardShowRoleId: -1 })
    await pause(22)
    for (; turn < 3; turn++) await day(teller, players, turn)
    await teller.ask('/g/Dravelover', { type: 2 })
    await pause(5)
  }
}

export interface Heard {
  /** How many phones have found their way in. */
  there: number
  /** Bytes that all phones of this process have received. */
  bytes: number
  /** How often they were told of their rooms. */
  changesHeard: number
  /** How long the answers since the last question took, in milliseconds. */
  times: number[]
  /** And how long it took until others heard what was said. */
  delays: number[]
}
process.on('message', () => {
  const bytes = heard + [...sockets].reduce((sum, { bytesRead }) => sum + bytesRead, 0)
  process.send!({ there, bytes, changesHeard, times, delays } satisfies Heard)
  times = []
  delays = []
})
process.on('disconnect', () => process.exit())
for (const room of rooms) void play(room)
process.send!('ready')
