import { im, main } from '../endpoint'
import { type Poll, whole } from '../poll'
import type { LiarOver, LiarStatus } from '../status'

/** The liar's cards. */
export const gameH = {
  gameS: im<Poll, LiarStatus>('GET api/v1/liargame/status', whole),
  overdata: im<Poll, LiarOver>('GET api/v1/liargame/overdata'),
  /** Plays cards: their codes joined by commas. */
  produce: main<{ gId: number; cards: string }>('GET g/produce'),
  /** Doubts the last play. */
  question: main<{ gId: number }>('GET g/question'),
  /** What the room plays next: 0 Korvane, 2 Drovask, 3 the liar's cards. */
  changeroomztype: main<{ zId: number; ztype: 0 | 2 | 3 }>('GET z/Changeroomztype'),
}
