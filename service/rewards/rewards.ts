import type { Reward } from '../../protocol/rewards'
import { type Account, changeAccount } from '../accounts/account'
import { together } from '../database'
import { putInBag } from '../goods/bag'
import { gifts } from '../goods/priceList'
import { goodsCalled, own, wear } from '../goods/wardrobe'
import { type About, book, type Reason } from '../money/ledger'

/**
 * What somebody is given: `{ coins: 50, flower: 3, 'frame-sun': 7, 'card-time': [2, 3] }` are fifty diamonds, three flowers,
 * a frame for a week and two cards that run out after three days. Gifts and goods go by the names of their pictures; what one
 * wears for 0 days stays for good. Gold diamonds are no reward: given away they earn wealth, and wealth is paid out.
 */
export type Rewards = Readonly<Record<string, number | readonly [pieces: number, days: number]>>

const points = {
  coins: { name: '钻石', picture: '/static/art/diamond.svg' },
  charm: { name: '魅力', picture: '/static/art/heart.svg' },
}
const isPoints = (what: string): what is keyof typeof points => Object.hasOwn(points, what)

/** A reward as players see it. */
function describe(what: string, amount: Rewards[string]): Reward {
  const [count, days] = typeof amount === 'number' ? [amount] : amount
  if (isPoints(what)) return { kind: what, ...points[what], count }
  const gift = gifts.find(({ picture }) => picture === what)
  if (gift) return { kind: 'gift', name: gift.name, picture: `/gift/${what}.svg`, count, days }
  const { kind, name } = goodsCalled(what)
  const goods = { kind: 'goods', name, picture: kind === 'room' ? `/goods/${what}-night.svg` : `/goods/${what}.svg` } as const
  return kind === 'card' ? { ...goods, count, days } : { ...goods, count: 1, days: count }
}

export const listed = (rewards: Rewards): Reward[] => Object.entries(rewards).map(([what, amount]) => describe(what, amount))

function deliver(account: Account, what: string, { kind, count, days }: Reward, why: Reason, about: About) {
  if (kind === 'coins') book(account, why, { coins: count }, about)
  else if (kind === 'charm') changeAccount(account, { charm: account.charm + count })
  else if (kind === 'gift' || goodsCalled(what).kind === 'card') putInBag(account, what, count, days)
  else {
    own(account, what, days)
    // Whoever has no frame is glad to have one on.
    if (goodsCalled(what).kind === 'frame' && !account.frame) wear(account, what)
  }
}

/** Gives rewards, each to where it belongs, purse, bag or wardrobe, all of them or nothing. Answers what they were, for the phone to show. */
export const give = (account: Account, rewards: Rewards, why: Reason, about: About = {}): Reward[] =>
  together(() =>
    Object.entries(rewards).map(([what, amount]) => {
      const reward = describe(what, amount)
      deliver(account, what, reward, why, about)
      return reward
    }),
  )
