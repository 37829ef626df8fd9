import type { Order, Report } from './projector'
// oxlint-disable-next-line import/default -- the bundler answers with the address of the script
import script from './worker.ts?worker&url'

/** Where films are drawn: beside the page if the browser can, else on it. */

const besides = 'Worker' in globalThis && 'transferControlToOffscreen' in HTMLCanvasElement.prototype

type Listener = (report: Report) => void
const listeners = new Set<Listener>()
const tell: Listener = (report) => listeners.forEach((listener) => listener(report))

let worker: Worker | undefined
let opening: Promise<void> | undefined

/** A worker whose script did not arrive stays silent for good, so it begins when the script is here. */
async function begin() {
  const answer = await fetch(script)
  if (!answer.ok) throw new Error(`${script} answered ${answer.status}`)
  await answer.blob()
  worker = new Worker(script, { type: 'module' })
  worker.addEventListener('message', ({ data }: MessageEvent<Report>) => tell(data))
}

/** Has to be done before anything is sent. */
export async function open() {
  if (besides)
    await (opening ??= begin().catch((error) => {
      opening = undefined
      throw error
    }))
}

export async function send(order: Order, belongings: Transferable[] = []) {
  if (besides) worker!.postMessage(order, belongings)
  else (await import('./projector')).take(order, tell)
}

/** Canvases that the worker draws on. It can hold them only until the page has dropped them. */
const screens = new WeakMap<HTMLCanvasElement, number>()
const gone = besides ? new FinalizationRegistry<number>((screen) => void send({ gone: screen })) : undefined

let count = 0

function screenOf(canvas: HTMLCanvasElement): number | HTMLCanvasElement {
  if (!besides) return canvas
  const known = screens.get(canvas)
  if (known) return known
  const screen = ++count
  const lent = canvas.transferControlToOffscreen()
  screens.set(canvas, screen)
  gone!.register(canvas, screen)
  void send({ screen, canvas: lent }, [lent])
  return screen
}

/** Shows a film on a canvas, `times` times or, with 0, until it is stopped. */
export function project(film: number, canvas: HTMLCanvasElement, times: number, onStart?: () => void) {
  const play = ++count
  const ended = new Promise<void>((done) => {
    const listen: Listener = (report) => {
      if ('started' in report && report.started === play) onStart?.()
      if (!('ended' in report) || report.ended !== play) return
      listeners.delete(listen)
      done()
    }
    listeners.add(listen)
  })
  void send({ play, film, on: screenOf(canvas), times })
  return { ended, stop: () => void send({ stop: play }) }
}
