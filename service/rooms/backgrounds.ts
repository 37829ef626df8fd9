import type { RoomBackground } from '../../protocol/status'
import { type Account, accountOf } from '../accounts/account'
import { flag } from '../api'
import { goodsTable } from '../goods/priceList'
import { numberOf } from '../goods/records'
import { ownedBy, ownsUntil } from '../goods/wardrobe'
import type { Room } from './room'

/** The backgrounds of rooms, by number: first those that every room may have, then those that its host can own. */
const free = ['月夜小镇', '林间篝火', '雾港灯塔', '星空露台']
const sold = goodsTable.filter(({ kind }) => kind === 'room')
const indexOf = (at: number) => free.length + at + 1

export function mayHave(index: number, host: Account): boolean {
  const goods = sold[index - 1 - free.length]
  return Boolean(free[index - 1] ?? (goods && ownsUntil(host, goods.picture) !== undefined))
}

/** The background with which the rooms of this player begin. */
export const ownBackground = ({ room }: Account) => (room ? indexOf(sold.findIndex(({ picture }) => picture === room)) : 1)

export function backgrounds({ background, host }: Room): RoomBackground[] {
  const now_use = (index: number) => flag(index === background)
  const owner = accountOf(host)
  // Asked with every change of a room: robots buy nothing.
  const owned = owner && !owner.robot ? ownedBy(owner) : undefined
  return [
    ...free.map((name, at) => ({ goods_id: '' as const, goods_index: at + 1, name, can_use: 1 as const, now_use: now_use(at + 1) })),
    ...sold.map((goods, at) => ({
      goods_id: numberOf(goods),
      goods_index: indexOf(at),
      name: goods.name,
      can_use: flag(owned?.has(goods.picture)),
      now_use: now_use(indexOf(at)),
    })),
  ]
}
