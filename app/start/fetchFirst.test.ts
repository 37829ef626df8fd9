// @vitest-environment happy-dom
import { afterEach, expect, it, vi } from 'vitest'
import { fetchFirst } from './fetchFirst'

vi.mock('@/connection', () => ({ reach: async () => true, whenReached: async () => {} }))
afterEach(() => void vi.unstubAllGlobals())

it('begins the page anew, once, for a script that the browser has given up', async () => {
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  vi.stubGlobal('fetch', async () => new Response('export {}'))
  // The file itself arrives, so both rounds fail in load(). The first leaves 'lost
  // assets/notices.js' in sessionStorage; the second finds it there and returns before the reload.
  for (let tries = 0; tries < 2; tries++) {
    const opened = fetchFirst(() => Promise.reject(new TypeError('Failed to fetch')), ['assets/notices.js'])
    await expect(opened).rejects.toThrow('Failed to fetch')
  }
  expect(reload).toHaveBeenCalledTimes(1)
})
