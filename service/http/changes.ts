import type { Changed } from '../../protocol/replies'
import type { Account } from '../accounts/account'
import { showTo } from '../rooms/following'
import { placeOf } from '../rooms/room'

/** Looks what a call changes for whoever makes it. */
export function observe(account: Account): () => Changed | undefined {
  const { coins, goldCoins, earnings } = account
  const room = placeOf(account.uId)
  const version = room?.version
  return () => {
    const changed: Changed = {}
    if (room && room.version !== version && room === placeOf(account.uId)) changed.room = showTo(account, room)
    if (account.coins !== coins || account.goldCoins !== goldCoins || account.earnings !== earnings)
      changed.purse = { coinNum: account.coins, goldCoinNum: account.goldCoins, wealthNum: account.earnings }
    return changed.room || changed.purse ? changed : undefined
  }
}
