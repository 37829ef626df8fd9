/*
 * Plays the service, Apple's shop and the payment apps with scripted answers, and checks what goes
 * out, what the player hears and what a purchase returns. Diamond purchases run through `buy`,
 * which records each request while the test answers `mixQuestion` from outside. Apple purchases
 * get a made-up shop whose `finish` calls are recorded. The stores and the toast are renewed
 * before each test, but `mixQuestion` and the ids of unanswered purchases live in their modules,
 * so a test has to settle what it begins.
 */
import '../../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import * as API from '@/api'
import { shownToast } from '@/components/kit/toast'
import { type AppleShop, type Transaction, waysToPay } from '@/platform/pay'
import { useMyPublic } from '@/store/my_public'
import { buyFromApple } from './apple'
import { mixQuestion, mixUnasked } from './mix'
import type { Purchase } from '../../../protocol/records'
import { purchase } from './purchase'
import { payWith, ways } from './ways'

/**
 * `vi.mock` is moved above the imports, so a plain constant would not exist yet when its factory
 * runs. `vi.hoisted` moves this one up too.
 */
const open = vi.hoisted(() => vi.fn())
vi.mock('@/navigation', () => ({ open }))

const reply = (errno = 200, usermsg = '', data?: unknown) => ({ error: { errno, errmsg: usermsg, usermsg, data } })
/**
 * The answer that makes `purchase` ask for gold diamonds; the 3 is what has to come back as
 * `agreedGold`.
 */
const offer = reply(435, '', { surplusNormalCoin: 30, needTransGoldCoinNums: 3 })
/**
 * A timer fires after the promise callbacks that are waiting, so by then the first answer has been
 * read and the question is up.
 */
const soon = () => new Promise((next) => setTimeout(next))

beforeEach(() => {
  vi.restoreAllMocks()
  setActivePinia(createPinia())
  useMyPublic().setUserInfo({ userBase: { korvaneId: 10_001 } })
  open.mockReset()
  shownToast.value = undefined
})

/** Buys, while the service answers this, and tells the request ids that it got. */
function buy(what: string, ...answers: (ReturnType<typeof reply> | 'lost')[]) {
  const ids: string[] = []
  const agreed: (number | undefined)[] = []
  const send = async ({ requestId, agreedGold }: Purchase) => {
    ids.push(requestId)
    agreed.push(agreedGold)
    const answer = answers.shift()
    // A request beyond the scripted answers fails like a lost one.
    if (!answer || answer === 'lost') throw new Error('no network')
    return answer
  }
  // `done` is handed out unawaited, because a purchase that asks can't end before the test has
  // answered.
  return { ids, agreed, done: purchase({ what, send, refused: '没买到' }) }
}

it('sends the same request again after consent, and not without it', async () => {
  const agreed = buy('a', offer, reply())
  await soon()
  expect(mixQuestion.value).toMatchObject({ needTransGoldCoinNums: 3 })
  mixQuestion.value!.answer(true)
  expect(await agreed.done).toBeTruthy()
  // Both requests carry one id. The first names no gold, the second the 3 that were agreed to.
  expect([agreed.ids[0], agreed.agreed]).toEqual([agreed.ids[1], [undefined, 3]])

  const declined = buy('b', offer, reply())
  await soon()
  mixQuestion.value!.answer(false)
  // A no ends it after one request, and without a toast, since the player knows why.
  expect([await declined.done, declined.ids.length, shownToast.value]).toEqual([undefined, 1, undefined])
})

it('takes two quick taps for one purchase: who declines has paid nothing', async () => {
  const [first, second] = [buy('a', offer, reply()), buy('a', offer, reply())]
  await soon()
  mixQuestion.value!.answer(false)
  // The second tap finds the same key under way and returns at once, so its `send` is never called
  // and it has no ids.
  expect([await first.done, await second.done, first.ids.length, second.ids.length]).toEqual([undefined, undefined, 1, 0])
})

it('asks no more once the player said so, but tells what it spends, until that is taken back', async () => {
  const first = buy('a', offer, reply())
  await soon()
  // The second `true` stores the consent for this player, so the next purchase goes through with a
  // toast in place of a question.
  mixQuestion.value!.answer(true, true)
  await first.done
  expect(await buy('b', offer, reply()).done).toBeTruthy()
  expect(shownToast.value?.text).toContain('3金钻')
  mixUnasked(false)
  const third = buy('c', offer, reply())
  await soon()
  mixQuestion.value!.answer(false)
  expect(await third.done).toBeUndefined()
})

