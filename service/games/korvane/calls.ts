/*
 * Ties addresses to what Korvane does there: `calls` gives the name of a move, and `results` gives
 * a function that turns an ended game into its answer. Three addresses lead to the same
 * `overspeech` move.
 */
import { game, type KorvaneReplay, type Retold } from '../../../protocol/endpoints/game'
import { gameD } from '../../../protocol/endpoints/gameD'
import { gameF } from '../../../protocol/endpoints/gameF'
import { short } from '../../../protocol/endpoints/short'
import type { KorvaneOver } from '../../../protocol/status'
import { flag } from '../../api'
import type { Addressed, Ended, Tell } from '../game'
import { teamOver } from '../teams'

/** What the rooms of Korvane do and tell at addresses of their own. */

export const calls: Addressed<string> = [
  [game.selectRole, 'selectrole'],
  [game.tSubmit, ''],
  [game.seqaction, ''],
  [game.godCheck, 'check'],
  [game.preAttack, 'preattack'],
  [game.attack, 'attack'],
  [game.useAddTime, 'addtime'],
  [gameD.Overspeech, 'overspeech'],
  [gameF.overteamdis, 'overspeech'],
  [gameF.overbaddis, 'overspeech'],
]

/**
 * The index is the outcome's `reason`, so the order matters: 3 reads as five failed teams. A new
 * reason needs its text here.
 */
const texts = [
  '',
  '梅林躲过了刺杀，好人获胜',
  '三次任务失败，坏人获胜',
  '五次组队失败，坏人获胜',
  '梅林被刺中，坏人获胜',
  '坏人提前刺杀失败，好人获胜',
]

const over = (ended: Ended): KorvaneOver => {
  const { self, endings, reason = 0 } = ended
  // Own fields come after the spread and win over equal names. Comparing with `false` keeps
  // watchers and those without a side from counting as evil.
  return {
    ...teamOver(ended),
    bolSelfEvil: flag(self && endings[self.userGame.seqId]?.good === false),
    resType: reason,
    resultText: texts[reason]!,
  }
}

/**
 * `more` is spread last, so its fields win; undefined adds nothing.
 */
const replay: Tell = (ended): KorvaneReplay => ({
  ...over(ended),
  gameUserCount: ended.people.length,
  ...(ended.more as Retold | undefined),
})

export const results: Addressed<Tell> = [
  [short.gameO, over],
  [game.getKorvaneReplay, replay],
]
