import { im } from '../endpoint'
import { type Poll, whole } from '../poll'
import type { CasualStatus } from '../status'

/** The casual storyteller room. */
export const gameE = {
  gameES: im<Poll, CasualStatus>('GET api/v1/dravelgame/disstatus', whole),
}
