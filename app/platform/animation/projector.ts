import { type Film, POSE } from './film'

/** Draws films onto canvases. It runs in a worker, where nothing that the page does can make it stutter; or, in older browsers, on the page. */

export type Order =
  | { load: Film }
  | { forget: number }
  /** A canvas of the page that is drawn from here on; and that it is gone. */
  | { screen: number; canvas: OffscreenCanvas }
  | { gone: number }
  | { play: number; film: number; on: number | HTMLCanvasElement; times: number }
  | { stop: number }
/** The first picture of a showing is there, or it is over. */
export type Report = { started: number } | { ended: number }

type Context = OffscreenCanvasRenderingContext2D | CanvasRenderingContext2D

const films = new Map<number, Film>()
const screens = new Map<number, OffscreenCanvas>()
const showings = new Map<number, () => void>()

function draw(context: Context, { width, height, images, parts, poses, frames }: Film, frame: number) {
  context.setTransform(1, 0, 0, 1, 0, 0)
  context.clearRect(0, 0, width, height)
  for (let part = 0; part < parts.length; part++) {
    const at = (part * frames + frame) * POSE
    const alpha = poses[at]!
    if (alpha < 0.05) continue
    context.globalAlpha = alpha
    context.setTransform(poses[at + 1]!, poses[at + 2]!, poses[at + 3]!, poses[at + 4]!, poses[at + 5]!, poses[at + 6]!)
    context.drawImage(images[parts[part]!]!, 0, 0, poses[at + 7]!, poses[at + 8]!)
  }
}

function show({ play, film: id, on, times }: Extract<Order, { play: number }>, report: (report: Report) => void) {
  const film = films.get(id)
  const canvas = typeof on === 'number' ? screens.get(on) : on
  const context = canvas?.getContext('2d') as Context | undefined
  if (!film || !canvas || !context) return report({ ended: play })
  canvas.width = film.width
  canvas.height = film.height
  const start = performance.now()
  let last = -1
  let next = 0

  function end() {
    cancelAnimationFrame(next)
    showings.delete(play)
    context!.clearRect(0, 0, film!.width, film!.height)
    report({ ended: play })
  }
  function turn() {
    const frame = Math.floor(((performance.now() - start) / 1000) * film!.fps)
    if (times && frame >= times * film!.frames) return end()
    if (frame !== last) draw(context!, film!, frame % film!.frames)
    if (last < 0) report({ started: play })
    last = frame
    next = requestAnimationFrame(turn)
  }
  showings.set(play, end)
  turn()
}

export function take(order: Order, report: (report: Report) => void) {
  if ('load' in order) films.set(order.load.id, order.load)
  else if ('forget' in order) films.delete(order.forget)
  else if ('screen' in order) screens.set(order.screen, order.canvas)
  else if ('gone' in order) screens.delete(order.gone)
  else if ('stop' in order) showings.get(order.stop)?.()
  else show(order, report)
}
