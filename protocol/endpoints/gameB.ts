import { im, main } from '../endpoint'
import type { Poll } from '../poll'
import type { DravelOver } from '../status'
import type { GamePartner } from './chat'

export interface NightNews {
  seqId: number
  text: string
  /** A question: its answer decides what others hear. */
  asks?: true
  /** What the storyteller has to know of it: what makes it less than the truth, or whom the player chose. */
  doubt?: string
}

/** How far a night has come. */
export interface NightCourse {
  /** So many messages wait to be sent. */
  news: number
  /** Somebody was asked and hasn't chosen yet. */
  waits: boolean
  /** Nobody's choice is missing any more: who chose whom, in words, and who dies of it. The choices go back as they are, to come true. */
  deeds?: { choices: string; picked: string[]; dead: number[] }
}

/** The storyteller's Drovask room. */
export const gameB = {
  /** On to the next phase. With the `status` that the storyteller saw, only from there. */
  dravel_status_switch: main<{ gId: number; timestamp: number; status?: number }>('GET g/Dravelstatusswitch'),
  dravel_launchnomination: main<{ gId: number; launchSeqId: number; ySeqId: number }>('GET /g/Dravellaunchnomination'),
  dravel_realnomination: main<{ gId: number; ySeqId: number }>('GET g/Dravelrealnomination'),
  /** 1 executed, 2 not. */
  dravel_set_executed: main<{ gId: number; ySeqId: number; type: 1 | 2 }>('GET g/Dravelsetexecuted'),
  /** Into a private room of the voice channel (1) or out of it (2). */
  dravel_join_sub_channel: main<{ gId: number; channelId: number; type: 1 | 2 }>('GET g/Draveljoinsubchannel'),
  /** Role ids joined by commas; empty for none. */
  set_fabled: main<{ zId: number; fabled_ids: string }>('GET z/Setfabled'),
  real_overdata: im<Poll, DravelOver>('GET api/v1/dravelgame/realOverdata'),
  get_game_role_tag: im<Poll, { id: number; name: string; image: string }[]>('GET api/v1/dravelgame/getGameRoleTag'),
  game_story_game_talk_tips: im<{ gId: number }, { name: string; operation: string[]; suggestion: string[] }[]>(
    'GET api/v1/talk/gameStoryGameTalkTips',
  ),
  /** What tonight's abilities tell, for the storyteller, and all of it to those whom it is for: the same as JSON. */
  get_night_news: im<{ gId: number }, NightNews[]>('GET api/v1/dravelgame/getNightNews'),
  send_night_news: main<{ gId: number; news: string }>('POST g/Dravelsendnightnews'),
  get_night_course: im<{ gId: number }, NightCourse>('GET api/v1/dravelgame/getNightCourse'),
  /** What everybody chose tonight comes true, once. */
  settle_night: main<{ gId: number; choices: string }>('POST g/Dravelsettlenight'),
  /** A player takes over this role from somebody dead. */
  dravel_become: main<{ gId: number; ySeqId: number; role: number }>('POST g/Dravelbecome'),
  game_realList: im<{ gId: number }, GamePartner[]>('GET api/v1/talk/gameRealList'),
}
