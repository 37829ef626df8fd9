import { main } from '../endpoint'
import { type Known, whole } from '../poll'
import type { QuickStatus } from '../status'

/** The quick Drovask room. */
export const game_dvn = {
  gameDvnAi: main<{ gId: number } & Known, QuickStatus>('GET g/dravelstatus', whole),
}
