import type { Account } from '../accounts/account'
import { Refusal } from '../api'

/** A line in which each waits for the one before. */
class Line {
  private last: Promise<unknown> = Promise.resolve()
  length = 0

  wait<T>(work: () => Promise<T>): Promise<T> {
    this.length++
    const done = this.last.then(work).finally(() => this.length--)
    this.last = done.catch(() => undefined)
    return done
  }
}

/** More than the app ever sends at once. */
const MOST = 9
const everybody = new Line()
const own = new WeakMap<Account, Line>()

/**
 * One picture is drawn at a time: each takes a thread that files and passwords would wait for.
 * A player's next one joins the line when their last is done, so that a hundred of them keep nobody else waiting.
 */
export function inTurn<T>(account: Account, draw: () => Promise<T>): Promise<T> {
  const line = own.get(account) ?? new Line()
  own.set(account, line)
  if (line.length >= MOST) throw new Refusal('上一张图片还没处理完，请稍候')
  return line.wait(() => everybody.wait(draw))
}
