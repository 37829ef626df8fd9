import { BOSS, LONER, phase } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { serverNow } from '@/utils/clock'
import { cuesOf } from './cues'
import { lineUp } from './lineUp'

/** What phones say that lie on one table: for everybody's ears, so no role ever gives itself away. */

/** Eyes close and open in this order. Who hides from somebody is told to. */
function night({ zroom }: KorvaneStatus): string[] {
  const { evil } = lineUp(zroom.num, zroom.roleConfig.roleData)
  const but = (role: number, name: string) => (evil.includes(role) ? [name] : [])
  const lines = ['cards', 'close', ...but(LONER, 'loner'), 'evil', 'evil-close', ...but(BOSS, 'boss'), 'seer', 'seer-close', 'knight', 'knight-close', 'open']
  return lines.map((name) => `_doc/gameMusic/table-${name}.mp3`)
}

/** In seconds: a phone that slept while something began keeps quiet about it. */
const LATE = 4

export function tableCues(now: KorvaneStatus, before: KorvaneStatus | undefined): string[] {
  const { status, statusStartTime } = now.game
  if (status === before?.game.status || serverNow() / 1000 - statusStartTime > LATE) return []
  return status === phase.cards ? night(now) : cuesOf(now, before)
}
