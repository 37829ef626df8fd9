// @vitest-environment happy-dom
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { shallowRef } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { pageKey } from '@/page'
import { permissions } from '@/platform/permissions'
import { createFake } from '@/platform/voice/fake'
import { mic, useAgora } from '@/store/agora'
import { useMyGame } from '@/store/my_game'
import type { SeatEntry } from '../../../protocol/records'
import Microphone from '@/rooms/frame/Microphone.vue'

const OWN = 3
let voice: ReturnType<typeof useAgora>
let fake: ReturnType<typeof createFake>
let shown: VueWrapper<InstanceType<typeof Microphone>>

function place(props: { free?: boolean; endTurn?: () => Promise<boolean> } = {}) {
  const page = { onTop: shallowRef(true), layers: shallowRef(document.body), route: {} as never }
  shown = mount(Microphone, { props, global: { provide: { [pageKey as symbol]: page } } })
}
const turnOf = async (seat: number) => {
  voice.setCurrentSpeakerSeqId(seat)
  await flushPromises()
}

beforeEach(() => {
  setActivePinia(createPinia())
  vi.spyOn(permissions, 'microphone').mockResolvedValue('granted')
  voice = useAgora()
  fake = createFake()
  voice.setRtc(fake.engine)
  useMyGame().gameSelf = { userGame: { seqId: OWN } } as SeatEntry
})
afterEach(() => shown.unmount())

it("opens at the player's turn and closes at another's, but not for the storyteller", async () => {
  place()
  await turnOf(OWN)
  expect([voice.microPhone, fake.recording]).toEqual([mic.on, true])
  await turnOf(5)
  expect([voice.microPhone, fake.recording]).toEqual([mic.notMyTurn, false])
  shown.unmount()
  voice.setMicroPhone(mic.on)
  place({ free: true })
  await turnOf(6)
  expect(fake.recording).toBe(true)
})

it('stays closed when the turn has passed on while the player was asked', async () => {
  let answer!: (state: 'granted') => void
  vi.spyOn(permissions, 'microphone').mockReturnValue(new Promise((done) => (answer = done)))
  place()
  await turnOf(OWN)
  await turnOf(5)
  answer('granted')
  await flushPromises()
  expect([voice.microPhone, fake.recording]).toEqual([mic.notMyTurn, false])
})

it.each([
  [true, mic.notMyTurn],
  [false, mic.off],
])('is quiet before the turn ends, whether the service agrees (%s) or not', async (agrees, then) => {
  const endTurn = vi.fn(async () => {
    expect(fake.recording).toBe(false)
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
  place({ endTurn: async () => (voice.setCurrentSpeakerSeqId(-1), true) })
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
