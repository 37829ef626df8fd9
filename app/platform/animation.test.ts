// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { animation } from './animation'
// Here already, so that only the animations take time.
import './animation/projector'

/**
 * 30 frames at 30 fps make one pass last a second, which the expected times below build on.
 */
const movie = { frames: 30, fps: 30, size: { width: 10, height: 10 }, images: {}, sprites: [] }
/** Files of this test by name: some arrive, some fail, some never come. */
const files: Record<string, () => Promise<unknown>> = {
  good: async () => movie,
  missing: () => Promise.reject(new Error('404')),
  // fetchFilm throws on zero frames, so this ends like a missing file.
  empty: async () => ({ ...movie, frames: 0 }),
  // Never settles, so only the 10-second patience of fetchFilm ends the wait.
  lost: () => new Promise(() => {}),
}
vi.mock('svga', () => ({
  Parser: class {
    /**
     * fetchFilm passes a full URL; its last segment is the key in files.
     */
    load = (address: string) => files[address.split('/').at(-1)!]!()
    destroy() {}
  },
}))

/**
 * The movie has no sprites, so drawing needs just these two context methods.
 */
const canvas = { getContext: () => ({ setTransform() {}, clearRect() {} }) } as unknown as HTMLCanvasElement

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

// Each row gives the file, whether frames are drawn, the expected answer and the milliseconds
// until it. Undrawn, one pass of 1000 plus the slack of 1000 makes 2000.
it.each([
  ['plays out', 'good', true, true, 1000],
  ['is drawn no more, as the page is out of sight', 'good', false, true, 2000],
  ['is missing', 'missing', true, false, 0],
  ['holds nothing', 'empty', true, false, 0],
  ['never arrives', 'lost', true, false, 10_000],
])('an animation that %s reports its end', async (_name, file, drawn, seen, after) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The projector's first turn runs directly, but no later one follows, so the film never reports
  // its own end.
  if (!drawn) vi.stubGlobal('requestAnimationFrame', () => 0)
  const began = Date.now()
  const over = animation
    .play(canvas, `/${file}`, { times: 1, signal: new AbortController().signal })
    .then((shown) => [shown, Date.now() - began])
  // Outlasts the slowest row, which takes 10 seconds.
  await vi.advanceTimersByTimeAsync(20_000)
  const [shown, time] = await over
  expect(shown).toBe(seen)
  // Within a frame or two.
  expect(Number(time) - after).toBeLessThan(40)
  expect(Number(time)).toBeGreaterThanOrEqual(after)
})

it('an endless one goes on until it is stopped', async () => {
  const stop = new AbortController()
  let isOver = false
  // Without times it defaults to 0, which sets no time limit.
  void animation.play(canvas, '/good', { signal: stop.signal }).then(() => (isOver = true))
  await vi.advanceTimersByTimeAsync(600_000)
  expect(isOver).toBe(false)
  stop.abort()
  // Moves no time, but lets the pending promises settle.
  await vi.advanceTimersByTimeAsync(0)
  expect(isOver).toBe(true)
})
