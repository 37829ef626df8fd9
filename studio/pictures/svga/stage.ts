import sharp from 'sharp'
import { packMovie, type Placement, type Sprite } from './file'

const fps = 30

/** Where an actor's middle is, and how it stands there. */
export interface Pose {
  x: number
  y: number
  scale?: number
  /** Degrees, clockwise. */
  turn?: number
  alpha?: number
  /** Height as a share of the width's scale: below 1 is squashed. */
  squash?: number
}

export interface Actor {
  /** An SVG picture, shown `size` units wide and, unless it says otherwise, as high. */
  picture: string
  size: number
  height?: number
  /** The pose at a time in seconds; nothing while it is off stage. */
  play: (time: number) => Pose | undefined
}

export interface Scene {
  width: number
  height: number
  seconds: number
  actors: Actor[]
}

/** Few different numbers pack better, and a half unit isn't seen. */
const near = (value: number, step: number) => Math.round(value / step) * step

const placed = (width: number, height: number, { x, y, scale = 1, turn = 0, alpha = 1, squash = 1 }: Pose): Placement | undefined => {
  if (alpha < 0.03 || scale < 0.01) return undefined
  const angle = (turn * Math.PI) / 180
  const [a, b] = [scale * Math.cos(angle), scale * Math.sin(angle)]
  const [c, d] = [-b * squash, a * squash]
  const linear = [a, b, c, d].map((value) => near(value, 1 / 256))
  return {
    alpha: near(Math.min(1, alpha), 1 / 32),
    matrix: [...linear, near(x - (a * width + c * height) / 2, 0.5), near(y - (b * width + d * height) / 2, 0.5)],
  }
}

const png = (picture: string, width: number, height: number) =>
  sharp(Buffer.from(picture), { density: 150 }).resize(width, height).png({ palette: true, colours: 48, effort: 10 }).toBuffer()

export const film = async ({ seconds, actors, ...stage }: Scene) => {
  const frames = Math.round(seconds * fps)
  const keys = new Map<string, string>()
  const images: Record<string, Buffer> = {}
  const sprites: Sprite[] = []
  for (const { picture, size, height = size, play } of actors) {
    const wanted = `${size} ${picture}`
    const image = keys.get(wanted) ?? `p${keys.size}`
    if (!keys.has(wanted)) {
      keys.set(wanted, image)
      images[image] = await png(picture, size, height)
    }
    const poses = Array.from({ length: frames }, (_, i) => play(i / fps))
    sprites.push({ image, width: size, height, frames: poses.map((pose) => pose && placed(size, height, pose)) })
  }
  return packMovie({ ...stage, fps, frames, images, sprites })
}
