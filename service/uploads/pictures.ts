import { MOST_POINTS } from '../../protocol/endpoints/uploads'

type Size = [width: number, height: number]
const unknown: Size = [0, 0]

/** A JPEG is a row of segments, each with a marker: these may come before the one that begins the picture and tells its size. */
const before = /^ff(c4|cc|db|dd|e.|fe)$/
const begins = /^ffc[0-35-79-bd-f]$/

function jpegSize(bytes: Buffer): Size {
  let at = 2
  const marker = () => bytes.toString('hex', at, at + 2)
  while (before.test(marker())) at += 2 + bytes.readUInt16BE(at + 2)
  return begins.test(marker()) ? [bytes.readUInt16BE(at + 7), bytes.readUInt16BE(at + 5)] : unknown
}

/** WebP has a way of telling it for each way of packing. */
const webpSizes: Record<string, (bytes: Buffer) => Size> = {
  'VP8 ': (bytes) => [bytes.readUInt16LE(26) & 0x3fff, bytes.readUInt16LE(28) & 0x3fff],
  VP8L: (bytes) => [(bytes.readUInt32LE(21) & 0x3fff) + 1, ((bytes.readUInt32LE(21) >> 14) & 0x3fff) + 1],
  VP8X: (bytes) => [bytes.readUIntLE(24, 3) + 1, bytes.readUIntLE(27, 3) + 1],
}

/** The kinds of picture that are taken, told by their first bytes: names and headers can lie. */
const kinds = [
  { extension: 'jpg', format: 'jpeg', type: 'image/jpeg', starts: [[0, 'ffd8ff']], size: jpegSize },
  {
    extension: 'png',
    format: 'png',
    type: 'image/png',
    starts: [[0, '89504e470d0a1a0a']],
    size: (bytes: Buffer): Size => [bytes.readUInt32BE(16), bytes.readUInt32BE(20)],
  },
  {
    extension: 'webp',
    format: 'webp',
    type: 'image/webp',
    starts: [
      [0, '52494646'],
      [8, '57454250'],
    ],
    size: (bytes: Buffer) => webpSizes[bytes.toString('latin1', 12, 16)]?.(bytes) ?? unknown,
  },
] as const
export type PictureKind = (typeof kinds)[number]

export const kindOf = (bytes: Buffer): PictureKind | undefined =>
  kinds.find(({ starts }) => starts.every(([at, hex]) => bytes.subarray(at, at + hex.length / 2).toString('hex') === hex))

/** Can every phone show this picture? */
export function isShowable({ size }: PictureKind, bytes: Buffer): boolean {
  try {
    const [width, height] = size(bytes)
    return width * height > 0 && width * height <= MOST_POINTS
  } catch {
    // It ends before it has told its size.
    return false
  }
}

/** Seconds. Others wait for their turn. */
const LONGEST = 5

/** The same picture drawn anew: where it was taken, and whatever else stood in the file, is gone. Nothing when there is no picture in it. */
export async function redrawn({ format }: PictureKind, bytes: Buffer): Promise<Buffer | undefined> {
  const { default: sharp } = await import('sharp')
  return sharp(bytes, { limitInputPixels: MOST_POINTS })
    .autoOrient()
    .toFormat(format, { quality: 88 })
    .timeout({ seconds: LONGEST })
    .toBuffer()
    .catch(() => undefined)
}

/**
 * The name in the store: the time, "_" and the given name. Of that, only letters, digits, "-" and "_" are kept,
 * so that it can't lead anywhere, and the ending says what the picture is.
 */
export function keyFor(name: string, { extension }: PictureKind, now: number): string {
  const stem = name
    .split(/[\\/]/)
    .at(-1)!
    .replace(/\.[^.]*$/, '')
  return `${now}_${stem.replace(/[^\w-]+/g, '').slice(0, 40)}.${extension}`
}

export const typeOfKey = (key: string) => kinds.find(({ extension }) => key.endsWith(`.${extension}`))?.type
