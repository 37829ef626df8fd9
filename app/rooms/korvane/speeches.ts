import { phase } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import type { GameAction } from '../parts/GameActions.vue'

/** The texts of the key that ends speeches in which nobody has the word alone. */
const ends: Readonly<Record<number, readonly [string, string]>> = {
  [phase.speeches]: ['发言结束', '开始投票'],
  [phase.plot]: ['讨论结束', '选择梅林'],
}

/** The key with which players say to be done speaking. It is grey for whoever has said so, or leaves it to others. */
export function endOfSpeech({ floor, game, user, bolSpectator }: KorvaneStatus): Pick<GameAction, 'text' | 'main' | 'idle'> | undefined {
  const { seqId, overSpeech, badOverSpeech } = user.userGame
  const text = floor === '' ? ends[game.status] : floor === seqId ? '结束发言' : undefined
  const idle = Boolean(overSpeech || badOverSpeech)
  return text && !bolSpectator ? { text, idle, main: !idle } : undefined
}

/** Why a player may not write: while the evil side looks for the seer, it alone does. */
export const hush = ({ game, user }: KorvaneStatus) =>
  game.status >= phase.plot && game.status <= phase.attack && user.userGame.attackCoin === undefined ? '坏人刺杀不允许好人发言' : undefined
