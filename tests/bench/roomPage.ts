import { chromium } from 'playwright-core'
import { findChromium } from '../chromium'
import { ownPhone } from './ownPhone'
import type { BenchServer } from './server'

/** A phone that is in the full room. */
export async function openRoomPage({ port, cookie, uId, room }: BenchServer, more: string[] = []) {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking', '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream', ...more],
  })
  const context = await ownPhone(browser, `http://127.0.0.1:${port}`, cookie, { uid: uId, gameId: room.gId, roomId: room.zId })
  const page = await context.newPage()
  await page.goto(`/pages/game/game_dvn/index?gId=${room.gId}&zId=${room.zId}`)
  await page.getByRole('button', { name: /^12号/ }).waitFor()
  // Greetings and pictures of the first moments are not what is measured.
  await page.waitForTimeout(3000)
  return { context, page, end: () => browser.close() }
}
