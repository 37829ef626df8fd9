/*
 * Shows the owner of an order a page on which they choose how its payment ends. GET answers with
 * the offer; POST carries the chosen outcome, and "paid" goes on to receivePayment. Nothing is
 * remembered between the two: each request finds the order anew and compares its owner with the
 * session in the cookie.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { askerOf, tokenOf } from '../accounts/sessions'
import { settings } from '../settings'
import { isTrial } from './providers'
import { findOrder, type PlacedOrder, receivePayment } from './orders'

/** Stands in for the payment services that aren't connected. It says so, and takes no money. */

const page = (body: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>试用收银台 · Quelmora</title><link rel="icon" href="/icon.svg">
<style>
  body { box-sizing: border-box; margin: 0 auto; max-width: 480px; min-height: 100vh; padding: 28px 24px; background: #151a2e; color: #fbf6ee; font: 16px/1.55 system-ui, "PingFang SC", "Noto Sans SC", sans-serif; text-align: center }
  h1 { margin: 0 0 12px; font-size: 22px } p { margin: 0; color: #bac1dc }
  .note { padding: 12px 16px; border-radius: 14px; background: #3a2720; color: #ffa866; font-weight: 700 }
  dl { margin: 24px 0 } dt { color: #bac1dc } dd { margin: 0; font-size: 40px; font-weight: 700; line-height: 1.3 }
  form { display: grid; gap: 12px } button { min-height: 50px; border: 0; border-radius: 99px; background: #2b3456; color: #fbf6ee; font: 700 17px system-ui, sans-serif; cursor: pointer }
  button:first-child { background: #ff8f3f; color: #12162b; box-shadow: inset 0 -4px #cf5f18 }
</style>
${body}
</html>
`

/**
 * The form has no action, so it posts to the page's own address, just as the script does. Without
 * the script it still works as an ordinary form.
 */
const offer = ({ item }: PlacedOrder) =>
  page(`<h1>试用收银台</h1>
<p class="note">这里只是模拟支付，不会收取任何真实费用</p>
<dl><dt>${item.name}</dt><dd>￥${item.price}</dd></dl>
<form method="post">
  <button name="outcome" value="paid">模拟支付成功</button>
  <button name="outcome" value="failed">模拟支付失败</button>
  <button name="outcome" value="cancelled">取消支付</button>
</form>
<script>
  // Within the app this page leaves no step behind for the back key, and tells the outcome, which the app has confirmed by the service.
  document.forms[0].onsubmit = async (event) => {
    event.preventDefault()
    const outcome = event.submitter.value
    const answer = await fetch(location.href, { method: 'POST', body: new URLSearchParams({ outcome }) }).catch(() => undefined)
    if (!answer?.ok) return alert('网络状况不佳，请重试')
    document.body.innerHTML = await answer.text()
    parent.postMessage({ cashier: outcome }, '*')
  }
</script>`)

const outcomes = { paid: '模拟支付已完成', failed: '模拟支付失败，没有发生任何扣款', cancelled: '已取消，没有发生任何扣款' }
type Outcome = keyof typeof outcomes

const done = (outcome: Outcome) => page(`<h1>${outcomes[outcome]}</h1>\n<p>可以回到 Quelmora 了</p>`)

/** An order that its owner can still pay here. */
function orderFor(request: FastifyRequest): PlacedOrder | undefined {
  // Asked on each request, so a page opened during the trial stops working once isTrial says no.
  const order = isTrial() ? findOrder((request.params as { orderId: string }).orderId) : undefined
  // Somebody else's order looks the same as one that doesn't exist: both end in the 404 below.
  return order && askerOf(tokenOf(request.headers.cookie))?.account.uId === order.uId ? order : undefined
}

export function mountCashier(server: FastifyInstance) {
  server.route({
    method: ['GET', 'POST'],
    url: '/cashier/:orderId',
    handler(request, reply) {
      // Set before the first return, so the 404 page has them too. One address shows the offer
      // first and the result later, hence no-store.
      reply
        .headers({ 'cache-control': 'no-store', 'content-security-policy': `frame-ancestors 'self' ${settings.origins.join(' ')}` })
        .type('text/html; charset=utf-8')
      const order = orderFor(request)
      if (!order) return reply.code(404).send(page('<h1>订单不存在或已过期</h1><p>请回到 Quelmora 重新下单</p>'))
      // Comes before the outcome is read: whoever presses "failed" in a second tab after paying
      // still sees that it is paid.
      if (order.paid) return reply.send(done('paid'))
      if (request.method === 'GET') return reply.send(offer(order))
      const { outcome = '' } = (request.body ?? {}) as { outcome?: string }
      // hasOwn keeps out inherited names such as "toString", which `in` would let through.
      // Anything unknown gets the offer again.
      if (!Object.hasOwn(outcomes, outcome)) return reply.send(offer(order))
      // The other two outcomes write nothing, so the order can still be paid afterwards.
      if (outcome === 'paid') receivePayment(order, `trial-${order.orderId}`)
      return reply.send(done(outcome as Outcome))
    },
  })
}
