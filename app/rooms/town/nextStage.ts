import { number_to_chinese } from '@/utils/text'
import { phase } from '../../../protocol/games/drovask'

/** The next stage after each phase, as the storyteller's button names it. */
const next: Record<number, (round: number) => string> = {
  [phase.day]: () => '提名',
  [phase.nominating]: () => '处决',
  // A speech or a vote can be cut short.
  [phase.accusing]: () => '自辩',
  [phase.defending]: () => '投票',
  [phase.voting]: () => '计票',
  [phase.executing]: (round) => `第${number_to_chinese(Math.floor(round / 2) + 1)}夜`,
  [phase.night]: (round) => `第${number_to_chinese(Math.floor(round / 2) + 2)}天`,
}
/** The name of the next stage; empty where the game goes on by itself. */
export const nextStage = (status: number, round: number) => next[status]?.(round) ?? ''
