import { within } from '@/utils/time'

/** An animation as plain numbers, so that it can be drawn anywhere. */
export interface Film {
  id: number
  width: number
  height: number
  fps: number
  frames: number
  images: ImageBitmap[]
  /** Which image each part shows. */
  parts: number[]
  /** How each part stands in each frame: opacity, the six numbers of its transform, width and height. */
  poses: Float32Array
}

export const POSE = 9

/** A file that is not here by then comes too late for what it belongs to. */
const PATIENCE = 10_000

type Movie = Awaited<ReturnType<import('svga').Parser['load']>>

const toBitmap = async (image: Movie['images'][string]) => {
  if (typeof image !== 'string') return createImageBitmap(image)
  return createImageBitmap(new Blob([Uint8Array.from(atob(image), (sign) => sign.charCodeAt(0))]))
}

let count = 0

/** Keeps of a movie what is drawn: pictures, and where they are. */
async function develop({ images, sprites, size, fps, frames }: Movie): Promise<Film> {
  const shown = sprites.filter(({ imageKey }) => images[imageKey])
  const keys = [...new Set(shown.map(({ imageKey }) => imageKey))]
  const poses = new Float32Array(shown.length * frames * POSE)
  let at = 0
  for (const { frames: stances } of shown) {
    for (const { alpha, transform, layout } of stances) {
      const { a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0 } = transform ?? {}
      poses.set([alpha, a, b, c, d, tx, ty, layout.width, layout.height], at)
      at += POSE
    }
  }
  return {
    id: ++count,
    ...size,
    fps,
    frames,
    images: await Promise.all(keys.map((key) => toBitmap(images[key]!))),
    parts: shown.map(({ imageKey }) => keys.indexOf(imageKey)),
    poses,
  }
}

/** Fetches an SVGA file. */
export async function fetchFilm(address: string): Promise<Film> {
  const { Parser } = await import('svga')
  // One parser for each file: it would mix up the answers of two.
  const parser = new Parser()
  try {
    const movie = await within(PATIENCE, parser.load(new URL(address, location.href).href))
    if (!movie?.frames || !movie.fps) throw new Error(`No animation: ${address}`)
    return await develop(movie)
  } finally {
    parser.destroy()
  }
}
