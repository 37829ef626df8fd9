/*
 * Ties three file names to effects; `shipped` reuses `taskVoteSound.mp3` through `same`.
 */
import { type Cues, effect, touch } from '../cue.ts'
import { click, playCard, select } from '../effects.ts'

export const common: Cues = {
  'clickSound.mp3': touch(click),
  'selectSound.mp3': touch(select),
  'taskVoteSound.mp3': effect(playCard),
}
