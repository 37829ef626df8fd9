import type { RechargeItem } from '../../protocol/endpoints/activity'
import type { ExchangeItem } from '../../protocol/endpoints/user'

/** Gold diamonds for money. Larger packages have some on top. */
const packages: [yuan: number, more: number][] = [
  [6, 0],
  [30, 0],
  [68, 3],
  [128, 10],
  [328, 32],
  [648, 80],
]

export interface Package extends RechargeItem {
  goldCoins: number
  /** Who delivers what it brings beside gold diamonds. */
  kind?: string
  /** What exactly, for them to read. */
  holds?: unknown
}

export const rechargeItems: Package[] = packages.map(([yuan, more], at) => ({
  itemId: at + 1,
  productId: `quelmora.gold.${yuan}`,
  name: `${yuan + more}金钻`,
  price: String(yuan),
  image: '',
  activityStr: more ? `多送${more}` : '',
  goldCoins: yuan + more,
}))

/** Diamonds for gold diamonds. */
const swaps: [goldCoinNum: number, coins: number][] = [
  [5, 50],
  [10, 100],
  [30, 310],
  [60, 640],
  [120, 1300],
  [300, 3300],
]

export const exchangeItems: (ExchangeItem & { coins: number })[] = swaps.map(([goldCoinNum, coins], at) => {
  const more = coins - goldCoinNum * 10
  return { itemId: at + 101, name: `${coins}钻石`, goldCoinNum, coins, ...(more && { activityStr: `多送${more}` }) }
})
