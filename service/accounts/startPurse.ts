import type { Account } from './account'

/** What a new player begins with: enough for a first gift and a few comments. */
export const startPurse = { coins: 200, goldCoins: 10 } satisfies Partial<Account>
