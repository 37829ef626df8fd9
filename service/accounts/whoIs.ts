import { Refusal } from '../api'
import { type Account, findAccount } from './account'

/** Whom a phone means: anybody by public number, the asker also by account id or without a word. */
export function whoIs(named: string | undefined, asker: Account): Account {
  const found = named === undefined || named === asker.uId ? asker : findAccount('korvaneId', Number(named))
  if (!found) throw new Refusal('没有找到该玩家')
  return found
}

/** The same where only somebody else will do. */
export function whoElse(named: string | undefined, asker: Account): Account {
  const found = whoIs(named, asker)
  if (found === asker) throw new Refusal('没有找到该玩家')
  return found
}
