/*
 * Slows a page's network and processor through one DevTools session, which the caller gets back
 * for further commands.
 */
import type { Page } from 'playwright-core'

/** A cheap phone in a slow network. */
export const SLOW = 'a phone 4 times slower, 1.6 Mbit/s, 150 ms'

export async function slowDown(page: Page) {
  const phone = await page.context().newCDPSession(page)
  await phone.send('Network.enable')
  // Throughput counts bytes per second: 1,600,000 bits / 8 = 200,000.
  await phone.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 1_600_000 / 8,
    uploadThroughput: 750_000 / 8,
  })
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return phone
}
