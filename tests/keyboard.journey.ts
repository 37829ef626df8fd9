/*
 * Leads one new player by keyboard from signing in to the gift panel of a room and back out of it.
 * `press` walks to a named key and hits Enter, while the waits on `focused` without a Tab before
 * them check that the app itself has put the focus in the right place.
 */
import { expect, it } from 'vitest'
import { newNumber, newPhone, openRoom, useService } from './play'

/** The app without a finger: keys alone lead through it, and always stand somewhere. */

const service = useService({ ROBOTS: '0' })

it('keys alone sign in, choose, open what a room has, and come back to where they were', async () => {
  const phone = await newPhone(service)
  const { page } = phone
  const { keyboard } = page
  const focused = page.locator(':focus')
  /** Goes on until it stands on a key of this name, and presses it. */
  async function press(name: string | RegExp) {
    const wanted = page.getByRole('button', { name }).and(focused)
    // Presses nothing if the key already has the focus. The limit of 60 lets an unreachable key
    // fail in the check below instead of going round forever.
    for (let step = 0; step < 60 && !(await wanted.count()); step++) await keyboard.press('Tab')
    await expect.poll(() => wanted.count()).toBe(1)
    await keyboard.press('Enter')
  }

  await page.goto('/')
  const number = newNumber()
  await page.getByPlaceholder('请输入手机号').waitFor()
  while (!(await page.getByPlaceholder('请输入手机号').and(focused).count())) await keyboard.press('Tab')
  await keyboard.type(number)
  await press('获取验证码')
  await page.getByRole('dialog').waitFor()
  await press('同意并继续')
  await page.waitForURL('**/users/login/code**')
  // No Tab here: the code is typed into whatever has the focus.
  await page.getByRole('textbox').and(focused).waitFor()
  await keyboard.type(await service.codeFor(number))
  await page.waitForURL('**/perfectInfo**')
  await press('女生')
  await press('确定')
  await page.waitForURL('**/tabbar/index/index**')

  await openRoom(phone)
  await press(/^礼物/)
  const panel = page.getByRole('dialog', { name: '礼物' })
  await panel.and(focused).waitFor()
  const tab = panel.getByRole('tab', { name: '礼物' })
  while (!(await tab.and(focused).count())) await keyboard.press('Tab')
  await keyboard.press('ArrowRight')
  await panel.getByRole('tab', { name: '背包', selected: true }).and(focused).waitFor()
  await keyboard.press('Escape')
  // Closing the panel must give the focus back to the key that opened it.
  await page.getByRole('button', { name: '礼物' }).and(focused).waitFor()
})
