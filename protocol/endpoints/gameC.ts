import { main } from '../endpoint'
import type { Purchase } from '../records'
import type { ActionReply } from './game'

/** The quick Drovask room and the liar room. */
export const gameC = {
  /** Uses a skill or tells a pick beforehand, by the action that the skill's record names. Seats are joined by commas. */
  skillSubmitAction: main<{ gId: number; actionType: string; ySeqId?: string }, ActionReply>('GET g/submitaction', {
    unsigned: true,
  }),
  getDravelselectrole: main<{ gId: number; roleId: number } & Purchase>('GET g/Dravelselectrole', { unsigned: true }),
  /** How many can play in the room. */
  changeRoomRole: main<{ zId: number; nums: number }>('GET z/changeroomnum'),
}
