/**
 * Does this for each in turn, and for no longer than so many milliseconds at a time: whoever asks the service for something
 * is answered first, however many wait here.
 */
export function inTurns<Thing>(each: (thing: Thing) => void, most: number): (thing: Thing) => void {
  const waiting = new Set<Thing>()
  let isAtWork = false

  function work() {
    const end = performance.now() + most
    for (const thing of waiting) {
      waiting.delete(thing)
      each(thing)
      if (performance.now() > end) break
    }
    isAtWork = waiting.size > 0
    if (isAtWork) setImmediate(work)
  }

  return (thing) => {
    waiting.add(thing)
    if (!isAtWork) setImmediate(work)
    isAtWork = true
  }
}
