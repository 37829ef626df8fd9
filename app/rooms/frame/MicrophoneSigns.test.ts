// @vitest-environment happy-dom
import { flushPromises, mount, type VueWrapper } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openPages } from '@/navigation'
import { createFake } from '../../../tests/unit/voice'
import { liar } from '@/rooms/liar/liar'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { mic, useAgora } from '@/store/agora'
import { useMyGame } from '@/store/my_game'
import MicrophoneSigns from './MicrophoneSigns.vue'

let signs: VueWrapper
let fake: ReturnType<typeof createFake>
/**
 * Replaces the whole stack with a single page and waits, so that the signs have been drawn again
 * for the new path before anything is checked.
 */
const lookAt = async (path: string) => {
  openPages.value = [{ key: 1, depth: 0, route: { path, query: {} } as never, view: {} }]
  await flushPromises()
}
/**
 * The player always sits on seat 3 here, so 3 gives the player the word and another number gives
 * it to somebody else.
 */
const turnOf = async (seat: number) => {
  useMyGame().applyStatus(sampleStatus({ user: sampleSeat(3, {}, { isSelf: 1 }), floor: seat }))
  await flushPromises()
}

/** The app goes to the background for so long, and comes back. */
function away(time: number) {
  // `visibilityState` is read-only, so its getter is mocked before each event. Time passes only
  // while the page is hidden, and the caller must have switched to fake timers first.
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
    if (state === 'hidden') vi.advanceTimersByTime(time)
  }
  return useAgora().microPhone
}

beforeEach(() => {
  setActivePinia(createPinia())
  fake = createFake()
  useAgora().setRtc(fake.engine)
  signs = mount(MicrophoneSigns, { global: { stubs: { transition: true } } })
})
// A new Pinia replaces the stores before each test, but `openPages` lives outside them and would
// carry its page into the next test.
afterEach(() => {
  signs.unmount()
  openPages.value = []
})

it('an open microphone can be closed with one tap from every page but the room, which has its own key', async () => {
  await lookAt('/pages/game/game_dvn/index')
  useAgora().setMicroPhone(mic.on)
  await flushPromises()
  expect(signs.find('button').exists()).toBe(false)
  for (const page of ['/pages/users/mailbox/mailbox', '/pages/tabbar/index/index']) {
    await lookAt(page)
    expect(signs.find('button').text()).toContain('麦克风开着')
  }
  await signs.find('button').trigger('click')
  // Both are checked because the sign could vanish while the engine goes on recording.
  expect([fake.recording, signs.find('button').exists()]).toEqual([false, false])
})

it("tells the player's own turn by hand and eye, and nobody else's", async () => {
  const vibrate = vi.fn()
  // Puts a countable `vibrate` on the navigator, so the test can tell how often the device was
  // asked to buzz.
  vi.stubGlobal('navigator', Object.assign(navigator, { vibrate }))
  await turnOf(5)
  expect([vibrate.mock.calls.length, signs.find('[role=alert]').exists()]).toEqual([0, false])
  await turnOf(3)
  // The count is still 1 although the floor has changed twice: the turn of seat 5 added nothing.
  expect([vibrate.mock.calls.length, signs.find('[role=alert]').text()]).toEqual([1, expect.stringContaining('轮到你发言')])
  await turnOf(5)
  expect(signs.find('[role=alert]').exists()).toBe(false)
})

it('closes the microphone of an app that stays away, sooner where nothing else would', async () => {
  vi.useFakeTimers()
  useAgora().setMicroPhone(mic.on)
  // The calls run from left to right on the same open microphone. It survives 26 seconds, and the
  // 28 that follow close it, so the limit lies between the two.
  expect([away(26_000), away(28_000)]).toEqual([mic.on, mic.off])
  useMyGame().$patch({ gameName: 'game_liar', played: liar })
  useMyGame().applyStatus(sampleStatus())
  // The longer absence has closed the microphone, so it is opened again before the shorter limit
  // of this game is tried, which lies between 14 and 16 seconds.
  useAgora().setMicroPhone(mic.on)
  expect([away(14_000), away(16_000)]).toEqual([mic.on, mic.off])
  vi.useRealTimers()
})
