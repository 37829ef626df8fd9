import { im, main } from '../endpoint'
import { type Known, whole } from '../poll'
import type { QuickStatus } from '../status'
import type { GameTalk } from './chat'

/** The quick Drovask room. */
export const game_dvn = {
  gameDvnAi: main<{ gId: number } & Known, QuickStatus>('GET g/dravelstatus', whole),
  sendGameChatMessage: im<GameTalk & { text: string }>('POST api/v1/talk/message/gameText'),
}
