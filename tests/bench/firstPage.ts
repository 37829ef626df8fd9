import { fileURLToPath } from 'node:url'
import { chromium, type Browser } from 'playwright-core'
import { findChromium } from '../chromium'
import { about, figure } from './figures'
import type { BenchServer } from './server'
import { SLOW, slowDown } from './slowPhone'

const ROUNDS = 7

async function visit(browser: Browser, { port }: BenchServer) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, isMobile: true, hasTouch: true })
  const page = await context.newPage()
  const phone = await slowDown(page)
  let bytes = 0
  phone.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  await page.addInitScript({ path: fileURLToPath(new URL('useAtOnce.js', import.meta.url)) })
  // The page tells by itself: to be asked would cost it time.
  const usable = page.waitForEvent('console', (message) => message.type() === 'debug')
  await page.goto(`http://127.0.0.1:${port}/`, { waitUntil: 'commit' })
  const seconds = Number((await usable).text()) / 1000
  const result = { bytes, seconds }
  await context.close()
  return result
}

/** How long a stranger waits for the sign-in page, and what is fetched until then. */
export async function benchFirstPage(server: BenchServer) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-background-networking'] })
  try {
    await visit(browser, server)
    const visits = []
    for (let round = 0; round < ROUNDS; round++) visits.push(await visit(browser, server))
    // Whatever else this machine does can only slow the page, so the fastest visit tells most about it.
    const best = visits.sort((a, b) => a.seconds - b.seconds)[0]!
    about(`Signing in on ${SLOW}`)
    figure('fetched', best.bytes / 1000, 'kB', 65)
    figure('can be used in', best.seconds, 's', 0.8)
  } finally {
    await browser.close()
  }
}
