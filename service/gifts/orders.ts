import type { GiftOrder } from '../../protocol/endpoints/game'
import { CUSTOMER_SERVICE } from '../../protocol/people'
import { Refusal } from '../api'
import type { GiftRow } from '../goods/priceList'
import { readJson } from '../json'
import { type Account, findAccount } from '../accounts/account'
import type { Price } from '../money/prices'
import { personIn, type Room, roomOfGame } from '../rooms/room'
import { catalogue, giftById, priceOf } from './catalogue'

/** A gift on its way, checked: who gets how many of what, and in which room. */
export interface Giving {
  to: Account
  room?: Room
  row: GiftRow
  gift: (typeof catalogue)[number]['gift']
  count: number
  fromBag: boolean
}

/** Where a gift comes from. */
const CATALOGUE = 1
const BAG = 2

const MOST = 99_999
const isCount = (value: number) => Number.isInteger(value) && value > 0 && value <= MOST
/** Phones write numbers as such or as texts. Nothing else is one. */
const numberOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? Number(value) : NaN)

function roomFor(gId: number, people: Account[]): Room | undefined {
  if (gId === 0) return undefined
  const room = roomOfGame(gId)
  if (!room || !people.every(({ uId }) => personIn(room.round, uId))) throw new Refusal('该玩家不在房间内')
  return room
}

function readOrder(from: Account, order: Partial<Record<keyof GiftOrder, unknown>>): Giving {
  const known = giftById(numberOf(order.giftId))
  const type = numberOf(order.giftType)
  if (!known || (type !== CATALOGUE && type !== BAG)) throw new Refusal('请选择礼物')
  const count = numberOf(order.giftCount)
  if (!isCount(count)) throw new Refusal('请选择礼物数量')
  const to = findAccount('korvaneId', numberOf(order.yUId))
  if (!to || to.korvaneId === CUSTOMER_SERVICE) throw new Refusal('请选择送给谁')
  return { ...known, to, room: roomFor(numberOf(order.gId) || 0, [from, to]), count, fromBag: type === BAG }
}

/** The gifts that a phone asks to give, from JSON text. */
export function readOrders(from: Account, text: string): Giving[] {
  const orders = readJson(text)
  if (!Array.isArray(orders) || !orders.length || orders.length > 20) throw new Refusal('请选择礼物')
  return orders.map((order) => readOrder(from, Object(order)))
}

/** What a gift costs now. Gifts from the bag were paid before. */
export function priceOfGiving({ row, count, fromBag }: Giving): Price {
  const { coins = 0, goldCoins = 0 } = fromBag ? {} : priceOf(row)
  return { coins: coins * count, goldCoins: goldCoins * count }
}
