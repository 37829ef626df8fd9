/** All ways to take so many of a list, each in the order of the list. */
export function subsets(from: readonly number[], size: number): number[][] {
  if (!size) return [[]]
  return from.flatMap((first, at) => subsets(from.slice(at + 1), size - 1).map((rest) => [first, ...rest]))
}
