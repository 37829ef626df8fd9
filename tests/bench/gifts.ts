import { about, figure } from './figures'
import { openRoomPage } from './roomPage'
import type { BenchServer } from './server'

/** Ten seconds of ten gifts each, some of them over the whole screen. */
const GIFTS = 100
const EVERY = 100
/** Phones are as much slower than the machine that measures. */
const SLOWER = 4

/** How smoothly a room takes a shower of gifts. */
export async function benchGifts(server: BenchServer) {
  const { uId, korvaneId, room } = server
  const { context, page, end } = await openRoomPage(server)
  try {
    const phone = await context.newCDPSession(page)
    await phone.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    await page.evaluate('frames = 0; began = performance.now(); (function count() { frames++; requestAnimationFrame(count) })()')
    for (let sent = 0; sent < GIFTS; sent++) {
      const giftArr = JSON.stringify([{ yUId: korvaneId, gId: room.gId, giftId: 1 + ((sent * 7) % 17), giftCount: 1, giftType: 1 }])
      void context.request.post('/g/sgift', { form: { uId, giftArr, requestId: `bench${sent}` } })
      await page.waitForTimeout(EVERY)
    }
    const rate = await page.evaluate<number>('(frames * 1000) / (performance.now() - began)')
    about(`A hundred gifts in ten seconds on a phone ${SLOWER} times slower`)
    figure('frames a second', rate, '', 50, true)
  } finally {
    await end()
  }
}
