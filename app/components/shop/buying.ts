import * as API from '@/api'
import { granted } from '@/api/granted'
import { confirm } from '@/components/kit/dialogs'
import { toastDone } from '@/components/kit/toast'
import { purchase } from '@/components/money/purchase'
import { inquireMoney } from '@/components/money/purse'
import { open } from '@/navigation'
import type { Goods } from '../../../protocol/endpoints/goods'
import { type Choice, isCard } from './goods'

/** Puts something on (1) or takes it off (2). */
export async function dress({ goods_id }: Goods, type: 1 | 2) {
  if (!(await granted(API.goods.useGoods({ goods_id, type }), '装扮失败'))) return false
  toastDone(type === 1 ? '装扮成功' : '卸下成功')
  void inquireMoney()
  return true
}

/** The way to more money, for whoever wants it. What they were buying waits for them. */
async function poor(from: string) {
  if (!(await confirm({ title: '提示', text: '余额不足，请前往充值', ok: '去充值' }))) return
  void API.statistics.submit(`${from}-余额不足-进入充值`)
  void open('/pages/affair/recharge/recharge')
}

/** Buys what was chosen for the price that was shown. Answers whether it is theirs. */
export async function buy({ goods_id }: Goods, { price, time_type, goods_count }: Choice, from: string) {
  const order = { goods_id, time_type, goods_count }
  const bought = await purchase({
    what: ['goods', order],
    send: (paying) => API.goods.buyGoods({ ...order, price, ...paying }),
    refused: '购买失败',
    poor: () => poor(from),
  })
  return Boolean(bought)
}

/** Says that it is theirs, and offers to put it on. Whoever buys in the shop learns where it lies. */
export async function welcome(goods: Goods, from: string) {
  if (isCard(goods)) return toastDone('购买成功，可在游戏中使用')
  const text = `是否立刻使用装扮？${from === '背包' ? '' : '之后也可以在背包中装扮'}`
  if (await confirm({ title: '购买成功', text, ok: '装扮' })) await dress(goods, 1)
}
