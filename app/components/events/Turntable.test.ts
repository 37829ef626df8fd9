// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import Turntable from './Turntable.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const prizes = (count: number) => Array.from({ length: count }, (_, at) => ({ id: at + 1, name: `${at + 1}`, thumb: '' }))
/**
 * Degrees from the inline style, or 0 where nothing is rotated.
 */
const turnOf = (element: { attributes(name: string): string | undefined }) =>
  Number(/rotate\(([\d.]+)deg/.exec(element.attributes('style') ?? '')?.[1] ?? 0)

it.each([
  { count: 6, even: true },
  { count: 6, even: false },
  { count: 8, even: false },
])('brings each of $count prizes under the pointer, one after the other (even: $even)', async ({ count, even }) => {
  const wheel = mount(Turntable, { props: { turnTableList: prizes(count), even } })
  for (const { id } of prizes(count)) {
    // Not awaited: the turn ends only when the fake clock is moved on below.
    void wheel.vm.turntableRotate(id)
    // A list that changes meanwhile moves nothing.
    await wheel.setProps({ turnTableList: prizes(count).toReversed() })
    await vi.advanceTimersByTimeAsync(3000)
    const face = turnOf(wheel.get('.face'))
    // A prize is under the pointer when its own angle and the face's add up to full turns: one at
    // 60 with the face at 1020 gives 1080, three times 360. Rounding absorbs fractions of a
    // degree.
    const top = wheel.findAll('.prize').filter((prize) => Math.round(turnOf(prize) + face) % 360 === 0)
    expect(top.map((prize) => prize.text())).toEqual([String(id)])
    // The wheel already has its final angle, but this prize is only announced within the next 3000
    // ms.
    expect(wheel.emitted('drawPrizeOk')?.length ?? 0).toBe(id - 1)
    await wheel.setProps({ turnTableList: prizes(count) })
    await vi.advanceTimersByTimeAsync(3000)
    expect(wheel.emitted('drawPrizeOk')).toHaveLength(id)
  }
})

it('shows at once what was won and is not on the wheel, and refuses a second turn', async () => {
  const wheel = mount(Turntable, { props: { turnTableList: prizes(6) } })
  // Awaited without moving the clock, so this would hang if a missing prize started a turn.
  await wheel.vm.turntableRotate(99)
  expect(wheel.emitted('drawPrizeOk')).toHaveLength(1)
  void wheel.vm.turntableRotate(2)
  void wheel.vm.turntableRotate(3)
  await vi.advanceTimersByTimeAsync(10_000)
  // One from prize 99 and one from prize 2; the call for 3 came during the turn and adds none.
  expect(wheel.emitted('drawPrizeOk')).toHaveLength(2)
})
