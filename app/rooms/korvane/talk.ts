import { phase } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'

/** What ends a talk in which nobody has the word alone, as the key for it reads. */
const ends: Readonly<Record<number, readonly [string, string]>> = {
  [phase.talk]: ['发言结束', '开始投票'],
  [phase.plot]: ['讨论结束', '选择梅林'],
}

/** The key with which the player says to be done talking, while that is theirs to say. */
export function endOfTalk({ floor, game, user, bolSpectator }: KorvaneStatus) {
  if (bolSpectator) return undefined
  const { seqId, overSpeech, badOverSpeech } = user.userGame
  if (floor !== '') return floor === seqId ? '结束发言' : undefined
  return overSpeech || badOverSpeech ? undefined : ends[game.status]
}
