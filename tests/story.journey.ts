import { afterAll, beforeAll, expect, it } from 'vitest'
import type { SeatEntry } from '../protocol/records'
import type { StorytellerStatus } from '../protocol/status'
import { closeBrowser, newPhone, type Phone, Service, signIn } from './play'

/** Whole stories: alone with robots, and by six people with everything that can go wrong on the way. */

let service: Service
beforeAll(async () => void (service = await Service.open({ PACE: '20', ROBOTS: '4', DEVELOPER: '1' })))
afterAll(async () => {
  await closeBrowser()
  await service.close()
})

async function player(nickName: string): Promise<Phone> {
  const phone = await newPhone(service)
  await signIn(service, phone, { nickName })
  return phone
}

const tap = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name, exact: true }).tap()
const see = ({ page }: Phone, text: string | RegExp) => page.getByText(text).first().waitFor()
const everybody = <T>(phones: Phone[], run: (phone: Phone) => Promise<T>) => Promise.all(phones.map(run))

/** The storyteller turns the page until the town hears this. */
async function lead(teller: Phone, text: string | RegExp) {
  const heard = teller.page.getByText(text).first()
  while (!(await heard.isVisible())) {
    await tap(teller, /^下一阶段/)
    await heard.waitFor({ timeout: 1500 }).catch(() => {})
  }
}

/** Opens a storyteller's room and answers its number. */
async function openTown(phone: Phone) {
  await tap(phone, '创建房间')
  await phone.page.getByRole('radio', { name: /真人说书/ }).tap()
  await tap(phone, '确定')
  await phone.page.waitForURL('**/game_dvn/**')
  return new URL(phone.page.url()).searchParams.get('zId')!
}
async function comeTo(phone: Phone, number: string) {
  await tap(phone, '搜索房间')
  for (const digit of number) await tap(phone, digit)
  await tap(phone, '加入房间')
  await phone.page.waitForURL(`**/game_dvn/**zId=${number}**`)
}

/** Asks the service as the phone does. */
const ask = <T>({ page }: Phone, path: string, given: Record<string, string | number> = {}): Promise<T> =>
  page.evaluate(
    async ([address, params]) => {
      const who = { uId: JSON.parse(localStorage.getItem('uid')!), gId: JSON.parse(localStorage.getItem('gameId')!) }
      const query = new URLSearchParams({ ...who, gameId: who.gId, ...(params as Record<string, string>) })
      return (await fetch(`/${address}?${query}`)).json()
    },
    [path, given] as const,
  )
/** What the phone was really told, secrets included. */
const told = async (phone: Phone) => (await ask<{ data: StorytellerStatus }>(phone, 'api/v1/dravelgame/realStatus')).data
const atTable = ({ userList }: StorytellerStatus) => userList.user.filter((seat): seat is SeatEntry => seat.isEmpty === 0 && seat.userGame.seqId < 12)

it('one person and robots tell a whole story, and the next one begins', { timeout: 120_000 }, async () => {
  const teller = await player('说书的阿梨')
  const { page } = teller
  await openTown(teller)
  const began = Date.now()
  await page.getByRole('button', { name: /^5号，.*已准备/ }).waitFor()
  await tap(teller, '开始游戏')

  const cast = page.getByRole('dialog', { name: '配置角色' })
  await cast.getByRole('button', { name: '随机配置' }).tap()
  await cast.getByText('1/1').last().waitFor()
  await cast.getByRole('button', { name: '确定' }).tap()
  const drunk = page.getByRole('dialog', { name: /酒鬼/ })
  if (await drunk.isVisible()) {
    await drunk.getByRole('button').nth(1).tap()
    await drunk.getByRole('button', { name: '确定' }).tap()
  }
  await see(teller, '天黑了，请行动')

  // The night ends with a death that the storyteller decides, the day with an execution.
  await page.getByRole('button', { name: /^1号，/ }).tap()
  await tap(teller, '死亡')
  await see(teller, '设置成功')
  await page.keyboard.press('Escape')
  await lead(teller, /天亮了，昨晚1号死亡/)
  // Robots nominate, speak and vote by themselves.
  await lead(teller, /得到\d票/)
  await lead(teller, '处决阶段')
  await page.getByRole('button', { name: /^2号，/ }).tap()
  await tap(teller, '被处决')
  await see(teller, '2号被处决')
  await page.keyboard.press('Escape')
  await lead(teller, /第2晚：天黑了/)

  await tap(teller, '对局')
  await tap(teller, '结束对局')
  await tap(teller, '确定')
  await page.getByRole('dialog', { name: '结算' }).getByText('好人阵营 胜利').waitFor()
  await see(teller, '即将开始，请准备')
  expect(Date.now() - began).toBeLessThan(60_000)
})
