import { fileURLToPath } from 'node:url'
import { chromium, type Browser } from 'playwright-core'
import { findChromium } from '../chromium'
import type { BenchServer } from './server'

const ROUNDS = 7

/** A slow phone in a slow network. */
const slow = { cpu: 4, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8 }

async function visit(browser: Browser, { port }: BenchServer) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2, isMobile: true, hasTouch: true })
  const page = await context.newPage()
  const phone = await context.newCDPSession(page)
  await phone.send('Network.enable')
  await phone.send('Network.emulateNetworkConditions', { offline: false, ...slow })
  await phone.send('Emulation.setCPUThrottlingRate', { rate: slow.cpu })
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
    console.log('Sign-in page on a phone 4 times slower, 1.6 Mbit/s, 150 ms')
    // Whatever else this machine does can only slow the page, so the fastest visit tells most about it.
    const best = visits.sort((a, b) => a.seconds - b.seconds)[0]!
    console.log(`  fetched           ${(best.bytes / 1000).toFixed(0)} kB   to reach: 120`)
    console.log(`  can be used in    ${best.seconds.toFixed(2)} s   to reach: 1.50\n`)
  } finally {
    await browser.close()
  }
}
