import { execFile } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { see, tap } from './hands'
import { enterRoom, newPlayers, openRoom, type Phone, useService } from './play'

/** The smallest whole game in the frame of the rooms: whatever a new game needs of it is here once. */

const app = mkdtempSync(join(tmpdir(), 'quelmora-app-'))
beforeAll(async () => {
  const build = ['node_modules/vite/bin/vite.js', 'build', '--config', 'tests/toy/vite.config.ts', '--outDir', app, '--logLevel', 'error']
  await promisify(execFile)(process.execPath, build, { env: { ...process.env, NODE_ENV: 'production' } })
})
afterAll(() => rmSync(app, { recursive: true, force: true }))
const service = useService({ TOY: '1', APP: app, PACE: '1', ROBOTS: '0' })

const seat = ({ page }: Phone, name: RegExp) => page.getByRole('button', { name }).waitFor()

it('a game plays from seat to result: turns, a paid look, a private line, two signs on a seat, three places', async () => {
  const phones = await newPlayers(service, '阿梨', '小鹿', '北野')
  const [a, b, c] = phones
  const number = await openRoom(a, /骗子牌局/)
  for (const guest of [b, c]) {
    await enterRoom(guest, number)
    await tap(guest, '准备')
  }
  await seat(a, /^3号，北野.*已准备/)
  await tap(a, '开始游戏')

  // Only the first has the word; the others can't even try.
  await Promise.all(phones.map((phone) => see(phone, '1号发言')))
  await a.page.getByRole('button', { name: '发言中...' }).waitFor()
  expect(await b.page.getByRole('button', { name: '点击发言' }).isDisabled()).toBe(true)
  expect(await b.page.getByRole('button', { name: '亮出数字' }).isDisabled()).toBe(true)

  // A look is paid for, its line is for the payer alone, and everybody sees that it happened.
  await tap(a, '查看数字')
  await a.page.getByRole('button', { name: /^2号，小鹿/ }).tap()
  await a.page.getByRole('dialog', { name: '查看数字' }).getByRole('button', { name: '确定' }).tap()
  await see(a, /2号的数字是\d+/)
  await seat(c, /^1号，阿梨，发言者，看过/)
  expect(await c.page.getByText(/的数字是/).count()).toBe(0)

  // A turn ends by a move, by the microphone, or by the clock.
  await tap(a, '亮出数字')
  await see(c, '2号发言')
  await seat(c, /^1号，阿梨，数字\d+/)
  await tap(b, '发言中...')
  await see(a, '3号发言')
  await tap(c, '亮出数字')

  const places = await Promise.all(
    phones.map(async ({ page }) => {
      const splash = page.getByRole('dialog', { name: '对局结果' })
      await splash.getByText(/经验 \+/).waitFor()
      return splash.getByRole('heading').innerText()
    }),
  )
  expect(places.toSorted()).toEqual(['第1名', '第2名', '第3名'])
  await tap(a, '确定')
  const table = a.page.getByRole('dialog', { name: '结算' }).getByRole('list', { name: '名次' })
  await table.waitFor()
  expect(await table.getByRole('listitem').count()).toBeGreaterThanOrEqual(3)
  await see(b, '即将开始，请准备')
})
