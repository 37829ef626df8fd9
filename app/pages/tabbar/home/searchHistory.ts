export const LONGEST = 4
const KEPT = 2

/** The numbers searched last, newest first. One that is there already keeps its place. */
export const remember = (history: readonly string[], number: string): string[] =>
  history.includes(number) ? [...history] : [number, ...history].slice(0, KEPT)

/** What the phone kept, if it is still a list of numbers. */
export const readHistory = (kept: unknown): string[] =>
  Array.isArray(kept) ? kept.filter((number): number is string => typeof number === 'string').slice(0, KEPT) : []
