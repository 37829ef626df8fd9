/*
 * Supplies the stock that scenes are assembled from: small SVG pictures as text, and actors that
 * pair a picture and a size with a function from seconds to a pose. Those functions keep no state
 * between calls. What differs from one particle to the next is worked out from its index, so a
 * frame comes out the same whenever it is asked for. Where a function gives undefined, film writes
 * a frame without a placement.
 */
import { cast, type CastName } from '../art'
import { blue, cream, lamp, pink, teal, violet, white, yellow } from '../colours'
import { body, line, mark, type Drawing } from '../drawing'
import { disc, flame, polar, star } from '../shapes'
import { svg } from '../svg'
import { between, into, out, part, pop, shown } from './motion'
import type { Actor, Pose } from './stage'

/** Who and what takes part in more than one animation. */

export const picture = (drawing: Drawing) => svg(120, 120, (palette) => palette.draw(drawing))
export const object = (name: CastName) => picture(cast[name])
export const actor = (image: string, size: number, play: Actor['play']): Actor => ({ picture: image, size, play })

/**
 * colourOf goes round this list, so a long row of particles starts again at yellow with index 6.
 */
const bright = [yellow, pink, teal, blue, lamp, violet]
export const colourOf = (i: number) => bright[i % bright.length] ?? yellow
export const many = (count: number, make: (i: number) => Actor) => Array.from({ length: count }, (_, i) => make(i))

/** Spreads `i` over 0 to 1 without a pattern that the eye can find, the same in every run. */
export const scatter = (i: number, salt = 0) => ((i + 1) * [0.618034, 0.754878, 0.56984][salt % 3]! + salt * 0.37) % 1

/**
 * film renders one PNG for each pairing of size and picture text, so stars of the same colour and
 * size share an image.
 */
export const sparkle = (colour: string) => picture([mark(colour, star(60, 60, 54))])
export const drop = () => picture([mark('#a9dcff', flame(60, 60, 26))])
export const ring = (colour: string) => picture([line(colour, 7, disc(60, 60, 55))])
/**
 * Eight wedges of 22.5 degrees with gaps as wide between them.
 */
const ray = picture([
  mark(
    white,
    ...Array.from({ length: 8 }, (_, i) => `M60 60L${polar(60, 60, 60, i * 45).join(' ')}L${polar(60, 60, 60, i * 45 + 22.5).join(' ')}z`),
  ),
])
export const cloud = picture([body(white, 'M22 88a20 20 0 0 1 2-40 30 30 0 0 1 57-6 23 23 0 0 1 17 46z')])
const confetti = (i: number) => picture([mark(colourOf(i), i % 2 ? disc(60, 60, 44) : 'M20 40h80v40H20z')])

/** Stars that fly out from a point. */
export const burst = (
  x: number,
  y: number,
  start: number,
  { count = 12, reach = 240, size = 40, seconds = 0.9, salt = 0, of = sparkle } = {},
) =>
  many(count, (i) =>
    actor(of(colourOf(i)), size, (time) => {
      // 0 up to the start and 1 from the end on; in both cases the star is off stage.
      const share = part(time, start, start + seconds)
      if (!share || share === 1) return undefined
      // With 12 stars they fly 30 degrees apart, to between 0.6 and 1 times the reach. Each step
      // of salt also turns the fan by 40 degrees.
      const [toX, toY] = polar(x, y, reach * (0.6 + 0.4 * scatter(i, salt)), (i * 360) / count + 40 * salt)
      return { x: between(x, toX, out(share)), y: between(y, toY, out(share)) + 60 * share ** 2, scale: 1 - into(share), turn: 120 * share }
    }),
  )

/** Paper that rains over the stage. */
export const rain = ({ width, height }: { width: number; height: number }, start: number, end: number, count = 22) =>
  many(count, (i) =>
    actor(confetti(i), 26, (time) => {
      // Pieces set off up to 0.8 s late but share one end, so the end must lie beyond start + 0.8.
      const share = part(time, start + scatter(i, 1) * 0.8, end)
      if (!share || share === 1) return undefined
      return {
        x: scatter(i) * width + 30 * Math.sin(time * 4 + i),
        y: between(-30, height * (0.7 + 0.4 * scatter(i, 2)), share),
        turn: time * 300 * (i % 2 ? 1 : -1),
        squash: 0.4 + 0.6 * Math.abs(Math.sin(time * 6 + i)),
        alpha: 1 - part(share, 0.85, 1),
      }
    }),
  )

export const twinkles = (width: number, height: number, end: number, count = 14) =>
  many(count, (i) =>
    actor(sparkle(i % 3 ? cream : yellow), 34, (time) => ({
      x: (0.06 + 0.88 * scatter(i)) * width,
      y: (0.04 + 0.9 * scatter(i, 1)) * height,
      scale: 0.5 + 0.5 * Math.abs(Math.sin(time * 2.5 + i)),
      alpha: shown(time, 0.1 + 0.4 * scatter(i, 2), end),
    })),
  )

/** Grows out of nothing at its place, breathes, and leaves the same way. */
export const appear =
  (x: number, y: number, start: number, end: number) =>
  (time: number): Pose | undefined => {
    if (time < start || time > end) return undefined
    // pop(0) is 0 and into(1) is 1, so the size is nothing at both ends.
    const scale = pop(part(time, start, start + 0.45)) * (1 - into(part(time, end - 0.3, end)))
    return { x, y: y + 8 * Math.sin((time - start) * 4), scale, turn: 3 * Math.sin((time - start) * 3) }
  }

/** They reach beyond every stage. */
export const turningRays = (x: number, y: number, start: number, end: number) =>
  actor(ray, 500, (time) => ({
    x,
    y,
    turn: time * 24,
    scale: 4 * out(part(time, start, start + 0.5)),
    alpha: 0.16 * shown(time, start, end, 0.4),
  }))
