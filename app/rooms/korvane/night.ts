import { serverNow } from '@/utils/clock'
import { BOSS, LONER, phase } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { cuesOf } from './cues'
import { lineUp } from './lineUp'

/** What phones that lie on one table say. It is for everybody's ears and eyes, so no role ever gives itself away. */

/** A line of the night: what every phone shows while it is spoken, and what the moon does with its eyes. */
interface NightLine {
  file: string
  text: string
  eyes: 'one' | 'both' | 'none'
}

const line = (name: string, text: string, eyes: NightLine['eyes'] = 'none'): NightLine => ({
  file: `_doc/gameMusic/table-${name}.mp3`,
  text,
  eyes,
})

/** The night, told to all: eyes open and close in this order. Roles that hide from others hear how. */
export function nightLines({ zroom }: KorvaneStatus): NightLine[] {
  const { evil } = lineUp(zroom.num, zroom.roleConfig.roleData)
  const but = (role: number, told: NightLine) => (evil.includes(role) ? [told] : [])
  return [
    line('cards', '请看手机，\n记住自己的身份', 'one'),
    line('close', '所有人，\n闭上眼睛'),
    ...but(LONER, line('loner', '除了奥伯伦')),
    line('evil', '坏人，睁开眼睛，\n互相看一看', 'both'),
    line('evil-close', '坏人，\n闭上眼睛'),
    ...but(BOSS, line('boss', '除了黑老大')),
    line('seer', '坏人，竖起大拇指\n梅林，睁开眼睛', 'both'),
    line('seer-close', '放下大拇指\n梅林，闭上眼睛'),
    line('knight', '梅林、莫甘娜，竖起大拇指\n派西维尔，睁开眼睛', 'both'),
    line('knight-close', '放下大拇指\n派西维尔，闭上眼睛'),
    line('open', '天亮了\n所有人，睁开眼睛', 'both'),
  ]
}

/** So many seconds after a phase has begun it is too late for its sounds: the phone has slept. The night goes on long enough to join in. */
const LATE = 4

export function tableCues(now: KorvaneStatus, before: KorvaneStatus | undefined): string[] {
  const { status, statusStartTime } = now.game
  if (status === before?.game.status) return []
  if (status === phase.cards) return nightLines(now).map(({ file }) => file)
  return serverNow() / 1000 - statusStartTime > LATE ? [] : cuesOf(now, before)
}
