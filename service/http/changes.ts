/*
 * Takes a snapshot of an account's coins and room before a call runs, and hands back a function
 * that compares it with the state afterwards. The answer holds only the parts that differ, or is
 * undefined when none do.
 */
import type { Changed } from '../../protocol/replies'
import type { Account } from '../accounts/account'
import { showTo } from '../rooms/following'
import { firstSight } from '../rooms/polls'
import { placeOf } from '../rooms/room'

/** Looks what a call changes for whoever makes it. */
export function observe(account: Account): () => Changed | undefined {
  const { coins, goldCoins, earnings } = account
  const room = placeOf(account.uId)
  // Kept apart from the room: the same object stays while its version moves on.
  const version = room?.version
  return () => {
    const changed: Changed = {}
    const now = placeOf(account.uId)
    if (now !== room) changed.entered = now && firstSight(now, account)
    else if (room && room.version !== version) changed.room = showTo(account, room)
    if (account.coins !== coins || account.goldCoins !== goldCoins || account.earnings !== earnings)
      changed.purse = { coinNum: account.coins, goldCoinNum: account.goldCoins, wealthNum: account.earnings }
    return changed.room || changed.entered || changed.purse ? changed : undefined
  }
}
