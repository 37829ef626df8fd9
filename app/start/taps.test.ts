// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'

/** A key, as far as a tap looks at it. */
const key = () => {
  const element = { closest: () => element }
  return element
}
const page = { top: key() }
document.elementFromPoint = () => page.top as never
const { isStray } = await import('./taps')

let now = 0
/** Taps what lies on top after so many milliseconds. Answers whether it counts. */
const tap = (after: number, { x = 100, detail = 1 } = {}) =>
  !isStray({ timeStamp: (now += after), clientX: x, clientY: 100, target: page.top, detail } as unknown as MouseEvent)

it('a second quick tap counts for the same key, and never for what has come up in its place', () => {
  expect([tap(1000), tap(100)]).toEqual([true, true])
  page.top = key()
  expect([tap(100), tap(200), tap(200, { x: 120 })]).toEqual([false, false, false])
  expect([tap(100, { x: 200 }), tap(400)]).toEqual([true, true])
  page.top = key()
  expect([tap(100, { detail: 0 }), tap(300)]).toEqual([true, true])
})

/** A finger that comes down on one key and leaves from another, each time in another place. */
let x = 300
function press(from: HTMLElement, to = from) {
  from.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'touch', bubbles: true }))
  to.dispatchEvent(new MouseEvent('click', { clientX: (x += 100), detail: 1, bubbles: true }))
}

it('an impatient finger runs nothing twice when the answer comes up beneath it', () => {
  const [buy, close] = [vi.fn(), vi.fn()]
  const [key, card] = [document.createElement('button'), document.createElement('button')]
  Object.assign(key, { onclick: buy })
  Object.assign(card, { onclick: close })
  document.body.append(key, card)
  press(key)
  press(key, card)
  expect([buy, close].map((run) => run.mock.calls.length)).toEqual([1, 0])
})
