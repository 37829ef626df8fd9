/** A scale of whole steps. */
export interface Scale {
  min: number
  max: number
  step: number
}

/** How a slider looks and what it says. Sizes are in px. */
export interface SliderLook {
  format?: (value: number) => string
  disabled?: boolean
  height?: number
  barHeight?: number
  blockSize?: number
  backgroundColor?: string
  activeColor?: string
  blockColor?: string
  tipVisible?: boolean
  decorationVisible?: boolean
  label: string
}

/** The step that is nearest to what was wanted. */
export function stepped(wanted: number, { min, max, step }: Scale) {
  if (step >= max - min) throw new RangeError('步长不能大于或等于滑块区间（max - min）')
  // Steps such as 0.1 would leave a tail of digits.
  return Math.min(max, Math.max(min, Number((min + Math.round((wanted - min) / step) * step).toFixed(6))))
}
