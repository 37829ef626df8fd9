import { afterAll, expect, it } from 'vitest'
import { phase } from '../protocol/games/korvane'
import { WAITING } from '../protocol/games/phases'
import { endPhase, skipTo, toResult } from './hands'
import { closeBrowser, newPlayer, openRoom, type Phone, Service } from './play'

/** Korvane's other tables, each played through by one person and robots. That they play fairly and to the end by themselves is seen in the first one, and tested with their moves. */

afterAll(closeBrowser)

/** Starts with so many. From then on nobody is invited to these tables. */
async function begin({ page }: Phone, players: number) {
  await page
    .getByRole('button', { name: /已准备/ })
    .nth(players - 2)
    .waitFor()
  await page.getByRole('button', { name: '开始游戏' }).tap()
  await page.getByText('第一个任务').waitFor()
  expect(await page.getByRole('button', { name: '邀请' }).count()).toBe(0)
}

/** Ends every talk that is the player's to end, and every other phase once the phone has shown it. */
async function playOn(phone: Phone, players: number) {
  const { page } = phone
  const spoken = page.getByRole('button', { name: /开始投票|选择梅林/ })
  for (let status = NaN; status !== WAITING; status = await endPhase(phone, status)) await spoken.tap({ timeout: 300 }).catch(() => {})
  await toResult(phone)
  const board = page.getByRole('dialog', { name: '结算' })
  await board.getByText(/阵营 胜利/).waitFor()
  expect(await board.locator('figcaption').count()).toBeGreaterThanOrEqual(players)
}

it.each([
  ['in writing', /文字/, 6],
  ['with Lancelots', /^兰斯洛特/, 8],
])('a game %s', async (_name, kind, players) => {
  const service = await Service.open({ PACE: '20', ROBOTS: '4', DEVELOPER: '1' })
  const phone = await newPlayer(service, '阿梨')
  await openRoom(phone, kind)
  await begin(phone, players)
  await playOn(phone, players)
  // The board goes by itself.
  await phone.page.getByRole('dialog', { name: '获得勋章' }).waitFor()
})

it('a game round one table, after its host has let others in', async () => {
  const service = await Service.open({ PACE: '20', ROBOTS: '4', DEVELOPER: '1' })
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await openRoom(phone, /面杀/)
  for (const name of ['设置', '私密房间', '确定', '关闭']) await page.getByRole('button', { name, exact: true }).tap()
  await begin(phone, 6)
  // Whoever reads of free diamonds while others talk misses no vote.
  await skipTo(phone, phase.speeches)
  await page.getByRole('button', { name: /^免费/ }).tap()
  const offer = page.getByRole('dialog', { name: '叫上朋友一起玩' })
  await offer.waitFor()
  await skipTo(phone, phase.vote)
  await offer.waitFor({ state: 'detached' })
  await playOn(phone, 6)
})

it('whoever writes goes on reading: the keyboard covers neither the line nor what was said', async () => {
  const service = await Service.open({ ROBOTS: '0' })
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await openRoom(phone, /文字/)
  await page.getByRole('button', { name: '公聊' }).tap()
  const line = page.getByRole('textbox', { name: '公聊' })
  const record = page.getByRole('log')
  for (const said of ['大家好', '还差四个人', '人齐了就开']) {
    await line.fill(said)
    await line.press('Enter')
    await record.getByText(said).waitFor()
  }
  const free = await page.evaluate(() => {
    const height = innerHeight * 0.6
    Object.defineProperty(visualViewport, 'height', { value: height })
    visualViewport!.dispatchEvent(new Event('resize'))
    return height
  })
  const places = () => Promise.all([record.getByText('人齐了就开'), line].map(async (part) => (await part.boundingBox())!))
  await expect.poll(async () => (await places())[1]!.y + (await places())[1]!.height).toBeLessThan(free)
  const [said, written] = await places()
  expect(said!.y + said!.height).toBeLessThan(written!.y)
})
