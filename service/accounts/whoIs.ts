import { Refusal } from '../api'
import { MINUTE } from '../time'
import { type Account, findAccount } from './account'
import { followedBy } from './follows'
import { Limit } from './limits'

/** Public numbers are given in turn. This is enough to look for friends and at whoever one meets, and too little to list everybody. */
const strangers = new Limit(30, MINUTE, '操作太频繁，请稍后再试')
/** Somebody who was looked at a moment ago costs nothing: a profile asks for several things. */
const met = new Limit(1, MINUTE)

/** The player with this public number, whichever road leads to them. Whoever the asker follows is no stranger. */
export function meet(number: string | undefined, asker: Account): Account | undefined {
  const korvaneId = Number(number)
  const found = findAccount('korvaneId', korvaneId)
  const pair = `${asker.uId} ${korvaneId}`
  if (!met.isSpent(pair) && !(found && followedBy(asker.uId).has(found.uId))) {
    strangers.spend(asker.uId)
    met.take(pair)
  }
  return found
}

/** Whom a phone means: anybody by public number, the asker also by account id or without a word. */
export function whoIs(named: string | undefined, asker: Account): Account {
  const found = named === undefined || named === asker.uId || named === String(asker.korvaneId) ? asker : meet(named, asker)
  if (!found) throw new Refusal('没有找到该玩家')
  return found
}

/** Whom a phone means, where the asker themselves won't do. */
export function whoElse(named: string | undefined, asker: Account): Account {
  const found = whoIs(named, asker)
  if (found === asker) throw new Refusal('没有找到该玩家')
  return found
}
