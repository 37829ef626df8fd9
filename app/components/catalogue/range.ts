import { type Scale, stepped } from '@/components/kit/slider'

/** A range of whole steps, low before high. */
export type Range = readonly [low: number, high: number]

/** One end moves to the nearest step, never past the scale or the other end. */
export function moveEnd(range: Range, end: 0 | 1, wanted: number, scale: Scale): Range {
  const to = stepped(wanted, scale)
  if (Number.isNaN(to)) return range
  return end === 0 ? [Math.min(to, range[1]), range[1]] : [range[0], Math.max(to, range[0])]
}

export const isRange = (value: readonly number[]): value is Range =>
  value.length === 2 && value.every((end) => !Number.isNaN(end)) && value[0]! <= value[1]!
export const sameRange = (one: Range, other: Range) => one[0] === other[0] && one[1] === other[1]
