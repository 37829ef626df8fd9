// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { shallowRef } from 'vue'

/**
 * The mock factory is lifted above ordinary variables, so it needs a holder that is lifted as
 * well; it fills in the ref when it runs.
 */
const pages = vi.hoisted(() => ({ openPages: undefined as unknown as { value: { route: { path: string } }[] } }))
vi.mock('@/navigation', async () => {
  const { computed } = await import('vue')
  pages.openPages = shallowRef([])
  return { openPages: pages.openPages, topPage: computed(() => pages.openPages.value.at(-1)) }
})
/**
 * Loaded at this point, after the static imports, because the factory needs shallowRef.
 */
const { isAtRoom, isCovered } = await import('./page')

it.each([
  ['a room', ['/pages/game/game_krv/index'], true, false],
  ['a lesson that was opened in it', ['/pages/game/game_krv/index', '/pages/game/game_krv/tutorial'], false, true],
  ['a lesson from home', ['/pages/tabbar/index/index', '/pages/game/game_dvn_ai/tutorial'], false, false],
])('%s', (_name, open, at, covered) => {
  // Home ends in /index too, but lies outside /pages/game/, so the third row has no room to cover.
  pages.openPages.value = open.map((path) => ({ route: { path } }))
  expect([isAtRoom.value, isCovered()]).toEqual([at, covered])
})
