import { im, type None } from '../endpoint'
import type { Poll } from '../poll'
import type { ChatMessage, Conversation, Sex, SignInReply } from '../records'
import type { VoteRecord } from '../status'
import type { Device } from './user'

/** Whom one talks to: a player by public number. The app opens talks of kind 1, between two. */
export type Talk = { receiver_id: number; talk_type: number }
/** In a game, 1 is between two and 2 the evil side's channel. */
type GameTalk = Talk & { gId: number }
type GiftTalk = Talk & { gift_id: number; gift_count: number }
/** Made by the phone for each sending: the same one again is the same message. */
type Sending = { requestId?: string }

const betweenTwo = { fixed: { talk_type: 1 }, unsigned: true } as const

/** Private talks, in and outside a game. New messages arrive by the socket; whoever sends one gets it back with the reply. */
export const chat = {
  serveGetTalkList: im<None, Conversation[]>('GET api/v1/talk/list', { unsigned: true }),
  /** A page of messages older than `record_id`; 0 reads the newest. */
  ServeTalkRecords: im<Talk & { record_id: number }, { rows: ChatMessage[]; record_id: number; limit: number }>('GET api/v1/talk/records', {
    fixed: { limit: 15 },
    unsigned: true,
  }),
  getSendUserChat: im<Talk & { text: string } & Sending, ChatMessage>('POST api/v1/talk/message/text', { unsigned: true }),
  sendImg: im<Talk & { image: string } & Sending, ChatMessage>('POST api/v1/talk/message/images', { unsigned: true }),
  sendGift: im<GiftTalk, ChatMessage>('POST api/v1/talk/message/gift', { unsigned: true }),
  /** Asks a friend into the game. */
  sendInvitation: im<{ receiver_id: number; game_id: number } & Sending, ChatMessage>('POST api/v1/talk/message/invite', betweenTwo),
  createChat: im<{ receiver_id: number }, Conversation>('POST api/v1/talk/create', betweenTwo),
  clearUnread: im<{ receiver_id: number }>('POST api/v1/talk/unread/clear', betweenTwo),
  clearHistory: im<{ receiver_id: number }>('POST api/v1/talk/message/deleteAll', betweenTwo),
  deleteTalklist: im<{ list_id: number }>('POST api/v1/talk/delete', { unsigned: true }),
  getFriendLists: im<None, Friend[]>('GET api/v1/contact/friendList', { unsigned: true }),
  detail: im<{ group_id: number }, { online_user_list: { avatar: string }[]; online_user_count: number }>('GET api/v1/group/detail', {
    unsigned: true,
  }),

  // In a game
  getGameChatList: im<{ gId: number }, GamePartner[]>('GET api/v1/talk/gameList'),
  getGameChatRecords: im<GameTalk, { rows: GameLine[] }>('GET api/v1/records/gameRecords', {
    fixed: { record_id: 0, limit: 30 },
  }),
  sendGameChatMessage: im<GameTalk & { text: string }, GameLine>('POST api/v1/talk/message/gameText'),
  setGameChatRead: im<GameTalk>('POST api/v1/talk/game/unread/clear'),
  DravelGameVoteDataRequest: im<Poll, VoteRecord[]>('GET api/v1/dravelgame/votedata', { unsigned: true }),

  iosLogin: im<{ openid: string; identityToken: string } & Device, SignInReply>('POST api/v1/auth/authAppleLogin'),
}

export interface Friend {
  user_id: number
  avatar: string
  name: string
  sex: Sex
  expLevelNum: number
  charmLevelNum: number
  signature: string
}

export interface GamePartner {
  /** 0 to 11 a seat, 15 the storyteller, 100001 the assistant. */
  seq_id: number
  receiver_id: number
  talk_type: 1 | 2
  unread_num: number
  msg_text: string
}

export interface GameLine {
  id: number
  user_id: number
  avatar: string
  content: string
}
