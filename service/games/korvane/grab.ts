import type { KorvaneStatus } from '../../../protocol/status'
import { flag, Refusal } from '../../api'
import { prices } from './rulebook'
import type { Korvane } from './state'

/** Before the cards are dealt, some roles of the game can be had for diamonds, each once. */

type Offer = NonNullable<KorvaneStatus['selectRoleConf']>['roleList']

export const offer = ({ line, bought }: Korvane): Offer =>
  Object.keys(prices)
    .map(Number)
    .filter((role) => line.includes(role))
    .map((roleId) => ({ roleId, price: prices[roleId]!, isSold: flag(Object.values(bought).includes(roleId)) }))

export function buy(state: Korvane, seat: number, role: number): Korvane {
  const wish = offer(state).find(({ roleId }) => roleId === role)
  if (!wish || wish.isSold) throw new Refusal('这个身份被抢了')
  if (state.bought[seat]) throw new Refusal('您已经抢到身份了')
  return { ...state, bought: { ...state.bought, [seat]: role } }
}
