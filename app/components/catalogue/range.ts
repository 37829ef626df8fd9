/** A range of whole steps, low before high. */
export type Range = readonly [low: number, high: number]

export interface Scale {
  min: number
  max: number
  step: number
}

/** One end moves to the nearest step, never past the scale or the other end. */
export function moveEnd(range: Range, end: 0 | 1, wanted: number, { min, max, step }: Scale): Range {
  if (step >= max - min) throw new RangeError('步长不能大于或等于滑块区间（max - min）')
  if (!Number.isFinite(wanted)) return range
  const stepped = Math.min(max, Math.max(min, min + Math.round((wanted - min) / step) * step))
  return end === 0 ? [Math.min(stepped, range[1]), range[1]] : [range[0], Math.max(stepped, range[0])]
}

export const isRange = (value: readonly number[]): value is Range => value.length === 2 && value.every((end) => !Number.isNaN(end)) && value[0]! <= value[1]!
export const sameRange = (one: Range, other: Range) => one[0] === other[0] && one[1] === other[1]
