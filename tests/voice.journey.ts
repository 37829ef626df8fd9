/*
 * Puts several phones into one room of a running service and checks who is heard by whom, judging
 * by the speaking mark on a player's button and not by the sound itself. A script in the pages
 * shows whether the microphone records, and lets the test cut sockets and count peer connections.
 * The first journey is one long chain, from the table through a restart to a private room by day,
 * and its steps build on the state left before them. The second follows one voice between windows.
 */
import { expect, it } from 'vitest'
import { tap } from './hands'
import { enterRoom, newPhone, openRoom, type Phone, signIn, useService } from './play'

const service = useService({ ROBOTS: '1' })

/** Keeps what the page gets from the microphone, to see whether it still records, its connections to the service, to cut them, and how many connections it made. */
const watch = `
  globalThis.tracks = []
  const devices = navigator.mediaDevices, ask = devices.getUserMedia.bind(devices)
  devices.getUserMedia = async (wish) => { const stream = await ask(wish); tracks.push(...stream.getTracks()); return stream }
  globalThis.sockets = []
  globalThis.WebSocket = class extends WebSocket { constructor(address) { super(address); sockets.push(this) } }
  globalThis.connections = 0
  globalThis.RTCPeerConnection = class extends RTCPeerConnection { constructor(servers) { super(servers); connections++ } }
`
/**
 * A track stays live until it is stopped or ends, so a microphone that is merely muted still
 * counts as recording here.
 */
const isRecording = ({ page }: Phone) => page.evaluate<boolean>('tracks.some(({ readyState }) => readyState === "live")')
const connections = ({ page }: Phone) => page.evaluate<number>('connections')
/**
 * Taking the sockets out of the list while closing them leaves a later cut with just those opened
 * since.
 */
const cutConnections = ({ page }: Phone) => page.evaluate('sockets.splice(0).forEach((socket) => socket.close())')

async function player(nickName: string) {
  const phone = await newPhone(service)
  // Must come before signing in, so that the page's own code meets the replaced classes. It runs
  // anew with each load: a reload empties the lists and sets the count back to 0.
  await phone.page.addInitScript(watch)
  await signIn(service, phone, { nickName })
  return phone
}

/** Opens the microphone. On the way into a channel it stays closed, so this asks again. */
const speak = (phone: Phone) =>
  expect
    .poll(
      async () => {
        const isOpen = await phone.page.getByRole('button', { name: '发言中...' }).count()
        if (!isOpen) await tap(phone, '点击发言')
        // This is the count from before the tap, so a tap that worked is confirmed in the next
        // round, 300 ms later.
        return isOpen
      },
      { interval: 300 },
    )
    .toBe(1)
/**
 * The name enters the pattern unescaped, so it must hold no characters with a meaning there.
 */
const speaking = ({ page }: Phone, nickName: string) => page.getByRole('button', { name: new RegExp(`，${nickName}，.*正在说话`) })
const hears = (phone: Phone, nickName: string) => speaking(phone, nickName).waitFor()
/** Long enough for a voice to give itself away: the microphone of tests beeps once a second, and its last sound may still be on the way. */
async function isSilent(phone: Phone, nickName: string) {
  // Ten looks 200 ms apart span about two seconds, enough for a beep or two.
  for (let look = 0; look < 10; look++) {
    if (await speaking(phone, nickName).count()) return false
    await phone.page.waitForTimeout(200)
  }
  return true
}
/**
 * A late sound fails one look, and the poll then starts a fresh two seconds.
 */
const hearsNot = (phone: Phone, nickName: string) => expect.poll(() => isSilent(phone, nickName)).toBe(true)

/** What the storyteller decides, without the sheets for it. */
async function tell({ page }: Phone, operation: string, more: Record<string, string | number> = {}) {
  // The room's numbers come from the page's address, so the phone must be in the room when this is
  // called.
  const { searchParams } = new URL(page.url())
  const uId = await page.evaluate(() => JSON.parse(localStorage.getItem('uid')!) as string)
  const params = { uId, gId: searchParams.get('gId')!, zId: searchParams.get('zId')!, ...more }
  return (await (await page.request.get(operation, { params })).json()) as { roleConfig: number[] }
}
const DRUNK = 6
async function deal(teller: Phone, players: number) {
  const { roleConfig } = await tell(teller, '/g/dravelrolerandom', { nums: players })
  // Draws again until the cast is without this role. The inner call hands in its own cast, so the
  // outer one returns without sending the one it rejected.
  if (roleConfig.includes(DRUNK)) return deal(teller, players)
  await tell(teller, '/z/Changedravelrealroomrole', { roleConfig: JSON.stringify(roleConfig), drunkardShowRoleId: -1 })
}

