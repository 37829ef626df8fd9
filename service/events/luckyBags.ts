import type { Account } from '../accounts/account'
import { addFeat } from '../feats/feats'
import { addOffer, onPaid, type PlacedOrder } from '../money/orders'
import { asWords } from '../rewards/names'
import { give, type Rewards } from '../rewards/rewards'
import { addDraws } from './draws'

/** Gifts and draws for money. They are worth about what the same money buys elsewhere. */
interface Holds {
  rewards: Rewards
  draws: number
}
interface LuckyBag extends Holds {
  itemId: number
  yuan: number
  name: string
}

export const luckyBags: readonly LuckyBag[] = [
  { itemId: 301, yuan: 9, name: '小福袋', rewards: { wish: 1, tea: 2 }, draws: 1 },
  { itemId: 302, yuan: 98, name: '大福袋', rewards: { castle: 1, flower: 5 }, draws: 10 },
  { itemId: 303, yuan: 198, name: '满月福袋', rewards: { rocket: 1, whale: 1 }, draws: 20 },
]
export const productOf = ({ yuan }: LuckyBag) => `quelmora.luckybag.${yuan}`

const KIND = 'luckyBag'
for (const bag of luckyBags) {
  const { itemId, yuan, name, rewards, draws } = bag
  const holds: Holds = { rewards, draws }
  addOffer({ kind: KIND, itemId, productId: productOf(bag), name, price: String(yuan), image: '', activityStr: '', goldCoins: 0, holds })
}

onPaid(KIND, (account: Account, { orderId: order, item }: PlacedOrder) => {
  const { rewards, draws } = item.holds as Holds
  const given = give(account, rewards, 'recharge', { order })
  addDraws(account, { paid: draws })
  addFeat(account, 'boughtLuckyBag', { order })
  return [...given.map(asWords), `${draws}次抽奖`]
})
