import { readFileSync } from 'node:fs'
import { chromium } from 'playwright-core'
import { findChromium } from '../chromium'
import type { BenchServer } from './server'

/** Phones are as much slower than the machine that measures. */
const SLOWER = 4

interface Redraw {
  changed: number
  same: number
  grown: number
}

/** How long a full room takes to show a status, and whether hundreds of them leave anything behind. */
export async function benchRoom({ port, cookie, uId, room }: BenchServer) {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking', '--js-flags=--expose-gc', '--enable-precise-memory-info', '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  })
  try {
    const url = `http://127.0.0.1:${port}`
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, isMobile: true, hasTouch: true })
    const [name = '', value = ''] = cookie.split('=')
    await context.addCookies([{ name, value, url }])
    const kept = { uid: uId, gameId: room.gId, roomId: room.zId }
    await context.addInitScript(`Object.assign(localStorage, ${JSON.stringify(Object.fromEntries(Object.entries(kept).map(([key, one]) => [key, JSON.stringify(one)])))})`)
    const page = await context.newPage()
    await page.goto(`${url}/pages/game/game_dvn/index?gId=${room.gId}&zId=${room.zId}`)
    await page.getByRole('button', { name: /^12号/ }).waitFor()
    // Greetings and pictures of the first moments are not what is measured.
    await page.waitForTimeout(3000)
    const { changed, same, grown } = await page.evaluate<Redraw>(readFileSync(new URL('redraw.js', import.meta.url), 'utf8'))
    console.log('A room of twelve on a phone 4 times slower')
    console.log(`  all seats change  ${(SLOWER * changed).toFixed(1)} ms   to reach: 8`)
    console.log(`  nothing changed   ${(SLOWER * same).toFixed(1)} ms   to reach: 1`)
    console.log(`  after 500 polls   ${(grown / 1000).toFixed(0)} kB more memory\n`)
  } finally {
    await browser.close()
  }
}
