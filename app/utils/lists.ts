export const arrayToString = (list: unknown) => (Array.isArray(list) ? list.join(',') : '')

/** The pieces between commas; what reads as a number becomes one, and an empty piece is 0. */
export function stringToArray(text: unknown): (string | number)[] {
  if (typeof text !== 'string' || !text) return []
  return text.split(',').map((piece) => (Number.isNaN(Number(piece)) ? piece.trim() : Number(piece)))
}

export const findObjectByKey = <T, K extends keyof T>(list: readonly T[] | undefined, key: K, value: T[K]) =>
  Array.isArray(list) ? (list as readonly T[]).find((item) => item[key] === value) : undefined

type Comparator<T> = (a: T, b: T) => number

/** A comparator for `sort`, from a test of what comes first. */
export const getSort =
  <T>(less: (a: T, b: T) => boolean): Comparator<T> =>
  (a, b) =>
    less(a, b) ? -1 : less(b, a) ? 1 : 0

/** Asks one comparator after the other until one can tell. */
export const getMutipSort =
  <T>(comparators: Comparator<T>[]): Comparator<T> =>
  (a, b) => {
    for (const compare of comparators) {
      const order = compare(a, b)
      if (order) return order
    }
    return 0
  }
