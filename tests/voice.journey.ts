import { fileURLToPath } from 'node:url'
import type { JSHandle } from 'playwright-core'
import { build, type Rollup } from 'vite'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { closeBrowser, newPhone, Service, signIn } from './play'

/** What this journey uses of the voice store. */
interface Voice {
  isChannelSwitching: boolean
  allVolume: Record<string, number>
  setMicroPhone(code: number): void
}

const path = (name: string) => fileURLToPath(new URL(name, import.meta.url))

async function buildVoices() {
  const [{ output }] = (await build({
    configFile: false,
    root: path('../app'),
    logLevel: 'warn',
    resolve: { alias: { '@': path('../app') } },
    define: { 'process.env.NODE_ENV': '"production"' },
    build: { write: false, lib: { entry: path('voices.mjs'), formats: ['es'] }, rolldownOptions: { output: { codeSplitting: false } } },
  })) as [Rollup.RollupOutput]
  return output[0].code
}

let service: Service
let voices: string
beforeAll(async () => {
  ;[service, voices] = await Promise.all([Service.open({ ROBOTS: '0' }), buildVoices()])
})
afterAll(() => Promise.all([service.close(), closeBrowser()]))

/** Keeps what the page gets from the microphone, to see whether it still records, and its lines to the service, to cut them. */
const watch = `
  globalThis.tracks = []
  globalThis.lines = []
  globalThis.WebSocket = class extends WebSocket { constructor(address) { super(address); lines.push(this) } }
  const devices = navigator.mediaDevices, ask = devices.getUserMedia.bind(devices)
  devices.getUserMedia = async (wish) => { const stream = await ask(wish); tracks.push(...stream.getTracks()); return stream }
`

async function newPlayer() {
  const phone = await newPhone(service)
  const { page } = phone
  await page.addInitScript(watch)
  await signIn(service, phone)
  const ask = async (operation: string, params: Record<string, string | number>) =>
    (await (await page.request.get(operation, { params })).json()) as { zroom: { gId: number; zId: number } }
  const id = await page.evaluate<number>('JSON.parse(localStorage.userInfo).userBase.korvaneId')
  await page.evaluate(`import(URL.createObjectURL(new Blob([${JSON.stringify(voices)}], { type: 'text/javascript' }))).then((found) => (globalThis.voices = found))`)
  let voice: JSHandle<Voice>

  return {
    id,
    createRoom: async () => (await ask('/z/zroomaction', { actionType: 'createdravel', gameType: 1, source: 1 })).zroom,
    do: (actionType: string, gId: number, more = {}) => ask('/g/submitaction', { actionType, gId, source: 1, ...more }),

    async enter(roomId: number) {
      voice = (await page.evaluateHandle(`voices.enter(${roomId})`)) as JSHandle<Voice>
      await expect.poll(() => voice.evaluate(({ isChannelSwitching }) => isChannelSwitching)).toBe(false)
    },
    leave: () => page.evaluate('voices.leave()'),
    cutLines: () => page.evaluate('lines.splice(0).forEach((line) => line.close())'),
    setMicrophone: (code: 0 | 1) => voice.evaluate((held, wanted) => held.setMicroPhone(wanted), code),
    isRecording: () => page.evaluate<boolean>('tracks.some(({ readyState }) => readyState === "live")'),
    hears: (other: { id: number }) => voice.evaluate(({ allVolume }, of) => Boolean(allVolume[of]), other.id),
  }
}

const soon = { timeout: 15_000, interval: 250 }
/** Long enough for a voice that should not be heard to give itself away. */
const aWhile = () => new Promise((done) => setTimeout(done, 2500))

it('players hear who may speak, in their room alone, and through a restart of the service', async () => {
  const [ann, bob, cat, dan] = await Promise.all([newPlayer(), newPlayer(), newPlayer(), newPlayer()])
  const { gId, zId } = await ann.createRoom()
  await bob.do('draveljoin', gId)
  await cat.do('spectate', gId)
  const elsewhere = await dan.createRoom()
  await Promise.all([...[ann, bob, cat].map((player) => player.enter(zId)), dan.enter(elsewhere.zId)])
  expect(await ann.isRecording()).toBe(false)

  // Everybody opens their microphone. Cat only watches: the others don't take her voice.
  await Promise.all([ann, bob, cat, dan].map((player) => player.setMicrophone(1)))
  for (const [listener, speaker] of [[bob, ann], [cat, ann], [ann, bob]] as const) await expect.poll(() => listener.hears(speaker), soon).toBe(true)
  await aWhile()
  expect([await ann.hears(cat), await bob.hears(cat), await ann.hears(dan), await dan.hears(ann)]).toEqual([false, false, false, false])

  // Cat takes a seat and is heard, also by Bob, who hears of it only when his line is back.
  await bob.cutLines()
  await cat.do('spectatesit', gId, { seqId: 5 })
  await expect.poll(() => bob.hears(cat), soon).toBe(true)

  // Closed is silent, and off for the system as well.
  await ann.setMicrophone(0)
  await expect.poll(() => bob.hears(ann), soon).toBe(false)
  expect(await ann.isRecording()).toBe(false)

  await service.kill()
  await service.start()
  await ann.setMicrophone(1)
  await expect.poll(() => bob.hears(ann), { ...soon, timeout: 30_000 }).toBe(true)

  // Who is put out of the room neither hears nor is heard; who leaves takes the microphone along.
  await ann.do('kickout', gId, { yUId: bob.id })
  await expect.poll(() => bob.hears(ann), soon).toBe(false)
  await expect.poll(() => ann.hears(bob), soon).toBe(false)
  await cat.leave()
  expect(await cat.isRecording()).toBe(false)
})
