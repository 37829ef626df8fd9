import { im, main } from '../endpoint'
import type { FeedPoll } from '../poll'
import type { KorvaneStatus } from '../status'

/** Korvane around one table, face to face. */
export const gameF = {
  gameS: im<FeedPoll, KorvaneStatus>('GET api/v1/game/statusByOfflineMeeting'),
  /** Ends the own speech about the team, or among the evil side. */
  overteamdis: main<{ gId: number }>('GET g/overteamdis'),
  overbaddis: main<{ gId: number }>('GET g/overbaddis'),
}
