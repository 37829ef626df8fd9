/*
 * Plays one purchase through the app with two phones in one room: the host picks a castle
 * background, runs short of money, pays at a simulated cashier and completes the purchase, after
 * which both phones must show it. The steps form one chain, and each needs the screen that the
 * step before it left open.
 */
import { expect, it } from 'vitest'
import { enterRoom, newPlayers, openRoom, type Phone, useService } from './play'

/** A Tuesday on which the castle costs what it always does. */
const service = useService({ ROBOTS: '0', CLOCK: '2026-03-10T12:00:00+08:00' })

const button = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' })
const place = ({ page }: Phone) => page.locator('img[src*="room-castle"]:visible').count()

it('sells a place that a room lacks: by way of the cashier, back to the same choice, and all phones stand there', async () => {
  const [host, guest] = await newPlayers(service, '阿梨', '小鹿')
  const { page } = host
  const number = await openRoom(host, /Korvane/)
  await enterRoom(guest, number)
  await button(host, /^2号.*小鹿/).waitFor()

  await button(host, '设置').tap()
  await button(host, '更换背景').tap()
  await button(host, /公爵城堡/).tap()
  await button(host, '购买').tap()
  await page.getByRole('img', { name: '预览：房间背景-公爵城堡' }).waitFor()
  await button(host, '确认支付').tap()
  const sheet = page.getByRole('dialog', { name: '公爵城堡' })
  await sheet.getByText('永久').tap()
  await sheet.getByRole('button', { name: '立即购买' }).tap()

  await page.getByText('余额不足，请前往充值').waitFor()
  await button(host, '去充值').tap()
  await button(host, /138金钻/).tap()
  await button(host, '微信支付').tap()
  await page.frameLocator('iframe[title=收银台]').getByRole('button', { name: '模拟支付成功' }).tap()
  await page.getByRole('heading', { name: '充值成功' }).waitFor()
  await button(host, '返回').tap()
  await button(host, '返回').tap()

  // The dialog outlived the trip to the cashier with 永久 still chosen, so the host buys without
  // choosing again.
  expect(await sheet.getByRole('radio', { name: /永久/ }).isChecked()).toBe(true)
  await sheet.getByRole('button', { name: '立即购买' }).tap()
  await page.getByText('本次购买还需1336钻石').waitFor()
  await button(host, '确认').tap()
  await page.getByRole('dialog', { name: '购买成功' }).getByRole('button', { name: '装扮' }).tap()
  await button(host, '返回').tap()
  await page.waitForURL('**/pages/game/**')
  // Nobody taps on the guest's phone, so the picture has to arrive there by itself. Polling gives
  // it time, where a bare count would look only once.
  for (const phone of [host, guest]) await expect.poll(() => place(phone)).toBeGreaterThan(0)
})
