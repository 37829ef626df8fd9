import type { RoomBackground } from '../../protocol/status'
import { type Account, accountOf } from '../accounts/account'
import { flag } from '../api'
import { goodsTable } from '../goods/priceList'
import { numberOf } from '../goods/records'
import { ownedBy, ownsUntil } from '../goods/wardrobe'
import type { Room } from './room'

/** Where a room can be, by number: first the places that every room may have, then those that its host owns. */
const free = ['月夜小镇', '林间篝火', '雾港灯塔', '星空露台']
const places = goodsTable.filter(({ kind }) => kind === 'room')
const indexOf = (place: number) => free.length + place + 1

export function mayBeAt(index: number, host: Account): boolean {
  const place = places[index - 1 - free.length]
  return Boolean(free[index - 1] ?? (place && ownsUntil(host, place.picture) !== undefined))
}

/** Where the rooms of this player begin. */
export const placeOfOwn = ({ room }: Account) => (room ? indexOf(places.findIndex(({ picture }) => picture === room)) : 1)

export function backgrounds({ background, host }: Room): RoomBackground[] {
  const now_use = (index: number) => flag(index === background)
  const owner = accountOf(host)
  // Asked with every change of a room: robots buy nothing.
  const owned = owner && !owner.robot ? ownedBy(owner) : undefined
  return [
    ...free.map((name, at) => ({ goods_id: '' as const, goods_index: at + 1, name, can_use: 1 as const, now_use: now_use(at + 1) })),
    ...places.map((goods, at) => ({
      goods_id: numberOf(goods),
      goods_index: indexOf(at),
      name: goods.name,
      can_use: flag(owned?.has(goods.picture)),
      now_use: now_use(indexOf(at)),
    })),
  ]
}
