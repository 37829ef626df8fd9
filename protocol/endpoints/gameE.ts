import { im } from '../endpoint'
import { type Poll, whole } from '../poll'
import type { PartyStatus } from '../status'

/** The party room. */
export const gameE = {
  gameES: im<Poll, PartyStatus>('GET api/v1/dravelgame/disstatus', whole),
}
