/** Whether two values from the service say the same, however deep. Who keeps the old one then has nothing to draw. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false
  const [left, right] = [one as Record<string, unknown>, other as Record<string, unknown>]
  const keys = Object.keys(left)
  return keys.length === Object.keys(right).length && keys.every((key) => isSame(left[key], right[key]))
}

/** The newer value, in which every part that says the same as before is the old one: nobody who shows it has to look again. Writes what differs into `now`. */
export function renewed<T>(before: unknown, now: T): T {
  if (before === now || typeof before !== 'object' || typeof now !== 'object' || !before || !now) return now
  const [old, fresh] = [before as Record<string, unknown>, now as Record<string, unknown>]
  const keys = Object.keys(fresh)
  let isOld = Array.isArray(old) === Array.isArray(fresh) && keys.length === Object.keys(old).length
  for (const key of keys) {
    const [held, value] = [old[key], fresh[key]]
    if (held === value) continue
    const kept = renewed(held, value)
    if (kept !== value) fresh[key] = kept
    isOld &&= kept === held
  }
  return isOld ? (old as T) : now
}
