import { together } from '../database'
import { book } from '../money/ledger'
import { createAccount } from './account'
import { refuseDeparted } from './leaving'

/** What a new player begins with: enough for a first gift and a few comments. */
const startPurse = { coins: 200, goldCoins: 10 }

export const createPlayer = (given: Parameters<typeof createAccount>[0]) =>
  together(() => {
    refuseDeparted(given)
    const player = createAccount(given)
    book(player, 'welcome', startPurse)
    return player
  })
