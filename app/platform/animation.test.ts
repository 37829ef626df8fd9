// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { animation } from './animation'

const movie = { frames: 30, fps: 30 }
/** Files of this test by name: some arrive, some fail, some never come. */
const files: Record<string, () => Promise<unknown>> = {
  good: async () => movie,
  missing: () => Promise.reject(new Error('404')),
  empty: async () => ({ frames: 0, fps: 0 }),
  lost: () => new Promise(() => {}),
}
const player = { ends: true }

vi.mock('svga', () => ({
  Parser: class {
    load = (address: string) => files[address.split('/').at(-1)!]!()
    destroy() {}
  },
  Player: class {
    onEnd?: () => void
    async mount() {}
    start() {
      if (player.ends) setTimeout(() => this.onEnd?.(), 1000)
    }
    destroy() {}
  },
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

it.each([
  ['plays out', 'good', true, true, 1000],
  ['ends although the player forgets to say so', 'good', false, true, 2000],
  ['is missing', 'missing', true, false, 0],
  ['holds nothing', 'empty', true, false, 0],
  ['never arrives', 'lost', true, false, 10_000],
])('an animation that %s reports its end', async (_name, file, ends, seen, after) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  player.ends = ends
  const began = Date.now()
  const over = animation.play({} as HTMLCanvasElement, `/${file}`, { times: 1, signal: new AbortController().signal }).then((shown) => [shown, Date.now() - began])
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await over).toEqual([seen, after])
})

it('an endless one goes on until it is stopped', async () => {
  const stop = new AbortController()
  let isOver = false
  player.ends = false
  void animation.play({} as HTMLCanvasElement, '/good', { signal: stop.signal }).then(() => (isOver = true))
  await vi.advanceTimersByTimeAsync(600_000)
  expect(isOver).toBe(false)
  stop.abort()
  await vi.advanceTimersByTimeAsync(0)
  expect(isOver).toBe(true)
})
