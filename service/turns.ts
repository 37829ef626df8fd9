import type { AccountId } from '../protocol/records'
import { Refusal } from './refusal'

/** Things that wait for each other. */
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

/** More than the app ever asks for at once. */
const MOST = 9

/**
 * What takes long is done once at a time in the whole service. A player's next one joins the line when their last is done,
 * so that a hundred of them keep nobody else waiting.
 */
export class Turns {
  private readonly everybody = new Line()
  private readonly players = new Map<AccountId, Line>()

  async take<T>(uId: AccountId, work: () => Promise<T>): Promise<T> {
    const own = this.players.get(uId) ?? new Line()
    if (own.length >= MOST) throw new Refusal('操作太频繁，请稍候')
    this.players.set(uId, own)
    try {
      return await own.wait(() => this.everybody.wait(work))
    } finally {
      if (!own.length) this.players.delete(uId)
    }
  }
}
