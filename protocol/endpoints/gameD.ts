import { im, main } from '../endpoint'
import { type Poll, whole } from '../poll'
import type { KorvaneStatus } from '../status'

/** Korvane by text alone. */
export const gameD = {
  gameSB: im<Poll, KorvaneStatus>('GET api/v1/game/statusByCharacters', { ...whole, unsigned: true }),
  /** Ends the own speech. */
  Overspeech: main<{ gId: number }>('GET g/Overspeech'),
}
