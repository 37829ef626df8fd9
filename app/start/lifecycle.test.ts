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
const navigation = vi.hoisted(() => ({ open: vi.fn(), topPage: undefined as unknown }))
navigation.topPage = shallowRef(at(SIGN_IN))
const topPage = navigation.topPage as { value: object }
vi.mock('@/navigation', () => navigation)
vi.mock('@/platform/storage', () => ({ storage: { get: (key: string) => kept.get(key), set: (key: string, value: unknown) => kept.set(key, value) } }))
vi.mock('@/platform/device', () => ({ device: { id: () => 'phone', onVisible: (listener: (visible: boolean) => void) => comeBack.push(listener) } }))
vi.mock('@/platform/app', () => ({ shell: { launchText: () => '/pages/commonly/set/set?t=9' } }))
vi.mock('@/store/game', () => ({ useGame: () => ({ reportMedals: () => {} }) }))
vi.mock('@/store/my_game', () => ({ useMyGame: () => ({ setAppOpenZoomId: () => {} }) }))
vi.mock('@/api/statistics', () => ({ statistics: { submit: () => {} } }))

beforeEach(() => setActivePinia(createPinia()))

it('keeps the page of a link for a stranger until home stands, and opens it once', async () => {
  const { launch } = await import('./lifecycle')
  launch()
  kept.set('uid', 'me')
  topPage.value = at('/pages/users/login/perfectInfo')
  await nextTick()
  expect(navigation.open).not.toHaveBeenCalled()
  topPage.value = at(HOME)
  await nextTick()
  comeBack.forEach((show) => show(true))
  topPage.value = at('/pages/game/game_dvn/index')
  topPage.value = at(HOME)
  await nextTick()
  expect(navigation.open).toHaveBeenCalledExactlyOnceWith('/pages/commonly/set/set')
})
