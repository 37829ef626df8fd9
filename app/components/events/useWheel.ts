import { onScopeDispose, shallowRef } from 'vue'
import { device } from '@/platform/device'
import { pause } from '@/utils/time'

/** What a field of a wheel shows. */
export interface WheelPrize {
  id: number
  name: string
  thumb: string
}

/** How far a wheel turns, in degrees from where it rests, and for how long. An eased turn slows down before it stops. */
export interface Spin {
  angle: number
  time: number
  eased?: boolean
}

/** One full turn, and how many come before the prize. */
const TURN = 1500
const TURNS = 2
/** At one speed, until a prize that stands this share of a turn away is under the pointer. */
export const evenly = (share: number): Spin => ({ angle: (TURNS + share) * 360, time: (TURNS + share) * TURN })

/** Turns a wheel. */
export function useWheel() {
  const spin = shallowRef<Spin>()
  let turn = 0

  /** Sets the wheel back, whatever it does. */
  function reset() {
    turn++
    spin.value = undefined
  }
  onScopeDispose(reset)

  /** Answers when the wheel has stood still for a while, and whether it was left to. */
  async function play(next: Spin, rest: number): Promise<boolean> {
    const own = ++turn
    spin.value = device.isCalm() ? { ...next, time: 0 } : next
    await pause(spin.value.time + rest)
    return own === turn
  }

  return { spin, play, reset }
}
