import { type Component, computed, shallowRef } from 'vue'
import { toast } from './components/kit/toast'
import { closeTopLayer } from './composables/useLayer'
import { whenReached } from './connection'
import { HOME, pageAt, resolve, type Route } from './routes'
import { pause } from './utils/time'

/** A page that is open: the top one is seen, the ones below keep their state until the player comes back. */
export interface OpenPage {
  key: number
  /** How many pages lay below it when it was opened. */
  depth: number
  route: Route
  view: Component
}

export const openPages = shallowRef<OpenPage[]>([])
export const topPage = computed(() => openPages.value.at(-1))

/** How many pages lie below the present one. The browser keeps it with each step of its history, also when the page is reloaded. */
const depth = (): number => history.state?.depth ?? 0

/** The newest wish counts: a page that arrives later than the one asked for after it is not shown. */
let wishes = 0
let pagesOpened = 0

/** Puts a page where the browser's history now stands. The one that stood there already comes back as it was. */
function show(route: Route, view: Component) {
  document.title = route.title ? `${route.title} · Quelmora` : 'Quelmora'
  const at = depth()
  const same = openPages.value.find((page) => page.depth === at && page.route.fullPath === route.fullPath)
  const below = openPages.value.filter((page) => page.depth < at)
  openPages.value = [...below, same ?? { key: ++pagesOpened, depth: at, route, view }]
}

/** Steps through the browser's history to where so many pages lie below. That takes a moment, so one step waits for the other. */
let travelling: Promise<void> | undefined
let arrive: (() => void) | undefined
function travelTo(target: number): Promise<void> {
  if (travelling) return travelling.then(() => travelTo(target))
  if (depth() === target) return Promise.resolve()
  travelling = new Promise<void>((done) => (arrive = done)).finally(() => (travelling = undefined))
  history.go(target - depth())
  return travelling
}

/** The app itself steps back; otherwise it is the phone's back key, which closes a sheet before the page beneath it. */
let steppingBack = false

addEventListener('popstate', async () => {
  const isKey = !steppingBack
  steppingBack = false
  if (arrive) {
    arrive()
    arrive = undefined
    return
  }
  const before = topPage.value?.depth ?? 0
  if (isKey && depth() < before && closeTopLayer()) return travelTo(before)
  const wish = ++wishes
  const route = resolve(location.href)
  const view = await pageAt(route).catch(() => undefined)
  if (wish !== wishes) return
  if (view) show(route, view)
  else await travelTo(before)
})

/** Answers whether the page opened. When its code could not be fetched the player is told, and the page below stays. */
async function go(address: string, isAbove: boolean) {
  const wish = ++wishes
  const route = resolve(address)
  if (route.fullPath === topPage.value?.route.fullPath) return false
  const view = await pageAt(route).catch(() => undefined)
  await travelling
  if (!view) toast('页面打不开，请检查网络后重试')
  if (!view || wish !== wishes) return false
  if (isAbove) history.pushState({ depth: depth() + 1 }, '', route.fullPath)
  else history.replaceState({ depth: depth() }, '', route.fullPath)
  show(route, view)
  return true
}

/** Fetches the code of a page that is about to be opened. When it doesn't come, opening the page tells. */
export const expect = (path: string) => void pageAt(resolve(path)).catch(() => {})

/** Opens a page on top of the present one. */
export const open = (path: string) => go(path, true)

/** Opens a page in place of the present one. */
export const redirect = (path: string) => go(path, false)

/** Opens this page alone, in place of all others. */
function beginWith(route: Route, view: Component) {
  history.replaceState({ depth: depth() }, '', route.fullPath)
  openPages.value = []
  show(route, view)
}

/**
 * Where a relaunch leads, while the browser still steps back to the first page.
 * That step loads the app anew when it was reloaded meanwhile, so the target is also written down.
 */
const RELAUNCH = 'relaunch'

/** Closes every page and opens this one alone. */
export async function relaunch(path: string) {
  const route = resolve(path)
  let view: Component | undefined
  // What is open stays until something can take its place, however long the network is gone.
  while (!(view = await pageAt(route).catch(() => undefined))) await pause(1000).then(whenReached)
  wishes++
  sessionStorage.setItem(RELAUNCH, route.fullPath)
  await travelTo(0)
  sessionStorage.removeItem(RELAUNCH)
  beginWith(route, view)
}

/** Opens the first page of all. */
export async function begin(path: string) {
  const route = resolve(sessionStorage.getItem(RELAUNCH) ?? path)
  beginWith(route, await pageAt(route))
  sessionStorage.removeItem(RELAUNCH)
  // To read a page and to build it are two tasks, so that neither holds up a cheap phone.
  await pause(0)
}

/** Back to the page below, or home from a page that was opened alone. */
export function back() {
  if (depth() === 0) return void redirect(HOME)
  steppingBack = true
  history.back()
}
