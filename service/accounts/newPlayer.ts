import { together } from '../database'
import { book } from '../money/ledger'
import { createAccount, type Details } from './account'
import { refuseDeparted } from './leaving'

/** What a new player begins with: enough for a first gift and a few comments. */
const startPurse = { coins: 200, goldCoins: 10 }

export const createPlayer = (given: Details) =>
  together(() => {
    refuseDeparted(given)
    const player = createAccount(given)
    book(player, 'welcome', startPurse)
    return player
  })
