import { serverNow } from '@/utils/clock'
import { BOSS, LONER, phase } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { cuesOf } from './cues'
import { lineUp } from './lineUp'

/** The sounds of phones that lie on one table. They are for everybody's ears, so no role ever gives itself away. */

/** The night, told aloud: eyes open and close in this order. Roles that hide from others hear how. */
function night({ zroom }: KorvaneStatus): string[] {
  const { evil } = lineUp(zroom.num, zroom.roleConfig.roleData)
  const but = (role: number, name: string) => (evil.includes(role) ? [name] : [])
  const lines = [
    'cards',
    'close',
    ...but(LONER, 'loner'),
    'evil',
    'evil-close',
    ...but(BOSS, 'boss'),
    'seer',
    'seer-close',
    'knight',
    'knight-close',
    'open',
  ]
  return lines.map((name) => `_doc/gameMusic/table-${name}.mp3`)
}

/** So many seconds after a phase has begun it is too late for its sounds: the phone has slept. */
const LATE = 4

export function tableCues(now: KorvaneStatus, before: KorvaneStatus | undefined): string[] {
  const { status, statusStartTime } = now.game
  if (status === before?.game.status || serverNow() / 1000 - statusStartTime > LATE) return []
  return status === phase.cards ? night(now) : cuesOf(now, before)
}
