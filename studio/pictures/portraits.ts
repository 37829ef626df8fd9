/*
 * Generates numbered portraits for two crowds as small JPEG files. For each number, head picks one
 * feature from each list by modulo arithmetic and has DiceBear draw it, and portrait sets the
 * result on a two-tone ground and rasterises it. No step uses chance, so a number keeps its face
 * between runs. Raising a count only adds faces, whereas a longer or shorter list deals the
 * features anew.
 */
import { createAvatar } from '@dicebear/core'
import * as lorelei from '@dicebear/lorelei'
import sharp from 'sharp'
import { cream, ink, unlit } from './colours'

/** The faces to choose from when a player brings no picture: line heads on a half-lit disc. */

type Pick<T> = readonly [T, ...T[]]

interface Crowd {
  count: number
  hair: Pick<number>
  eyes: Pick<number>
  mouths: Pick<number>
  brows: Pick<number>
  heads: Pick<number>
  /** One in so many wears it; 0 for nobody. */
  glasses: number
  /**
   * Like glasses and earrings an interval, not a percentage: 6 gives a beard to the numbers 4, 10,
   * 16 and so on, counted from 0.
   */
  beard: number
  earrings: number
}

const crowds: Record<'nan' | 'nv', Crowd> = {
  nan: {
    count: 68,
    hair: [4, 1, 5, 7, 39, 2, 11, 8, 20, 3, 12, 22, 6, 28, 43, 9, 37, 47, 44],
    eyes: [5, 2, 18, 4, 10, 14, 6, 20, 21, 12, 24],
    mouths: [1, 5, 2, 6, 4, 14, 10],
    brows: [1, 5, 3, 2, 7, 10, 9],
    heads: [1, 2],
    glasses: 5,
    beard: 6,
    earrings: 0,
  },
  nv: {
    count: 73,
    hair: [13, 26, 24, 19, 31, 15, 46, 35, 14, 48, 18, 23, 38, 32, 10, 42, 16, 33, 17, 29, 41, 30, 21],
    eyes: [5, 21, 18, 6, 23, 2, 10, 24, 4, 19, 20],
    mouths: [1, 3, 5, 2, 6, 14, 4],
    brows: [1, 6, 2, 5, 9, 12],
    heads: [2, 3, 4],
    glasses: 7,
    beard: 0,
    earrings: 4,
  },
}

const discs: Pick<string> = ['#ffb273', '#8fc0ff', '#ffd25e', '#ffa9c5', '#7fe0cb', '#c6b3ff']
const hairColours: Pick<string> = [ink, '#5a2b1c', ink, '#c9481f', ink, '#2b3a7a', '#7a3b25']

/** Each list turns at its own pace, so no two people share all their features. */
const turn = <T>(list: Pick<T>, n: number) => list[n % list.length] ?? list[0]
const variant = (n: number) => `variant${String(n).padStart(2, '0')}`
/**
 * Gives DiceBear a probability of 100 or 0, so nothing is left to chance. An interval of 0 yields
 * 0 before the modulo is used. The offset must be smaller than the interval, or nobody would
 * match.
 */
const every = (nth: number, n: number, offset: number) => (nth && n % nth === offset ? 100 : 0)
/**
 * DiceBear takes hex colours without the leading #.
 */
const plain = (colour: string) => colour.slice(1)

const head = (crowd: Crowd, n: number) => {
  // Counts how often the hair list has been used up and shifts the other lists. In nan, numbers 1
  // and 20 both get hair variant01, but the mouth moves from happy05 to happy01, as (20 + 1) % 7
  // is 0.
  const round = Math.floor(n / crowd.hair.length)
  const options = {
    seed: String(n),
    hair: [variant(turn(crowd.hair, n))],
    eyes: [variant(turn(crowd.eyes, n + 3 * round))],
    mouth: [`happy${String(turn(crowd.mouths, n + round)).padStart(2, '0')}`],
    eyebrows: [variant(turn(crowd.brows, n + 2 * round))],
    head: [variant(turn(crowd.heads, n + round))],
    glasses: [variant(turn([1, 4, 3, 5], n + round))],
    glassesProbability: every(crowd.glasses, n, 3),
    beardProbability: every(crowd.beard, n, 4),
    earringsProbability: every(crowd.earrings, n, 1),
    hairAccessoriesProbability: 0,
    frecklesProbability: 0,
    hairColor: [plain(turn(hairColours, n + 2 * round))],
    skinColor: [plain(cream)],
  }
  // The cast is needed because the variant names are built at run time; the compiler therefore
  // won't notice a number that lorelei does not have. The last replace touches just the first svg
  // tag and gives the nested picture its place: from y = 7 to 266, so its lower edge is cut off at
  // 240.
  return createAvatar(lorelei, options as lorelei.Options)
    .toString()
    .replace(/<metadata.*?<\/metadata>/s, '')
    .replace('<svg', '<svg x="-6" y="7" width="259" height="259"')
}

const portrait = async (crowd: Crowd, n: number) => {
  // Moves the colours on by one after every six, so the rows differ: number 5 takes the sixth
  // colour, number 6 the second.
  const disc = turn(discs, n + Math.floor(n / discs.length))
  const picture =
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="480" height="480">` +
    `<path fill="${disc}" d="M0 0h240v240H0z"/><path fill="${unlit(disc)}" d="M120 0h120v240H120z"/>${head(crowd, n)}</svg>`
  // Rendered at 480 and halved, which smooths the thin lines.
  return sharp(Buffer.from(picture)).resize(240).jpeg({ quality: 62, mozjpeg: true }).toBuffer()
}

export const portraits = async () => {
  const files: Record<string, Buffer> = {}
  for (const [folder, crowd] of Object.entries(crowds)) {
    // Numbers count from 0 inside and from 1 in the file names, so n = 3, the first with glasses,
    // is 4.jpg.
    for (let n = 0; n < crowd.count; n++) files[`${folder}/${n + 1}.jpg`] = await portrait(crowd, n)
  }
  return files
}
