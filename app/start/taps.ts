/** A second tap comes so soon, in milliseconds, and so near, in pixels. */
const SOON = 300
const NEAR = 30

const keyOf = (target: EventTarget | null) => (target as Element | null)?.closest('label, button, a, [role]')
let first = { at: -Infinity, x: 0, y: 0, key: undefined as ReturnType<typeof keyOf> }

/**
 * A finger that taps twice means the key that it hit first. Where a sheet has closed in between, or another key has come up,
 * the second tap would open what nobody asked for.
 */
export function isStray({ timeStamp: at, clientX: x, clientY: y, target, detail }: MouseEvent) {
  // The keyboard clicks, too, and what it hits is meant.
  if (!detail) return false
  const isSecond = at - first.at < SOON && Math.hypot(x - first.x, y - first.y) < NEAR
  const strays = isSecond && keyOf(document.elementFromPoint(first.x, first.y)) !== first.key
  first = strays ? { ...first, at } : { at, x, y, key: keyOf(target) }
  return strays
}

const pressable = (target: EventTarget | null) => (target as Element | null)?.closest<HTMLElement>('label, button, a')
/** The key that the finger came down on, until it clicks. */
let pressed: ReturnType<typeof pressable>
/** The key that was tapped last. */
let tapped: ReturnType<typeof pressable>

/**
 * The key that a tap was for, if another is hit. A card may come up, or the keys may move, while the finger is down.
 * One that was drawn anew still says the same.
 */
function slippedFrom({ target, detail }: MouseEvent) {
  const meant = detail ? pressed : undefined
  pressed = undefined
  const hit = pressable(target)
  return meant === hit || (!meant?.isConnected && meant?.textContent === hit?.textContent) ? undefined : meant
}

function direct(event: MouseEvent) {
  const strays = isStray(event)
  const meant = slippedFrom(event)
  if (!strays && !meant) return void (tapped = pressable(event.target))
  event.preventDefault()
  event.stopImmediatePropagation()
  // What has come up over the key that was tapped last is its answer: an impatient finger buys nothing twice.
  if (strays || !meant || meant === tapped) return
  first.key = meant
  if (meant.isConnected) meant.click()
}
addEventListener('pointerdown', ({ target, pointerType }) => (pressed = pointerType === 'touch' ? pressable(target) : undefined), true)
addEventListener('click', direct, true)
