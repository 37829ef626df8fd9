import { Refusal } from './refusal'

/** What goes wrong while nobody waits for an answer. The operator hears of it, and the service goes on. */

/** Tells in a sentence why the service can't start. */
export function giveUp(why: string): never {
  console.error(`\n  ${why}\n`)
  process.exit(1)
}

const PAUSE = 60_000
const MOST = 100
const told = new Map<string, number>()

/**
 * The same trouble is told once a minute: what happens every moment would soon fill the disk. A disk that is full already
 * troubles each room and each call in its own way, so no more than a hundred of them are told in a minute.
 */
export function report(where: string, error: unknown) {
  const trouble = `${where} ${error}`
  const now = Date.now()
  const isOld = (at: number) => Math.abs(now - at) >= PAUSE
  if (!isOld(told.get(trouble) ?? 0)) return
  if (told.size >= MOST) for (const [old, at] of told) if (isOld(at)) told.delete(old)
  if (told.size >= MOST) return
  told.set(trouble, now)
  console.error(where, error)
}

/** Does something that may go wrong. To be refused is no trouble: a robot may want what it can't have, as people do. */
export function attempt(where: string, work: () => void) {
  try {
    work()
  } catch (error) {
    if (!(error instanceof Refusal)) report(where, error)
  }
}

/** Reads rows of a list. One that can't be read is reported, and missing alone. */
export const readEach = <Row extends { id: number | string }, Told>(what: string, rows: readonly Row[], read: (row: Row) => Told): Told[] =>
  rows.flatMap((row) => {
    try {
      return [read(row)]
    } catch (error) {
      report(`${what} ${row.id} can't be read:`, error)
      return []
    }
  })

/** Does something again and again for as long as the service runs. */
export const every = (milliseconds: number, where: string, work: () => void) =>
  void setInterval(() => attempt(where, work), milliseconds).unref()
