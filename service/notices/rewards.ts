import type { Reward } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { together } from '../database'
import { gifts, goodsTable } from '../goods/priceList'
import { putInBag } from '../gifts/bags'
import { own } from '../goods/owned'
import { type About, book, type Reason } from '../money/ledger'

/**
 * What somebody is given: `{ coins: 50, flower: 3, 'frame-sun': 7 }` are fifty diamonds, three flowers and a frame for a week.
 * Gifts and goods go by the names of their pictures; goods for 0 days stay for good.
 */
export type Rewards = Readonly<Record<string, number>>

const money = {
  coins: { name: '钻石', picture: '/static/art/diamond.svg' },
  goldCoins: { name: '金钻', picture: '/static/art/gold-diamond.svg' },
}
const isMoney = (what: string): what is keyof typeof money => what in money

const FRAME = 4
const OTHER = 1

function describe(what: string, count: number, id: number): Reward {
  const goods = goodsTable.find(({ picture }) => picture === what)
  if (goods) return { id, name: goods.name, relation_type: FRAME, relation_thumb: `/goods/${what}.svg`, relation_time: count || '永久' }
  const { name, picture } = isMoney(what)
    ? money[what]
    : { name: gifts.find((gift) => gift.picture === what)!.name, picture: `/gift/${what}.svg` }
  return { id, name: `${name}×${count}`, relation_type: OTHER, relation_thumb: picture, relation_time: '' }
}

/** The rewards as players see them. */
export const listed = (rewards: Rewards): Reward[] => Object.entries(rewards).map(([what, count], at) => describe(what, count, at + 1))

/** Those among them that one can wear. */
export const equipmentIn = (rewards: Rewards): Rewards =>
  Object.fromEntries(Object.entries(rewards).filter(([what]) => goodsTable.some(({ picture }) => picture === what)))

/** In words, for notices without pictures. */
export const inWords = (rewards: Rewards) =>
  listed(rewards).map(({ name, relation_time }) => (typeof relation_time === 'number' ? `${name}（${relation_time}天）` : name))

/** Puts everything where it belongs: purse, bag or wardrobe. */
export const give = (account: Account, reason: Reason, rewards: Rewards, about: About = {}) =>
  together(() => {
    for (const [what, count] of Object.entries(rewards)) {
      if (isMoney(what)) book(account, reason, { [what]: count }, about)
      else if (gifts.some(({ picture }) => picture === what)) putInBag(account, what, count)
      else own(account, what, count)
    }
  })
