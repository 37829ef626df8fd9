import type { Area } from '@/platform/pictures'

/** How a picture lies under a square frame: the point of it in the middle, and screen px for each of its own points. */
export interface View {
  x: number
  y: number
  scale: number
}
interface Size {
  width: number
  height: number
}
const DEEPEST = 5

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most)

/** The nearest view that leaves no part of the frame empty. */
export function fit({ x, y, scale }: View, { width, height }: Size, frame: number): View {
  const least = frame / Math.min(width, height)
  const fitting = between(least, scale, least * DEEPEST)
  const half = frame / 2 / fitting
  return { x: between(half, x, width - half), y: between(half, y, height - half), scale: fitting }
}

/** Moves the picture with a finger. */
export const move = ({ x, y, scale }: View, dx: number, dy: number): View => ({ x: x - dx / scale, y: y - dy / scale, scale })

/** Zooms and leaves in its place what is `dx`, `dy` px from the middle of the frame. */
export const zoom = ({ x, y, scale }: View, by: number, dx = 0, dy = 0): View => ({
  x: x + dx / scale - dx / (scale * by),
  y: y + dy / scale - dy / (scale * by),
  scale: scale * by,
})

/** What of the picture is in the frame. */
export function areaOf({ x, y, scale }: View, frame: number): Area {
  const side = frame / scale
  return { x: x - side / 2, y: y - side / 2, width: side, height: side }
}
