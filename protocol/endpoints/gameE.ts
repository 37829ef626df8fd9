import { im } from '../endpoint'
import type { CasualStatus } from '../status'
import { type Poll, whole } from './short'

/** The casual storyteller room. */
export const gameE = {
  gameES: im<Poll, CasualStatus>('GET api/v1/dravelgame/disstatus', whole),
}
