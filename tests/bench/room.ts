import { readFileSync } from 'node:fs'
import { about, figure } from './figures'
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
    about('A room of twelve shows a status')
    figure('all seats change', changed, 'ms', 2)
    figure('nothing changed', same, 'ms', 0.1)
    figure('memory after 500 polls', grown / 1000, 'kB')
  } finally {
    await end()
  }
}
