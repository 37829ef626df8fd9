// @vitest-environment happy-dom
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { shallowRef } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import * as API from '@/api'
import { pageKey } from '@/page'
import { permissions } from '@/platform/permissions'
import { storage } from '@/platform/storage'
import { createFake } from '../../../tests/unit/voice'
import { mic, useAgora } from '@/store/agora'
import { useMyGame } from '@/store/my_game'
import Microphone from '@/rooms/frame/Microphone.vue'
import { goIn, goOut } from '@/rooms/session/companions'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'

const OWN = 3
let voice: ReturnType<typeof useAgora>
let fake: ReturnType<typeof createFake>
let shown: VueWrapper<InstanceType<typeof Microphone>>
/**
 * Shared by all tests and not reset, so a test that covers the page has to uncover it again.
 */
const onTop = shallowRef(true)

function place(props: { endTurn?: () => Promise<boolean> } = {}) {
  // Layers go straight into the body, outside the mounted component, which is why the tests look
  // for the explanation in `document.body`.
  const page = { onTop, layers: shallowRef(document.body), route: {} as never }
  shown = mount(Microphone, { props, global: { provide: { [pageKey as symbol]: page } } })
}
/** The service gives the word to a seat. Without `free`, nobody else may speak. */
const turnOf = async (seat: number | '', free = false) => {
  // The player may speak when the floor is empty, their own, or free for everybody. So `turnOf(5)`
  // gives `maySpeak` 0, and `turnOf(5, true)` gives 1.
  useMyGame().applyStatus(
    sampleStatus({ user: sampleSeat(OWN, {}, { isSelf: 1 }), floor: seat, maySpeak: seat === '' || seat === OWN || free ? 1 : 0 }),
  )
  await flushPromises()
}

beforeEach(async () => {
  setActivePinia(createPinia())
  vi.spyOn(permissions, 'microphone').mockResolvedValue('granted')
  voice = useAgora()
  fake = createFake()
  // The fake engine and the granted right have to be in place before `goIn`, so that the room is
  // entered with them.
  voice.setRtc(fake.engine)
  vi.spyOn(API.user, 'getAgoraToken').mockResolvedValue({ error: { errno: 200, errmsg: '', usermsg: '' }, accessToken: 'in' })
  useMyGame().$patch({ roomId: 1234 })
  goIn({ gameName: 'game_dvn', gameId: 70, roomId: 1234 })
  await flushPromises()
})
afterEach(() => {
  // Unmounted after each test, or its text would still be in the body when the next test looks
  // there.
  shown.unmount()
  goOut()
})

it("opens at the player's turn and closes at another's, but not for the storyteller", async () => {
  place()
  await turnOf(OWN)
  expect([voice.microPhone, fake.recording]).toEqual([mic.on, true])
  await turnOf(5)
  expect([voice.microPhone, fake.recording]).toEqual([mic.notMyTurn, false])
  // Seat 5 has the word but doesn't silence the others. A microphone that was opened by hand must
  // then outlast the change to seat 6.
  await turnOf(5, true)
  voice.setMicroPhone(mic.on)
  await turnOf(6, true)
  expect(fake.recording).toBe(true)
})

it('stays closed when the turn has passed on while the player was asked', async () => {
  // Keeps the system's answer back, so that the turn can pass on while the question is still open.
  let answer!: (state: 'granted') => void
  vi.spyOn(permissions, 'microphone').mockReturnValue(new Promise((done) => (answer = done)))
  place()
  await turnOf(OWN)
  await turnOf(5)
  // The right comes too late: it was asked for at the player's own turn, and seat 5 has the word
  // now.
  answer('granted')
  await flushPromises()
  expect([voice.microPhone, fake.recording]).toEqual([mic.notMyTurn, false])
})

const explains = () => document.body.textContent!.includes('麦克风权限')
it('says what the right is for while the system asks, but not beyond the turn that it was for', async () => {
  vi.spyOn(permissions, 'microphone').mockResolvedValue('prompt')
  // This request never ends, so nothing but the change of turn can take the explanation away.
  vi.spyOn(permissions, 'requestMicrophone').mockReturnValue(new Promise(() => {}))
  storage.remove('onceMicrophone')
  place()
  await turnOf(OWN)
  expect(explains()).toBe(true)
  await turnOf(5)
  expect(explains()).toBe(false)
})

it('says nothing of a refusal that comes when the turn has passed on, and tries anew for whoever was away', async () => {
  let answer!: (state: 'denied') => void
  vi.spyOn(permissions, 'microphone').mockReturnValue(new Promise((done) => (answer = done)))
  const endTurn = vi.fn()
  place({ endTurn })
  await turnOf(OWN)
  await turnOf(5)
  answer('denied')
  await flushPromises()
  expect(document.body.textContent).not.toContain('麦克风权限')

  await turnOf(OWN)
  // Back at their own turn the refusal does count, and leaves the player without a voice.
  expect(voice.isVoiceless).toBe(true)
  vi.spyOn(permissions, 'microphone').mockResolvedValue('granted')
  // Covering and uncovering the page stands for a player who went away and came back, here with
  // the right granted in the meantime.
  onTop.value = false
  await flushPromises()
  onTop.value = true
  await flushPromises()
  await shown.vm.toggle()
  // The tap has to open the microphone. Were it taken for the end of a speech, `endTurn` would
  // have been called.
  expect([voice.microPhone, endTurn.mock.calls.length]).toEqual([mic.on, 0])
})

// When the service agrees, the word goes to seat 5 and the microphone isn't the player's to open.
// When it doesn't, the turn remains and the microphone is merely off.
it.each([
  [true, mic.notMyTurn],
  [false, mic.off],
])('is quiet before the turn ends, whether the service agrees (%s) or not', async (agrees, then) => {
  const endTurn = vi.fn(async () => {
    // Checked inside the handler, because the recording has to stop before the service is asked,
    // not after its answer.
    expect(fake.recording).toBe(false)
    if (agrees) await turnOf(5)
    return agrees
  })
  place({ endTurn })
  await turnOf(OWN)
  // Closing asks for no right, not even for one that was taken back.
  vi.spyOn(permissions, 'microphone').mockResolvedValue('denied')
  await shown.vm.toggle()
  expect([endTurn.mock.calls.length, voice.microPhone]).toEqual([1, then])
})

it('may open again after the last speech', async () => {
  // The floor is emptied first, and then the handler answers true. With an empty floor `maySpeak`
  // is 1, so the state is off and not `notMyTurn`.
  place({ endTurn: async () => (await turnOf(''), true) })
  await turnOf(OWN)
  await shown.vm.toggle()
  expect(voice.microPhone).toBe(mic.off)
})

it('says what is missing when it may not open', async () => {
  vi.spyOn(permissions, 'microphone').mockResolvedValue('denied')
  place()
  await shown.vm.toggle()
  await flushPromises()
  expect(document.body.textContent).toContain('麦克风权限')
  expect(fake.recording).toBe(false)
})

it('asks for no right where the browser carries no voices', async () => {
  // The method is already spied on in `beforeEach`, so earlier calls are wiped to count just those
  // made from here on.
  const asked = vi.spyOn(permissions, 'microphone').mockClear()
  // Without an engine, neither the turn nor a tap may lead to a question about the right.
  voice.rtc = undefined
  place()
  await turnOf(OWN)
  await shown.vm.toggle()
  expect([asked.mock.calls.length, voice.microPhone]).toEqual([0, mic.off])
  expect(document.body.textContent).not.toContain('麦克风权限')
})
