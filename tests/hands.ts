import { expect } from 'vitest'
import { phase } from '../protocol/games/korvane'
import { WAITING } from '../protocol/games/phases'
import { pause } from '../app/utils/time'
import { PATIENCE } from './patience'
import type { Phone } from './play'

/** What people do on their phones, and what a phone asks the service for them. */

export const tap = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name, exact: true }).tap()
export const everybody = <T>(phones: Phone[], run: (phone: Phone) => Promise<T>) => Promise.all(phones.map(run))

/** Waits for words. Some show for a moment only, in which a greeting may be on its way out, so two look for them. */
export async function see({ page }: Pick<Phone, 'page'>, text: string | RegExp) {
  const words = page.getByText(text).first()
  const seen = new AbortController()
  const glance = async () => {
    while (!seen.signal.aborted && !(await words.isVisible())) await pause(200)
  }
  await Promise.race([words.waitFor(), glance()]).finally(() => seen.abort())
}

/** The number by which others find this player. A new phone hears of it a little after its first page. */
export async function numberOf({ page }: Phone) {
  const read = () => page.evaluate<number | undefined>("JSON.parse(localStorage.userInfo ?? '{}').userBase?.korvaneId")
  await expect.poll(read).toBeTruthy()
  return (await read())!
}

/**
 * Taps through the last moments of a game, to what it brought the player, or to who was who for those who didn't play.
 * Answers the words that stood there: they go by themselves, which may be sooner than a busy machine looks for them.
 */
export async function toResult({ page }: Phone, timeout = PATIENCE) {
  const seen = page.waitForFunction(
    () => {
      const [own, all] = ['对局结果', '结算'].map(
        (name) => document.querySelector<HTMLElement>(`[role=dialog][aria-label="${name}"]`)?.innerText,
      )
      return own?.includes('经验') ? own : all
    },
    undefined,
    { timeout },
  )
  const next = page
    .getByRole('group', { name: '游戏结束' })
    .or(page.getByRole('button', { name: '对局结果' }))
    .first()
  const isThere = seen.catch(() => {}).then(() => true)
  const goOn = () =>
    next
      .tap({ timeout: 1000 })
      .catch(() => {})
      .then(() => false)
  while (!(await Promise.race([isThere, goOn()])));
  return (await (await seen).jsonValue())!
}

/** Asks the service as the phone does, about the game that it shows. */
export const ask = <T>({ page }: Phone, path: string, given: Record<string, string | number> = {}): Promise<T> =>
  page.evaluate(
    async ([address, params]) => {
      const [uId, gameId] = ['uid', 'gameId'].map((name) => String(JSON.parse(localStorage.getItem(name)!))) as [string, string]
      return (await fetch(`/${address}?${new URLSearchParams({ uId, gId: gameId, gameId, ...(params as Record<string, string>) })}`)).json()
    },
    [path, given] as const,
  )

/** Ends the present phase at once, where the service runs for developers; with the `status` that was seen, only that one, and none for `NaN`. Answers which runs now. */
export async function endPhase(phone: Phone, status?: number) {
  const reply = await ask<{ error: { usermsg: string }; status?: number }>(phone, 'g/closestage', status === undefined ? {} : { status })
  if (reply.status === undefined) throw new Error(reply.error.usermsg)
  return reply.status
}

/** Ends phases until this one runs, and never one that began meanwhile. */
export async function skipTo(phone: Phone, wanted: number) {
  let status = await endPhase(phone, NaN)
  while (status !== wanted) {
    // Whoever starts the game may need a moment.
    if (status === WAITING) await phone.page.waitForTimeout(100)
    status = await endPhase(phone, status)
  }
}

/** From home through a whole game of Korvane with robots. */
export async function playKorvane(phone: Phone) {
  const { page } = phone
  await page
    .getByRole('button', { name: /^Korvane/ })
    .first()
    .tap()
  await page.waitForURL('**/game_krv/**')
  await tap(phone, '准备')
  await skipTo(phone, phase.cards)
  for (let status: number = phase.cards; status !== WAITING && status !== phase.over;) status = await endPhase(phone, status)
}

/** The storyteller leaves the roles to chance. */
export async function cast({ page }: Phone) {
  const sheet = page.getByRole('dialog', { name: '配置角色' })
  await sheet.getByRole('button', { name: '随机配置' }).tap()
  await sheet.getByText('1/1').last().waitFor()
  await sheet.getByRole('button', { name: '确定' }).tap()
  const drunk = page.getByRole('dialog', { name: /酒鬼/ })
  if (await drunk.isVisible()) {
    await drunk.getByRole('button').nth(1).tap()
    await drunk.getByRole('button', { name: '确定' }).tap()
  }
}
