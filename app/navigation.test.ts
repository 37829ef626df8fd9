// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

/**
 * `vi.mock` is lifted above the rest of the file, so what its factory uses has to be lifted too.
 */
const { arrivals } = vi.hoisted(() => ({ arrivals: new Map<string, () => void>() }))
vi.mock('./routes', () => ({
  HOME: '/home',
  resolve: (address: string) => ({
    path: new URL(address, location.origin).pathname,
    fullPath: new URL(address, location.origin).pathname,
  }),
  /** Pages called slow arrive when the test says so, lost ones never. */
  pageAt: ({ path }: { path: string }) =>
    path === '/lost'
      ? Promise.reject(new Error())
      : new Promise((done) => (path.startsWith('/slow') ? arrivals.set(path, () => done({})) : done({}))),
}))
const { back, begin, open, openPages, redirect, relaunch } = await import('./navigation')
const shown = () => openPages.value.map(({ route }) => route.path)

it('opens the page that was asked for last, and keeps the one below when a page is lost', async () => {
  await begin('/home')
  const slow = open('/slow')
  expect(await open('/family')).toBe(true)
  // The slow page arrives after `/family` was asked for, so its wish is outdated and it stays
  // hidden.
  arrivals.get('/slow')!()
  // The second `/family` answers false because that page is already on top.
  expect([await slow, await open('/family'), await open('/lost')]).toEqual([false, false, false])
  expect(shown()).toEqual(['/home', '/family'])
})

it('leads to the page below, in place, and to one page alone, also when two ask for that', async () => {
  const [home] = openPages.value
  back()
  // The history step ends in a later `popstate`, so the test waits; the same key shows that home
  // was not opened anew.
  await vi.waitFor(() => expect(openPages.value).toEqual([home]))
  await open('/shop')
  await redirect('/bag')
  await open('/purse')
  expect(shown()).toEqual(['/home', '/bag', '/purse'])
  // Both travel to depth 0, the second after the first, so `/sign-in` is put there last and stays
  // alone.
  await Promise.all([relaunch('/home'), relaunch('/sign-in')])
  expect([shown(), history.state.depth, location.pathname]).toEqual([['/sign-in'], 0, '/sign-in'])
})
