import { expect, it } from 'vitest'
import type { GiftOrder } from '../protocol/endpoints/game'
import { numberOf, toResult } from './hands'
import { newPhone, type Phone, signIn, useService } from './play'

const service = useService({ PACE: '40', ROBOTS: '1' })

const popup = ({ page }: Phone) => page.getByRole('dialog').last()
const shows = ({ page }: Phone, title: string) => page.getByRole('dialog', { name: title, exact: true }).waitFor()
const tap = (phone: Phone, name: string | RegExp) => popup(phone).getByRole('button', { name }).tap()
/** Between two popups there is a moment without any. */
async function nothingShows({ page }: Phone) {
  const count = () => page.getByRole('dialog').count()
  await expect.poll(count).toBe(0)
  await page.waitForTimeout(800)
  expect(await count()).toBe(0)
}
const purse = ({ page }: Phone) => page.getByRole('button', { name: '充值' }).innerText()

/** Answers what greets a newcomer: one question, and nothing else. */
async function settleIn(phone: Phone) {
  await shows(phone, '你是否是第一次玩Drovask？')
  await tap(phone, /老玩家/)
  await nothingShows(phone)
}

/** What the player of this phone asks the service for, without the app. */
async function ask({ page, context }: Phone, path: string, given: Record<string, string | number>) {
  const uId = await page.evaluate<string>('JSON.parse(localStorage.uid)')
  const reply = await context.request.post(path, { form: { uId, ...given } })
  return ((await reply.json()) as { error: { errno: number } }).error.errno
}

async function give(from: Phone, yUId: number, giftId: number, giftCount: number) {
  const order: GiftOrder = { uId: '', yUId, gId: 0, giftId, giftCount, giftType: 1 }
  expect(await ask(from, '/g/sgift', { giftArr: JSON.stringify([order]), requestId: `${yUId} ${giftId} ${Math.random()}` })).toBe(200)
}

async function newcomer({ greeted = true, stays = false } = {}) {
  const phone = await newPhone(service, { greeted, stays })
  const number = await signIn(service, phone)
  return { phone, number }
}

it('greets a newcomer with one thing after the other, and each of them once', async () => {
  const { phone } = await newcomer()
  await shows(phone, '你是否是第一次玩Drovask？')
  await tap(phone, /萌新/)
  await phone.page.getByText(/^1 \/ \d+/).waitFor()

  // The first visit is for playing: the calendar comes with the next one.
  await phone.page.goto('/')
  await shows(phone, '签到奖励')
  await tap(phone, '签到')
  await shows(phone, '签到成功')
  await tap(phone, '确定')
  await tap(phone, '关闭')
  await nothingShows(phone)
  expect(await purse(phone)).toContain('220')

  // What is no present waits until the player comes by again.
  await phone.page.reload()
  await shows(phone, '青少年模式')
  await tap(phone, '知道了')
  await nothingShows(phone)
  await phone.page.reload()
  await phone.page.getByRole('button', { name: '充值' }).waitFor()
  await phone.page.waitForTimeout(1000)
  await nothingShows(phone)
})

/** Has something to hear of when they come back. */
let absent: Phone
async function sendAway() {
  const friend = await newcomer({ greeted: false })
  absent = (await newcomer({ stays: true })).phone
  await settleIn(absent)
  const number = await numberOf(absent)
  // They name who brought them, and leave before they take what it brings; then enough gifts come for a level.
  expect(await ask(absent, '/U/bindInviteCode', { inviteCode: await numberOf(friend.phone) })).toBe(200)
  await absent.page.goto('about:blank')
  await give(friend.phone, number, 12, 2)
  await give(friend.phone, number, 1, 2)
  return number
}

it('lets a game end in peace, and celebrates the first one at home', async () => {
  const inviteCode = await sendAway()
  const { phone } = await newcomer()
  const { page } = phone
  await settleIn(phone)
  expect(await ask(phone, '/U/bindInviteCode', { inviteCode })).toBe(200)
  await shows(phone, '恭喜你获得')
  await tap(phone, '领取奖品')
  // The one room that surely has a seat: others may have begun while their list was read.
  await page.getByRole('button', { name: /^快速局/ }).tap()
  expect(await toResult(phone, 150_000)).toMatch(/^(胜利|失败)/)
  await page.getByRole('button', { name: '确定', exact: true }).tap()
  await expect.poll(() => page.getByRole('dialog', { name: '获得勋章' }).count()).toBe(0)

  await page.goto('/')
  await shows(phone, '获得勋章')
  await tap(phone, '收下')
  await shows(phone, '恭喜你获得')
  await tap(phone, '领取奖品')
  await expect.poll(() => purse(phone)).toContain('400')
})

it('keeps what happened while a player was away, and tells it in order, once', async () => {
  const phone = absent
  await phone.page.goto('/')
  await shows(phone, '魅力升级')
  await tap(phone, '收下')
  await shows(phone, '恭喜你获得')
  // No network: nothing is lost, and the prize stays to be claimed.
  await phone.context.setOffline(true)
  await tap(phone, '领取奖品')
  await phone.page.getByRole('status').getByText('网络状况不佳').waitFor()
  await phone.context.setOffline(false)
  await tap(phone, '领取奖品')
  await expect.poll(() => purse(phone)).toContain('320')
  await shows(phone, '签到奖励')
  await tap(phone, '关闭')
  await nothingShows(phone)

  await phone.page.reload()
  await shows(phone, '签到奖励')
})

it('leaves nothing of one player for the next on the same phone', async () => {
  const friend = await newcomer({ greeted: false })
  const { phone, number } = await newcomer()
  await settleIn(phone)
  expect(await ask(phone, '/U/bindInviteCode', { inviteCode: await numberOf(friend.phone) })).toBe(200)
  await shows(phone, '恭喜你获得')

  // Signing in elsewhere ends the session in the middle of it.
  const other = await newPhone(service)
  await signIn(service, other, { number })
  await phone.page.waitForURL('**/users/login/index')
  await signIn(service, phone)
  await settleIn(phone)

  await shows(other, '恭喜你获得')
})
