import type { Reward } from '../../protocol/rewards'
import { type Account, changeAccount } from '../accounts/account'
import { together } from '../database'
import { putInBag } from '../gifts/bags'
import { own } from '../goods/owned'
import { gifts, goodsTable } from '../goods/priceList'
import { type About, book, type Reason } from '../money/ledger'

/**
 * What somebody is given: `{ coins: 50, flower: 3, 'frame-sun': 7 }` are fifty diamonds, three flowers and a frame for a week.
 * Gifts and goods go by the names of their pictures; goods for 0 days stay for good. Gold diamonds are no reward:
 * given away they earn wealth, and wealth is paid out.
 */
export type Rewards = Readonly<Record<string, number>>

const points = {
  coins: { name: '钻石', picture: '/static/art/diamond.svg' },
  charm: { name: '魅力', picture: '/static/art/heart.svg' },
}
const isPoints = (what: string): what is keyof typeof points => Object.hasOwn(points, what)

/** A reward as players see it. */
function describe(what: string, amount: number): Reward {
  if (isPoints(what)) return { kind: what, ...points[what], count: amount }
  const gift = gifts.find(({ picture }) => picture === what)
  if (gift) return { kind: 'gift', name: gift.name, picture: `/gift/${what}.svg`, count: amount }
  const goods = goodsTable.find(({ picture }) => picture === what)
  if (!goods) throw new Error(`There is no reward called ${what}`)
  return { kind: 'goods', name: goods.name, picture: `/goods/${what}.svg`, count: 1, days: amount }
}

export const listed = (rewards: Rewards): Reward[] => Object.entries(rewards).map(([what, amount]) => describe(what, amount))

const deliver: Record<Reward['kind'], (account: Account, what: string, amount: number, why: Reason, about: About) => void> = {
  coins: (account, _what, coins, why, about) => book(account, why, { coins }, about),
  charm: (account, _what, charm) => changeAccount(account, { charm: account.charm + charm }),
  gift: putInBag,
  goods: own,
}

/** Puts everything where it belongs, purse, bag or wardrobe, all of it or nothing. Answers what it was, for the phone to show. */
export const give = (account: Account, rewards: Rewards, why: Reason, about: About = {}): Reward[] =>
  together(() =>
    Object.entries(rewards).map(([what, amount]) => {
      const reward = describe(what, amount)
      deliver[reward.kind](account, what, amount, why, about)
      return reward
    }),
  )
