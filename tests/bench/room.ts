import { readFileSync } from 'node:fs'
import { openRoomPage } from './roomPage'
import type { BenchServer } from './server'

interface Redraw {
  changed: number
  same: number
  grown: number
}

/** How long a full room takes to show a status, and whether hundreds of them leave anything behind. */
export async function benchRoom(server: BenchServer) {
  const { page, end } = await openRoomPage(server, ['--js-flags=--expose-gc', '--enable-precise-memory-info'])
  try {
    const { changed, same, grown } = await page.evaluate<Redraw>(readFileSync(new URL('redraw.js', import.meta.url), 'utf8'))
    console.log('A room of twelve shows a status')
    console.log(`  all seats change  ${changed.toFixed(1)} ms   to reach: 2.0`)
    console.log(`  nothing changed   ${same.toFixed(2)} ms   to reach: 0.10`)
    console.log(`  after 500 polls   ${(grown / 1000).toFixed(0)} kB more memory\n`)
  } finally {
    await end()
  }
}
