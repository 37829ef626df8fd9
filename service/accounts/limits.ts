import { Refusal } from '../api'
import { steadyNow } from '../time'

const FEW = 10_000

/**
 * So many times for one person, number or address within a stretch of time, and no more.
 * A try is counted before its outcome is known, so that many at once gain nothing; a good one gives its count back.
 */
export class Limit {
  private readonly counts = new Map<string, { count: number; until: number }>()
  /** So many counts may gather before the old ones among them are looked for. */
  private room = FEW

  constructor(
    private readonly most: number,
    private readonly time: number,
    private readonly refusal = '操作太频繁，请稍后再试',
  ) {}

  /** Counts a try, and refuses one too many in words. */
  spend(key: string, amount = 1) {
    if (!this.take(key, amount)) throw new Refusal(this.refusal)
  }

  /** Counts a try, and answers whether so much was left. */
  take(key: string, amount = 1): boolean {
    const now = steadyNow()
    const known = this.counts.get(key)
    if (!known || known.until <= now) {
      this.forgetOld(now)
      this.counts.set(key, { count: amount, until: now + this.time })
      return true
    }
    if (known.count + amount > this.most) return false
    known.count += amount
    return true
  }

  giveBack(key: string, amount = 1) {
    const known = this.counts.get(key)
    if (known) known.count = Math.max(0, known.count - amount)
  }

  /** Nothing is left for now. */
  isSpent(key: string) {
    const known = this.counts.get(key)
    return known !== undefined && known.until > steadyNow() && known.count >= this.most
  }

  /** Begins anew, and answers how many there were. */
  forget(key: string) {
    const known = this.counts.get(key)
    this.counts.delete(key)
    return known?.count ?? 0
  }

  private forgetOld(now: number) {
    if (this.counts.size < this.room) return
    for (const [key, { until }] of this.counts) if (until <= now) this.counts.delete(key)
    // With room for twice as many as are needed, however many that are, each new count pays for no more than a look or two.
    this.room = Math.max(FEW, 2 * this.counts.size)
  }
}
