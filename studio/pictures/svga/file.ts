import { deflateSync } from 'node:zlib'

/**
 * An SVGA 2 file is one packed protocol-buffer record: the stage, its pictures as PNG,
 * and for each sprite where it stands in every frame.
 */
export interface Movie {
  width: number
  height: number
  fps: number
  frames: number
  images: Record<string, Buffer>
  sprites: Sprite[]
}

export interface Sprite {
  image: string
  width: number
  height: number
  /** Undefined while it isn't seen. */
  frames: (Placement | undefined)[]
}

export interface Placement {
  alpha: number
  /** a, b, c, d, tx, ty of a plane transform. */
  matrix: number[]
}

const varint = (value: number): number[] => (value < 128 ? [value] : [(value & 127) | 128, ...varint(value >>> 7)])

const whole = (field: number, value: number) => Buffer.from([...varint(field << 3), ...varint(value)])
const bytes = (field: number, content: Buffer) =>
  Buffer.concat([Buffer.from([...varint((field << 3) | 2), ...varint(content.length)]), content])
const text = (field: number, value: string) => bytes(field, Buffer.from(value))
const record = (field: number, ...parts: Buffer[]) => bytes(field, Buffer.concat(parts))

/** Zero is what a missing number reads as. */
const number = (field: number, value: number) => {
  if (!value) return Buffer.alloc(0)
  const buffer = Buffer.alloc(5)
  buffer.writeUInt8((field << 3) | 5)
  buffer.writeFloatLE(value, 1)
  return buffer
}

const frame = ({ width, height }: Sprite, place: Placement | undefined) =>
  place
    ? record(
        2,
        number(1, place.alpha),
        record(2, number(3, width), number(4, height)),
        record(3, ...place.matrix.map((value, i) => number(i + 1, value))),
      )
    : record(2)

export const packMovie = ({ width, height, fps, frames, images, sprites }: Movie) =>
  deflateSync(
    Buffer.concat([
      text(1, '2.0.0'),
      record(2, number(1, width), number(2, height), whole(3, fps), whole(4, frames)),
      ...Object.entries(images).map(([key, png]) => record(3, text(1, key), bytes(2, png))),
      ...sprites.map((sprite) => record(4, text(1, sprite.image), ...sprite.frames.map((place) => frame(sprite, place)))),
    ]),
    { level: 9 },
  )
