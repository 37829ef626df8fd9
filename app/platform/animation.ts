import { within } from '@/utils/time'
import { open, project, send } from './animation/cinema'
import { fetchFilm } from './animation/film'

/** Plays animation files (SVGA) on a canvas. */
interface AnimationPlayer {
  /**
   * Answers once the animation is over, whatever happened: played out, stopped by `signal`, missing, broken, or never
   * arrived. So whoever waits for the end goes on. The answer tells whether anything was to be seen.
   */
  play(canvas: HTMLCanvasElement, address: string, how: PlayingHow): Promise<boolean>
}

interface PlayingHow {
  /** How often it plays; without it, until `signal` stops it. */
  times?: number
  signal: AbortSignal
  /** The first picture is on the canvas. */
  onStart?(): void
}

/** How much longer than announced a busy phone may need. */
const SLACK = 1000

const stopped = (signal: AbortSignal) =>
  new Promise<void>((done) => (signal.aborted ? done() : signal.addEventListener('abort', () => done(), { once: true })))

interface Ready {
  film: number
  seconds: number
}
/** Frames and speaking rings stand on many seats at once, so the last files stay unpacked. */
const KEPT = 16
const films = new Map<string, Promise<Ready>>()

async function prepare(address: string): Promise<Ready> {
  const [film] = await Promise.all([fetchFilm(address), open()])
  const { id, frames, fps } = film
  await send({ load: film }, [film.poses.buffer, ...film.images])
  return { film: id, seconds: frames / fps }
}

function filmAt(address: string) {
  const known = films.get(address)
  if (known) return known
  const fresh = prepare(address)
  fresh.catch(() => films.delete(address))
  films.set(address, fresh)
  if (films.size > KEPT) forget(films.keys().next().value!)
  return fresh
}

/** What is on now plays on. */
function forget(address: string) {
  void films.get(address)?.then(({ film }) => send({ forget: film }))
  films.delete(address)
}

export const animation: AnimationPlayer = {
  async play(canvas, address, { times = 0, signal, onStart }) {
    try {
      const ready = await Promise.race([filmAt(address), stopped(signal)])
      if (!ready || signal.aborted) return false
      const { ended, stop } = project(ready.film, canvas, times, onStart)
      await Promise.race([stopped(signal), times ? within(times * ready.seconds * 1000 + SLACK, ended) : ended])
      stop()
      return true
    } catch (error) {
      console.warn('An animation was skipped.', error)
      return false
    }
  },
}
