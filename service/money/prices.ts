import type { Purse } from '../accounts/account'

/** What something costs, in diamonds, gold diamonds or both. */
export type Price = Partial<Pick<Purse, 'coins' | 'goldCoins'>>

/** How many diamonds one gold diamond stands for. */
export const GOLD = 10

export const total = (prices: readonly Price[]): Price => ({
  coins: prices.reduce((sum, { coins = 0 }) => sum + coins, 0),
  goldCoins: prices.reduce((sum, { goldCoins = 0 }) => sum + goldCoins, 0),
})

/** The whole price in diamonds. */
export const worth = ({ coins = 0, goldCoins = 0 }: Price) => coins + goldCoins * GOLD

/** Paying the rest in gold diamonds: how many diamonds are missing, and what they cost. */
export interface Mix {
  surplusNormalCoin: number
  needTransGoldCoinNums: number
}

/** How a purse can pay: outright, with a mix that its owner has to agree to, or not at all. */
export function payment({ coins = 0, goldCoins = 0 }: Price, purse: Purse): 'outright' | 'tooPoor' | Mix {
  const missing = Math.max(0, coins - purse.coins)
  const gold = Math.ceil(missing / GOLD)
  if (goldCoins + gold > purse.goldCoins) return 'tooPoor'
  return missing ? { surplusNormalCoin: missing, needTransGoldCoinNums: gold } : 'outright'
}
