/** Plays animation files (SVGA) on a canvas. */
export interface AnimationPlayer {
  /**
   * Answers once the animation is over, whatever happened: played out, stopped by `signal`, missing, broken, or never
   * arrived. So whoever waits for the end goes on. The answer tells whether anything was to be seen.
   */
  play(canvas: HTMLCanvasElement, address: string, how: PlayingHow): Promise<boolean>
}

export interface PlayingHow {
  /** How often it plays; without it, until `signal` stops it. */
  times?: number
  signal: AbortSignal
  /** The first picture is on the canvas. */
  onStart?(): void
}

/** A file that is not here by then comes too late for what it belongs to. */
const PATIENCE = 10_000
/** How much longer than announced a busy phone may need. */
const SLACK = 1000

type Movie = Awaited<ReturnType<import('svga').Parser['load']>>

async function fetchMovie(address: string): Promise<Movie> {
  const { Parser } = await import('svga')
  // One parser for each file: it would mix up the answers of two.
  const parser = new Parser()
  try {
    const movie = await before(PATIENCE, parser.load(new URL(address, location.href).href))
    if (!movie?.frames || !movie.fps) throw new Error(`No animation: ${address}`)
    return movie
  } finally {
    parser.destroy()
  }
}

const before = <T>(time: number, work: Promise<T>) => Promise.race([work, pause(time)])
const pause = (time: number) => new Promise<undefined>((done) => setTimeout(done, time))
const stopped = (signal: AbortSignal) =>
  new Promise<void>((done) => (signal.aborted ? done() : signal.addEventListener('abort', () => done(), { once: true })))

/** Frames and speaking rings stand on many seats at once, so the last files stay unpacked. */
const KEPT = 16
const movies = new Map<string, Promise<Movie>>()

function movieAt(address: string) {
  const known = movies.get(address)
  if (known) return known
  const fresh = fetchMovie(address)
  fresh.catch(() => movies.delete(address))
  movies.set(address, fresh)
  if (movies.size > KEPT) movies.delete(movies.keys().next().value!)
  return fresh
}

export const animation: AnimationPlayer = {
  async play(canvas, address, { times, signal, onStart }) {
    try {
      const movie = await Promise.race([movieAt(address), stopped(signal)])
      if (!movie || signal.aborted) return false
      const { Player } = await import('svga')
      const player = new Player({ container: canvas, loop: times ?? 0 })
      await before(PATIENCE, player.mount(movie))
      const playedOut = new Promise<void>((done) => (player.onEnd = done))
      player.start()
      onStart?.()
      const length = times ? pause((times * movie.frames * 1000) / movie.fps + SLACK) : undefined
      await Promise.race([playedOut, stopped(signal), ...(length ? [length] : [])])
      player.destroy()
      return true
    } catch (error) {
      console.warn('An animation was skipped.', error)
      return false
    }
  },
}
