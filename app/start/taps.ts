/** A second tap comes so soon, in milliseconds, and so near, in pixels. */
const SOON = 300
const NEAR = 30

const keyOf = (target: Element | null) => target?.closest('label, button, a, [role]')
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
  first = strays ? { ...first, at } : { at, x, y, key: keyOf(target as Element) }
  return strays
}

function spare(event: MouseEvent) {
  if (!isStray(event)) return
  event.preventDefault()
  event.stopImmediatePropagation()
}
addEventListener('click', spare, true)
