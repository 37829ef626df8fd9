import { computed, shallowRef } from 'vue'
import { createRouter, createWebHistory, type RouteLocationNormalizedLoaded } from 'vue-router'
import { HOME, routes } from './routes'

/** A page that is open: the top one is seen, the ones below keep their state until the player comes back. */
export interface OpenPage {
  key: string
  position: number
  route: RouteLocationNormalizedLoaded
}

export const router = createRouter({ history: createWebHistory(), routes })

export const openPages = shallowRef<OpenPage[]>([])
export const topPage = computed(() => openPages.value.at(-1))

const position = () => Number(history.state?.position ?? 0)

/** Where a relaunch leads, while the browser still steps back to the first page. */
let relaunching: { path: string; done: () => void } | undefined

router.beforeEach((to) => {
  if (!relaunching || to.fullPath === relaunching.path) return
  return { path: relaunching.path, replace: true, force: true }
})

router.afterEach((to, _from, failure) => {
  if (failure) return
  const at = position()
  const below = openPages.value.filter((page) => page.position < at)
  const same = openPages.value.find((page) => page.position === at && page.route.fullPath === to.fullPath)
  const fresh = relaunching || !same
  openPages.value = [
    ...(relaunching ? [] : below),
    fresh ? { key: `${at} ${to.fullPath} ${Date.now()}`, position: at, route: to as RouteLocationNormalizedLoaded } : same,
  ]
  relaunching?.done()
  relaunching = undefined
})

/** A page whose code could not be fetched is not opened; whoever asked is told, and the page below stays. */
const opened = (going: Promise<unknown>) => going.then((failure) => !failure).catch(() => false)

/** Opens a page on top of the present one. Answers whether it opened. */
export const open = (path: string) => opened(router.push(path))

/** Opens a page in place of the present one. */
export const redirect = (path: string) => opened(router.replace(path))

/** Closes every page and opens this one alone. */
export async function relaunch(path: string) {
  const depth = position()
  const target = router.resolve(path).fullPath
  await new Promise<void>((done) => {
    relaunching = { path: target, done }
    if (depth > 0) router.go(-depth)
    else void router.replace({ path: target, force: true } as never)
  })
}

/** Back to the page below, or home from a page that was opened alone. */
export function back() {
  if (openPages.value.length > 1 || position() > 0) router.back()
  else void redirect(HOME)
}
