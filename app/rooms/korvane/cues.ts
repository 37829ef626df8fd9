import {
  ASSASSIN,
  BOSS,
  ENCHANTRESS,
  EVIL_LANCELOT,
  EVIL_WON,
  GOOD_LANCELOT,
  KNIGHT,
  LONER,
  MINION,
  phase,
  reason,
  SEER,
  SERVANT,
} from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { phases } from './phases'

/** The sounds of a game, by the names of their files. */

/** A role speaks as it meets its player, and once more as the game ends: after missions that its side held or lost, or after a seer who was found. */
interface Voice {
  name: string
  meets: readonly number[]
  held: number
  lost: number
  found?: number
}

const voices: Readonly<Record<number, Voice>> = {
  [SEER]: { name: 'ml', meets: [1, 2], held: 2, lost: 1, found: 3 },
  [BOSS]: { name: 'hld', meets: [1, 2], held: 1, lost: 2, found: 2 },
  [KNIGHT]: { name: 'pai', meets: [2], held: 2, lost: 1, found: 3 },
  [ENCHANTRESS]: { name: 'mgn', meets: [1, 2], held: 2, lost: 1, found: 1 },
  [ASSASSIN]: { name: 'ck', meets: [1, 2], held: 2, lost: 1, found: 3 },
  [LONER]: { name: 'abl', meets: [1], held: 2, lost: 1 },
  [MINION]: { name: 'zy', meets: [1], held: 2, lost: 1 },
  [SERVANT]: { name: 'zc', meets: [1], held: 2, lost: 1, found: 3 },
  [GOOD_LANCELOT]: { name: 'haoL', meets: [1], held: 2, lost: 1 },
  [EVIL_LANCELOT]: { name: 'huaiL', meets: [1], held: 1, lost: 2 },
}

const elsewhere: Readonly<Record<string, string>> = {
  game_start: '_doc/gamecMusic/game_start.mp3',
  sel_kill: '/static/static1/audio/sel_kill.mp3',
}
const file = (name: string | number) => elsewhere[name] ?? `_doc/gameMusic/${name}.mp3`

function greeting({ user, zroom }: KorvaneStatus): string[] {
  const voice = voices[user.userGame.selfRole]
  return voice ? [`${voice.name}-4000-${voice.meets[zroom.gId % voice.meets.length]}`] : []
}

/** The sounds of a new status. Whoever gets the word hears a signal, whatever else is going on. */
export function cuesOf(now: KorvaneStatus, before: KorvaneStatus | undefined): string[] {
  const own = now.user.userGame.seqId
  const turn = now.floor === own && before?.floor !== own && !now.bolSpectator ? ['dd'] : []
  if (now.game.status === before?.game.status) return turn.map(file)
  const cues = now.game.status === phase.cards ? greeting(now) : (phases[now.game.status]?.cues?.(now) ?? [])
  return [...cues, ...turn].map(file)
}

/** Which last words fit the reason why a game ended. */
const endings: Readonly<Record<number, 'lost' | 'found'>> = {
  [reason.missionsFailed]: 'lost',
  [reason.teamsRefused]: 'lost',
  [reason.seerFound]: 'found',
}

/** The sounds of the end: the last words of the player's own role, then the side that won. */
export function endCues({ gameResult, resType, role }: { gameResult: number; resType: number; role: number | undefined }): string[] {
  const voice = voices[role ?? 0]
  const line = voice?.[endings[resType] ?? 'held']
  return [...(line ? [`${voice!.name}-12000-${line}`] : []), gameResult === EVIL_WON ? 'bad_success' : 'good_success'].map(file)
}