it('takes its question back when it is too late for an answer, and asks none after that', async () => {
  const isOver = ref(false)
  const buyRole = (what: string) => purchase({ what, send: async () => offer, refused: '没买到', until: () => isOver.value })
  const late = buyRole('a')
  await soon()
  expect(mixQuestion.value).toBeDefined()
  // The watcher in `agreeToMix` sees the change and answers no, which also clears the question.
  isOver.value = true
  expect([await late, mixQuestion.value]).toEqual([undefined, undefined])
  // The request still goes out, but `until` is checked before a question is made.
  expect([await buyRole('b'), mixQuestion.value]).toEqual([undefined, undefined])
})

it('keeps the id of a purchase that got no answer, and makes a new one after any other', async () => {
  const lost = buy('c', 'lost')
  expect([await lost.done, shownToast.value?.text]).toEqual([undefined, '网络状况不佳，请检查后重试'])
  // The lost purchase left its id behind, and this try takes it up. Any answer, even a refusal,
  // then removes the id, so the third try gets a new one.
  const again = buy('c', reply(500, '礼物已下架'))
  await again.done
  expect([again.ids, shownToast.value?.text]).toEqual([lost.ids, '礼物已下架'])
  const third = buy('c', reply(433))
  await third.done
  expect(third.ids).not.toEqual(lost.ids)
  expect(open).toHaveBeenCalledWith('/pages/affair/recharge/recharge?needToast=1')
})

/**
 * The user name of a payment carries the order id, which `verify` sends along with the receipt.
 */
const transaction = (username: string, transactionState = '1'): Transaction => ({
  transactionState,
  transactionReceipt: `receipt ${username}`,
  payment: { username },
})

// What an earlier run left unfinished is verified before the new order is made, hence `old` before
// `new`. When the service refuses, neither is finished, so both stay with Apple for another try.
it.each([
  ['credited', reply(), ['old', 'new'], 'new'],
  ['refused', reply(500, '支付凭证无效'), [], undefined],
])('finishes an Apple purchase only when the service has credited it: %s', async (_how, answer, finished, bought) => {
  const done: string[] = []
  const shop: AppleShop = {
    unfinished: async () => [transaction('old')],
    buy: async ({ username }) => transaction(username),
    finish: async ({ payment }) => void done.push(payment.username),
  }
  vi.spyOn(API.activity, 'createOrder').mockResolvedValue({ ...reply(), orderId: 'new' })
  vi.spyOn(API.activity, 'verifyReceipt').mockResolvedValue(answer)
  expect([await buyFromApple(shop, 1, 'quelmora.gold.6'), done]).toEqual([bought, finished])
})

// Without a product id it ends before any order is asked for, so that row's order goes unused. In
// the last row the shop does answer, but with a state other than 1.
it.each([
  ['no such product', undefined, reply(), '1', '商品信息异常', '无法从apple获取商品列表'],
  ['no order', 'gold', reply(500, '商品已下架'), '1', '商品已下架', '支付流程异常'],
  ['no money', 'gold', { ...reply(), orderId: 'new' }, '2', '支付状态为:2', '状态码异常'],
])('says why an Apple purchase failed, to the player and to the makers: %s', async (_how, productId, order, state, said, reported) => {
  const shop: AppleShop = { unfinished: async () => [], buy: async ({ username }) => transaction(username, state), finish: async () => {} }
  vi.spyOn(API.activity, 'createOrder').mockResolvedValue(order)
  const report = vi.spyOn(API.activity, 'reportPayError').mockResolvedValue(reply())
  expect(await buyFromApple(shop, 1, productId)).toBeUndefined()
  // The report also holds the time, so just a part of it is compared.
  expect([shownToast.value?.text, report.mock.lastCall?.[0].error]).toEqual([said, expect.stringContaining(reported)])
})

it('hands each payment app its own part of an order', async () => {
  const paid: unknown[] = []
  // `push` returns the new length, so this is always true and counts as paid.
  const app = { isInstalled: async () => true, pay: async (ticket: unknown) => paid.push(ticket) > 0 }
  // The apps are put into the existing object, because `pay` looks them up there when it is
  // called.
  Object.assign(waysToPay, { weixin: app, ali: app })
  const weixin = { appId: 'a', nonceStr: 'n', packageName: 'p', partnerId: 'm', prepayId: 'o', timeStamp: 't', sign: 's' }
  for (const way of ways) expect(await payWith(way, { orderId: 'new', weixin, ali: 'order' })).toBe('paid')
  expect(paid).toEqual([{ appid: 'a', noncestr: 'n', package: 'p', partnerid: 'm', prepayid: 'o', timestamp: 't', sign: 's' }, 'order'])
})
