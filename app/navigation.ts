import { computed, shallowRef } from 'vue'
import { createRouter, createWebHistory, loadRouteLocation, type RouteLocationNormalizedLoaded } from 'vue-router'
import { toast } from './components/kit/toast'
import { closeTopLayer } from './composables/useLayer'
import { whenReached } from './connection'
import { HOME, routes } from './routes'
import { pause } from './utils/time'

/** A page that is open: the top one is seen, the ones below keep their state until the player comes back. */
export interface OpenPage {
  key: string
  /** How many pages lay below it when it was opened. */
  depth: number
  route: RouteLocationNormalizedLoaded
}

/**
 * Where in the browser's history the app begins: what lies before belongs to other sites.
 * A reload keeps the history that the app had made; only a fresh arrival begins anew.
 */
const BASE = 'firstPage'
if (history.state?.position === undefined) sessionStorage.setItem(BASE, String(history.length - 1))
const base = Number(sessionStorage.getItem(BASE) ?? 0)

export const router = createRouter({ history: createWebHistory(), routes })

export const openPages = shallowRef<OpenPage[]>([])
export const topPage = computed(() => openPages.value.at(-1))

/** How many pages lie below the present one. */
const depth = () => Math.max(0, Number(history.state?.position ?? base) - base)

/**
 * Where a relaunch leads, while the browser still steps back to the first page.
 * That step loads the app anew when it was reloaded meanwhile, so the target is also written down.
 */
const RELAUNCH = 'relaunch'
const begun = sessionStorage.getItem(RELAUNCH)
let relaunching: { path: string; done?: () => void } | undefined = begun ? { path: begun } : undefined

/** The same page again counts as a new one. */
function inPlace(address: string) {
  const { path, query, hash } = router.resolve(address)
  return { path, query, hash, replace: true, force: true }
}

router.beforeEach((to) => {
  if (!relaunching || to.fullPath === relaunching.path) return
  return inPlace(relaunching.path)
})

/** The app itself steps back; otherwise it is the phone's back key, which closes a sheet before the page beneath it. */
let steppingBack = false

router.beforeEach(() => {
  const pressed = !relaunching && !steppingBack && depth() < (topPage.value?.depth ?? 0)
  if (pressed && closeTopLayer()) return false
})

router.afterEach((to, _from, failure) => {
  steppingBack = false
  if (failure) return
  document.title = to.meta.title ? `${to.meta.title} · Quelmora` : 'Quelmora'
  const at = depth()
  const below = openPages.value.filter((page) => page.depth < at)
  const same = openPages.value.find((page) => page.depth === at && page.route.fullPath === to.fullPath)
  const fresh = relaunching || !same
  openPages.value = [
    ...(relaunching ? [] : below),
    fresh ? { key: `${at} ${to.fullPath} ${Date.now()}`, depth: at, route: to as RouteLocationNormalizedLoaded } : same,
  ]
  relaunching?.done?.()
  relaunching = undefined
  sessionStorage.removeItem(RELAUNCH)
})

/** A page whose code could not be fetched is not opened: the player and whoever asked are told, and the page below stays. */
const opened = (going: Promise<unknown>) =>
  going.then(
    (failure) => !failure,
    () => (toast('页面打不开，请检查网络后重试'), false),
  )

/** Fetches the code of a page that is about to be opened. When it doesn't come, opening the page tells. */
export const expect = (path: string) => void loadRouteLocation(router.resolve(path)).catch(() => {})

/** Opens a page on top of the present one. Answers whether it opened. */
export const open = (path: string) => opened(router.push(path))

/** Opens a page in place of the present one. */
export const redirect = (path: string) => opened(router.replace(path))

/** The code of the page is here, however long the network was gone. */
async function ready(path: string) {
  const page = router.resolve(path)
  while (!page.matched[0]?.redirect && !(await loadRouteLocation(page).catch(() => undefined))) await pause(1000).then(whenReached)
}

/** Closes every page and opens this one alone. */
export async function relaunch(path: string) {
  const target = router.resolve(path).fullPath
  // What is open stays until something can take its place.
  await ready(target)
  const below = depth()
  await new Promise<void>((done) => {
    relaunching = { path: target, done }
    sessionStorage.setItem(RELAUNCH, target)
    if (below > 0) router.go(-below)
    else void router.replace(inPlace(target))
  })
}

/** Back to the page below, or home from a page that was opened alone. */
export function back() {
  if (depth() === 0) return void redirect(HOME)
  steppingBack = true
  router.back()
}
