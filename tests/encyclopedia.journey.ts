/*
 * Plays two journeys against one running service, each with a new player of its own. The first
 * searches and reads roles, and loses the network between two of them; the second likes and
 * follows a work, then looks for it among the followed ones. Most steps wait for what the step
 * before has brought to the screen.
 */
import { expect, it } from 'vitest'
import { newPlayer, useService } from './play'

const service = useService()

it('the encyclopedia finds a role while its word is typed, and one role leads to the next, also after a lost network', async () => {
  const { page, context } = await newPlayer(service, '阿梨')
  await page.getByRole('button', { name: 'Orvath百科' }).tap()
  await page.getByRole('radio', { name: '角色' }).press(' ')
  await page.getByRole('button', { name: '请输入关键字' }).tap()
  await page.getByPlaceholder('输入关键字').fill('水晶球')
  await page.getByRole('link', { name: '占卜师' }).waitFor()
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: '水晶球' }).waitFor()
  await expect.poll(() => page.getByRole('article').count()).toBe(1)

  await page.getByRole('link', { name: '占卜师' }).tap()
  await page.getByRole('heading', { name: '范例' }).waitFor()
  // Without a network the next page tells what the list knew, and the rest by itself as soon as there is one.
  await context.setOffline(true)
  // The heading has to show while the phone is still offline, so it can't depend on an answer to a
  // new request.
  await page.getByRole('link', { name: '圣徒' }).tap()
  await page.getByRole('heading', { name: '圣徒' }).waitFor()
  await context.setOffline(false)
  await page.getByRole('link', { name: '半月镇' }).tap()
  await page.getByRole('tab', { name: '夜晚顺序' }).tap()
  expect(await page.getByRole('listitem').first().innerText()).toMatch(/^1\s*投毒者/)
})

it('the workshop finds a work by what it can do, and keeps it for whoever follows it', async () => {
  const { page } = await newPlayer(service, '小鹿')
  await page.getByRole('button', { name: 'Orvath工坊' }).tap()
  await page.getByRole('radio', { name: '自制角色' }).press(' ')
  // A locator looks anew at each use: `card` is whichever article comes first at that moment, so
  // the name is read before anything else is tapped.
  const card = page.getByRole('article').first()
  const name = await card.getByRole('link').innerText()
  await card.getByRole('button', { name: /^关注/ }).tap()
  await page.getByText('关注成功', { exact: true }).waitFor()
  const like = card.getByRole('button', { name: /^点赞/ })
  const likes = Number(await like.innerText())
  await like.tap()
  await expect.poll(() => like.innerText()).toBe(String(likes + 1))

  await page.getByRole('tab', { name: '关注' }).tap()
  // Exactly one name is expected, because this new player has followed nothing else.
  await expect.poll(() => page.getByRole('article').getByRole('link').allInnerTexts()).toEqual([name])
})
