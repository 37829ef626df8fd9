import { createHash } from 'node:crypto'
import type { Town } from './town'

/** Chance that repeats itself: the same story, night and seat always throw the same dice. Whoever has seen some can't work out the rest. */
export function dice({ seed }: Town, ...salt: number[]): () => number {
  let thrown = 0
  let digest: Buffer
  return () => {
    const at = (thrown * 4) % 64
    if (!at) digest = createHash('sha512').update([seed, ...salt, thrown].join()).digest()
    thrown++
    return digest.readUInt32BE(at) / 2 ** 32
  }
}

export const pick = <T>(list: readonly T[], random: () => number): T | undefined => list[Math.floor(random() * list.length)]
