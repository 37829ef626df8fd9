import { afterAll, expect, it } from 'vitest'
import { closeBrowser, newPlayer, openRoom, type Phone, Service } from './play'

/** Korvane's other tables, each played to the end by one person and robots. */

afterAll(closeBrowser)

/** Starts with so many, ends every talk that is the player's to end, and leaves everything else to the others. */
async function play({ page }: Phone, players: number) {
  await page
    .getByRole('button', { name: /已准备/ })
    .nth(players - 2)
    .waitFor()
  await page.getByRole('button', { name: '开始游戏' }).tap()
  await page.getByText('第一个任务').waitFor({ timeout: 60_000 })
  const splash = page.getByRole('dialog', { name: '对局结果' })
  const spoken = page.getByRole('button', { name: /开始投票|选择梅林/ })
  await expect
    .poll(
      async () => {
        await spoken.tap({ timeout: 500 }).catch(() => {})
        return splash.isVisible()
      },
      { timeout: 180_000, interval: 500 },
    )
    .toBe(true)
  const board = page.getByRole('dialog', { name: '结算' })
  await board.getByText(/阵营 胜利/).waitFor()
  expect(await board.locator('figcaption').count()).toBeGreaterThanOrEqual(players)
}

it.each([
  ['in writing', /^Korvane.*文字/, 6],
  ['with Lancelots', /^兰斯洛特/, 8],
])('a game %s', { timeout: 240_000 }, async (_name, kind, players) => {
  const service = await Service.open({ PACE: '20', ROBOTS: '4' })
  const phone = await newPlayer(service, '阿梨')
  await openRoom(phone, kind)
  await play(phone, players)
})

it('a game round one table, after its host has let others in', { timeout: 240_000 }, async () => {
  const service = await Service.open({ PACE: '20', ROBOTS: '4' })
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await openRoom(phone, /^Korvane.*面/)
  for (const name of ['设置', '私密房间', '确定', '关闭']) await page.getByRole('button', { name, exact: true }).tap()
  await play(phone, 6)
})

it('whoever writes goes on reading: the keyboard covers neither the line nor what was said', async () => {
  const service = await Service.open({ ROBOTS: '0' })
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await openRoom(phone, /^Korvane.*文字/)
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
