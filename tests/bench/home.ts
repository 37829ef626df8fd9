/*
 * Times how long a returning player waits on a slowed phone. One browser context serves the whole
 * run: a first page fills its caches and is closed, then each round opens a new page there, loads
 * home, visits the places in turn and finally goes for a seat in a room. The fastest time of the
 * rounds is kept for each step and printed after the last one.
 */
import { readFileSync } from 'node:fs'
import { chromium, type Page } from 'playwright-core'
import { findChromium } from '../chromium'
import { about, figure } from './figures'
import { ownPhone } from './ownPhone'
import type { BenchServer } from './server'
import { SLOW, slowDown } from './slowPhone'

const ROUNDS = 3

/** Tabs of home by what they say, and pages by their address. */
const places = {
  Chats: '私聊',
  Family: '家族',
  Me: '我的',
  Friends: '/pages/commonly/focusOn/focusOn?type=1',
  Shop: '/pages/goods/index/index',
  Bag: '/pages/goods/bag/bag',
  Purse: '/pages/affair/recharge/recharge',
  Tasks: '/pages/affair/task/task',
  Rankings: '/pages/affair/ranking/ranking',
  Workshop: '/pages/borad/public_workshop',
}

/** All files are on the phone, as after a first evening. */
async function keepFiles(page: Page) {
  const kept = () =>
    page.evaluate<number>(
      'caches.keys().then((all) => Promise.all(all.map((name) => caches.open(name).then((one) => one.keys())))).then((all) => all.flat().length)',
    )
  // Goes on until at least 100 files are kept and a look finds no more than the one before. Counts
  // of 80, 120 and 120 end it after the third look, 4.5 seconds in. After 30 looks it gives up
  // without an error.
  for (let before = -1, now = 0, tries = 0; (now < 100 || now > before) && tries < 30; tries++) {
    await page.waitForTimeout(1500)
    ;[before, now] = [now, await kept()]
  }
}

/** What a player waits for who was here before. */
export async function benchHome({ port, guest: { cookie, uId } }: BenchServer) {
  const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-background-networking'] })
  try {
    const url = `http://127.0.0.1:${port}/`
    const context = await ownPhone(browser, url, cookie, { uid: uId, onceIOSModal: true })
    await context.addInitScript(readFileSync(new URL('waiting.js', import.meta.url), 'utf8'))
    const first = await context.newPage()
    await first.goto(url)
    await keepFiles(first)
    await first.close()

    const best: Record<string, number> = {}
    const note = (what: string, time: number) => (best[what] = Math.min(best[what] ?? Infinity, time))
    for (let round = 0; round < ROUNDS; round++) {
      const page = await context.newPage()
      // Must come before the page is opened, or loading would run at full speed.
      await slowDown(page)
      await page.goto(url, { waitUntil: 'domcontentloaded' })
      // What greets a player now and then is not what is measured.
      const { there, longest } = await page.evaluate<{ there: number; longest: number }>('home')
      note('there', there)
      note('longest', longest)
      // One after the other on the same page, so the order of `places` decides where each way
      // starts.
      for (const [place, way] of Object.entries(places)) note(place, await page.evaluate<number>(`waitFor(${JSON.stringify(way)})`))
      note('room', await page.evaluate<number>('waitForSeats()'))
      await page.close()
    }
    about(`Home, visited again, on ${SLOW}`)
    figure('can be used in', best.there! / 1000, 's', 0.4)
    figure('longest task', best.longest!, 'ms', 50)
    figure('a tap on the quick game to seats', best.room! / 1000, 's', 0.6)
    about('From there to other pages')
    for (const place of Object.keys(places)) figure(place, best[place]! / 1000, 's', 0.5)
  } finally {
    await browser.close()
  }
}
