/*
 * Makes a separate browser context with a phone's screen and touch, its cookie and stored values
 * set before any page opens.
 */
import type { Browser } from 'playwright-core'

/** A phone whose owner is signed in, and what else it remembers. */
export async function ownPhone(browser: Browser, baseURL: string, cookie: string, kept: Record<string, unknown>) {
  const context = await browser.newContext({
    baseURL,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
  })
  const [name = '', value = ''] = cookie.split('=')
  await context.addCookies([{ name, value, url: baseURL }])
  const texts = Object.fromEntries(Object.entries(kept).map(([key, one]) => [key, JSON.stringify(one)]))
  // Runs before the scripts of each page, so every load puts these values back, even if the app
  // has changed them.
  await context.addInitScript(`Object.assign(localStorage, ${JSON.stringify(texts)})`)
  return context
}
