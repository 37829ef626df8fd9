/** The kinds of picture that are taken, told by their first bytes: names and headers can lie. */
const kinds = [
  { extension: 'jpg', type: 'image/jpeg', starts: [[0, 'ffd8ff']] },
  { extension: 'png', type: 'image/png', starts: [[0, '89504e470d0a1a0a']] },
  { extension: 'webp', type: 'image/webp', starts: [[0, '52494646'], [8, '57454250']] },
] as const
export type PictureKind = (typeof kinds)[number]

export const kindOf = (bytes: Buffer): PictureKind | undefined =>
  kinds.find(({ starts }) => starts.every(([at, hex]) => bytes.subarray(at, at + hex.length / 2).toString('hex') === hex))

/**
 * The name in the store: the time, "_" and the given name. Of that, only letters, digits, "-" and "_" are kept,
 * so that it can't lead anywhere, and the ending says what the picture is.
 */
export function keyFor(name: string, { extension }: PictureKind, now: number): string {
  const stem = name.split(/[\\/]/).at(-1)!.replace(/\.[^.]*$/, '')
  return `${now}_${stem.replace(/[^\w-]+/g, '').slice(0, 40)}.${extension}`
}

export const typeOfKey = (key: string) => kinds.find(({ extension }) => key.endsWith(`.${extension}`))?.type
