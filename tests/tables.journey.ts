import { afterAll, afterEach, expect, it } from 'vitest'
import { closeBrowser, newPlayer, openRoom, Service } from './play'

/** Korvane's other tables, each played to the end by one person and robots. */

let service: Service
afterEach(() => service.close())
afterAll(closeBrowser)

it.each([
  ['in writing', /^Korvane.*文字/, 6],
  ['with Lancelots', /^兰斯洛特/, 8],
])('a game %s', { timeout: 240_000 }, async (_name, kind, players) => {
  service = await Service.open({ PACE: '20', ROBOTS: '4' })
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await openRoom(phone, kind)
  await page.getByRole('button', { name: /已准备/ }).nth(players - 2).waitFor()
  await page.getByRole('button', { name: '开始游戏' }).tap()
  await page.getByText('第一个任务').waitFor({ timeout: 60_000 })
  await page.getByRole('dialog', { name: '对局结果' }).waitFor({ timeout: 180_000 })
  const board = page.getByRole('dialog', { name: '结算' })
  await board.getByText(/阵营 胜利/).waitFor()
  expect(await board.locator('figcaption').count()).toBeGreaterThanOrEqual(players)
})
