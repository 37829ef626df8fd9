import { randomInt } from 'node:crypto'

/** The service's one source of chance, from 0 up to 1. Whoever has seen some draws can't foresee the next. */
export const chance = () => randomInt(2 ** 47) / 2 ** 47

export const pick = <T>(list: readonly T[]) => list[randomInt(list.length)]!

/** One of a list, the likelier the more it weighs beside the others. `luck` is a number from 0 up to 1. */
export function weighted<T>(list: readonly T[], weightOf: (one: T) => number, luck: number): T {
  let left = luck * list.reduce((sum, one) => sum + weightOf(one), 0)
  return list.find((one) => (left -= weightOf(one)) < 0) ?? list.at(-1)!
}
