import { createHash } from 'node:crypto'

/** What games leave to chance. `random` gives a number from 0 up to 1. */

export function shuffled<T>(list: readonly T[], random: () => number): T[] {
  const cards = [...list]
  for (let last = cards.length - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1))
    const held = cards[last]!
    cards[last] = cards[other]!
    cards[other] = held
  }
  return cards
}

export const pick = <T>(list: readonly T[], random: () => number): T | undefined => list[Math.floor(random() * list.length)]

/** Chance that repeats itself: the same seed and salt always throw the same dice. Whoever has seen some can't work out the rest. */
export function dice({ seed }: { seed: number }, ...salt: number[]): () => number {
  let thrown = 0
  let digest: Buffer
  return () => {
    const at = (thrown * 4) % 64
    if (!at)
      digest = createHash('sha512')
        .update([seed, ...salt, thrown].join())
        .digest()
    thrown++
    return digest.readUInt32BE(at) / 2 ** 32
  }
}
