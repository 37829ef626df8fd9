/*
 * Checks what launch() does with the link that opened the app while the player moves from signing
 * in to home. Storage is a map, the top page a shallow ref, and the listeners given to onVisible
 * land in an array, so a test can change each by hand and replay a look away. The module under
 * test is imported inside each test, after resetModules(), because it remembers the links followed
 * last.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import { HOME, SIGN_IN } from '@/routes'

const { kept, comeBack } = vi.hoisted(() => {
  const kept = new Map<string, unknown>()
  vi.stubGlobal('location', { origin: 'http://here', host: 'here' })
  vi.stubGlobal('addEventListener', () => {})
  return { kept, comeBack: [] as ((visible: boolean) => void)[] }
})
const at = (path: string) => ({ route: { path } })
/**
 * topPage is filled in only below, since shallowRef comes from an import and hoisted code runs
 * before that.
 */
const navigation = vi.hoisted(() => ({ open: vi.fn(), topPage: undefined as unknown }))
navigation.topPage = shallowRef(at(SIGN_IN))
const topPage = navigation.topPage as { value: object }
vi.mock('@/navigation', () => navigation)
vi.mock('@/platform/storage', () => ({
  storage: { get: (key: string) => kept.get(key), set: (key: string, value: unknown) => kept.set(key, value) },
}))
vi.mock('@/platform/device', () => ({
  device: { id: () => 'phone', onVisible: (listener: (visible: boolean) => void) => comeBack.push(listener) },
}))
const link = vi.hoisted(() => ({ text: '' }))
vi.mock('@/platform/app', () => ({ shell: { launchText: () => link.text } }))
vi.mock('@/store/game', () => ({ useGame: () => ({ reportMedals: () => {} }) }))
const door = vi.hoisted(() => ({
  appOpenZoomId: 0,
  setAppOpenZoomId: (id: number) => void (door.appOpenZoomId = id),
  checkStartGame: vi.fn(),
}))
vi.mock('@/store/door', () => ({ useDoor: () => door }))
vi.mock('@/api/statistics', () => ({ statistics: { submit: () => {} } }))

/** The player looks at something else and comes back. */
const lookAway = () => [false, true].forEach((visible) => comeBack.forEach((tell) => tell(visible)))

beforeEach(async () => {
  setActivePinia(createPinia())
  kept.clear()
  comeBack.length = 0
  topPage.value = at(SIGN_IN)
  vi.resetModules()
})

it('keeps the page of a link until a stranger has signed in and completed the profile, and opens it once', async () => {
  link.text = '/pages/commonly/set/set?t=9'
  const { launch } = await import('./lifecycle')
  launch()
  kept.set('uid', 'me')
  kept.set('needReg', true)
  topPage.value = at('/pages/users/login/perfectInfo')
  await nextTick()
  // The same link is read again here, but its t, 9, already equals followed.page, so no second
  // watcher waits for home.
  lookAway()
  expect(navigation.open).not.toHaveBeenCalled()
  kept.set('needReg', false)
  topPage.value = at(HOME)
  await nextTick()
  lookAway()
  // The watcher stopped itself at the first visit to home, so a new route object for home opens
  // nothing more.
  topPage.value = at('/pages/game/game_dvn/index')
  topPage.value = at(HOME)
  await nextTick()
  expect(navigation.open).toHaveBeenCalledExactlyOnceWith('/pages/commonly/set/set')
})

it('keeps the room of a link while a stranger reads the code, and forgets it when a player turns away', async () => {
  link.text = '/?roomId=31&t=7'
  const { launch } = await import('./lifecycle')
  launch()
  // hide() keeps room 31 because nobody is signed in, and show() returns early, as t is still 7.
  lookAway()
  expect([door.appOpenZoomId, door.checkStartGame.mock.calls.length]).toEqual([31, 0])
  kept.set('uid', 'me')
  // With a uid and no needReg the player is ready, so hide() sets the room to 0 and the known t
  // brings it back no more.
  lookAway()
  expect(door.appOpenZoomId).toBe(0)
})