it('players talk at the table and in private rooms, through a cut connection and a restart, and stop when they leave', async () => {
  const [ann, bob, cat] = await Promise.all([player('安安'), player('波波'), player('可可')])
  const number = await openRoom(ann)
  await Promise.all([bob, cat].map((guest) => enterRoom(guest, number)))

  expect(await isRecording(bob)).toBe(false)
  await speak(bob)
  await Promise.all([hears(bob, '波波'), hears(ann, '波波'), hears(cat, '波波')])
  await tap(bob, '发言中...')
  await hearsNot(cat, '波波')
  expect(await isRecording(bob)).toBe(false)

  await speak(cat)
  await hears(ann, '可可')
  await tap(cat, '返回')
  await cat.page.waitForURL('**/tabbar/**')
  expect(await isRecording(cat)).toBe(false)
  await enterRoom(cat, number)

  await speak(bob)
  await hears(cat, '波波')
  // Taken once 波波 is heard, so the connection that carries this voice is already counted.
  const before = await connections(cat)
  await cutConnections(cat)
  await service.kill()
  await service.start()
  await hears(cat, '波波')
  await ann.page.reload()
  await speak(ann)
  await hears(cat, '安安')
  await hears(cat, '波波')
  // The reload needed a new connection; the restart needed none.
  expect(await connections(cat)).toBe(before + 1)

  // By day, whoever goes into a private room leaves the table.
  for (const guest of [bob, cat]) await tap(guest, '准备')
  const ready = ann.page.getByRole('button', { name: /已准备/ })
  for (const name of [/波波/, /可可/]) await ready.and(ann.page.getByRole('button', { name })).waitFor()
  // Counted after both guests show as ready, since the number decides how many roles are dealt.
  const players = await ready.count()
  await tap(ann, '开始游戏')
  await ann.page.getByText('等待说书人配剧本').waitFor()
  await deal(ann, players)
  await ann.page.getByText('天黑了，请行动').waitFor()
  await tell(ann, '/g/Dravelstatusswitch')
  for (const { page } of [bob, cat]) await page.getByText('天亮了，开始自由讨论').first().waitFor()
  await tap(cat, '酒馆，0人')
  // The count on the other phone shows that the news of the move has arrived there.
  await bob.page.getByRole('button', { name: '酒馆，1人' }).waitFor()
  await speak(bob)
  await hears(ann, '波波')
  // Ann has just heard the same voice, so silence here comes from the private room and not from a
  // closed microphone.
  await hearsNot(cat, '波波')
  await tap(bob, '酒馆，1人')
  await bob.page.getByRole('button', { name: '酒馆，2人' }).waitFor()
  await speak(bob)
  await hears(cat, '波波')
  await hearsNot(ann, '波波')
})

it('an open microphone shows outside the room, and the voice goes with the player to another window and back', async () => {
  const [ann, bob] = await Promise.all([player('安安'), player('波波')])
  const number = await openRoom(ann, /娱乐房/)
  await enterRoom(bob, number)
  await speak(bob)
  await tap(bob, '收起')
  await hears(ann, '波波')
  await bob.page.getByRole('button', { name: /麦克风开着/ }).tap()
  await hearsNot(ann, '波波')
  expect(await isRecording(bob)).toBe(false)
  await bob.page.getByRole('button', { name: 'Drovask娱乐房' }).tap()

  await speak(ann)
  await hears(bob, '安安')
  // A page of the same context shares its storage, so the new window opens as the same player.
  const window = await bob.context.newPage()
  await window.addInitScript(watch)
  await window.goto(bob.page.url())
  // The copy swaps the page, so the helper looks at the new window.
  await hears({ ...bob, page: window }, '安安')
  const moved = bob.page.getByRole('dialog', { name: '语音已转到另一个窗口' })
  await moved.waitFor()
  await hearsNot(bob, '安安')
  await moved.getByRole('button', { name: '转回这里' }).tap()
  await hears(bob, '安安')
})
