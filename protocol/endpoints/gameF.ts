import { im, main } from '../endpoint'
import type { FeedPoll } from '../poll'
import type { KorvaneStatus } from '../status'

/** Korvane around one table, face to face. */
export const gameF = {
  gameS: im<FeedPoll, KorvaneStatus>('GET api/v1/game/statusByOfflineMeeting'),
  /** Ends the talk of the team, or of the evil side. */
  overteamdis: main<{ gId: number }>('GET g/overteamdis'),
  overbaddis: main<{ gId: number }>('GET g/overbaddis'),
}
