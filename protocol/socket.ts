import type { GameLine, GamePartner } from './endpoints/chat'
import type { Feed } from './status'
import type { ChatMessage, Conversation, Flag, LevelUpNotice, MedalNotice, PrizeNotice, RedDotItem, Sex, SignInCalendar } from './records'
import type { RewardEntry } from './rewards'

/** Every notice that the service pushes to a signed-in player, with what it carries. */
export interface SocketEvents {
  heartbeat: 'pong'
  /** New messages of a private conversation, and how it stands in the list now. */
  event_talk: { sender_id: number; receiver_id: number; data: ChatMessage[]; talk: Conversation }
  /** New lines in the private chat of a game, and with which partner. */
  event_game_talk: Pick<GamePartner, 'receiver_id' | 'talk_type'> & { gId: number; data: GameLine[] }
  BonusNotice: PrizeNotice[]
  RegBonusNotice: PrizeNotice[]
  LoginNotice: LoginNotice[]
  PushNotice: PushNotice
  MedalNotice: MedalNotice[]
  levelUpgradeNotice: LevelUpNotice
  activityBonusNotice: ActivityBonusNotice
  /** How far the import of an edition has come. */
  uploadPercent: { successCount: number; totalCount: number }
  /** What has changed in the room where the player is. */
  room: RoomChanges
  redDotEvent: RedDotItem[]
  Warning: { title: string; content: string }[]
  joinFamilySuccess: FamilyNotice[]
  inviteFamilyNotice: FamilyNotice[]
  /** Something about the player's family is different: who belongs to it, with which rights, or who asks to. */
  family: object
  /** The account was signed in on another device; or the session was `lost` in some other way. */
  loginout: { lost?: true }
}

/**
 * What is different since the version `from`, as paths into the status with their new values; without a value something is gone.
 * Of the record it brings only the new lines. A phone with another version, or one that is told none, asks for the whole status.
 */
export interface RoomChanges {
  gId: number
  from?: number
  version?: number
  changes?: [path: string, value?: unknown][]
  /** Gifts and comments, as the feed tells them. */
  feed?: Feed
}

export type SocketEvent = keyof SocketEvents

/** One message of the socket. `content` is "ping" when there is nothing in it. */
export type SocketEnvelope = {
  [Event in SocketEvent]: {
    event: Event
    code: number
    content: SocketEvents[Event] | 'ping'
    /** 0 when the teenager hours are over. */
    young_limit?: Flag
  }
}[SocketEvent]

/** The only message that the app sends. */
export interface Heartbeat {
  type: 'heart'
  msg: '心跳检测'
  event: 'heartbeat'
  content: 'ping'
  deviceId: string
}

/** What to show after signing in; the kind decides on the popup. */
export type LoginNotice =
  | { notice_type: 2; notice_data: FirstTopUp }
  | { notice_type: 3 | 7; notice_data?: object }
  | { notice_type: 6; notice_data: { link_url: string } }
  | { notice_type: 8; notice_data: SignInCalendar }

/** The pack for a first payment and what it gives on each day. */
export interface FirstTopUp {
  item: { itemId: number; productId: string; priceStr: string }
  /** The day that can be claimed now; earlier ones are. */
  show_data_tag: number
  charge_bonus_list: Record<string, FirstTopUpDay>
  buy_status: Flag
}

export interface FirstTopUpDay {
  id: number
  name: string
  coin_nums: number
  xh_nums: number
  fw_nums: number
  zj_nums: number
  xy_nums: number
  pc_nums: number
  hh_nums: number
}

/** A short personal notice: a follower, an invitation to a room or an activity, a gift. */
export type PushNotice =
  | {
      type: 1
      friend_user_id: number
      friend_user_portrait: string
      friend_user_nick_name: string
      friend_user_sex: Sex
      has_follow: Flag
    }
  | {
      type: 2
      host_user_id: number
      host_user_portrait: string
      host_user_nick_name: string
      host_user_sex: Sex
      invite_msg: string
      zroom_id: number
    }
  | {
      type: 3
      join_user_list: { portrait: string; nick_name: string; sex: Sex }[]
      activity_name: string
      activity_link_url: string
    }
  | { type: 4; user_id: number; portrait: string; nick_name: string; sex: Sex; content: string; gift_url: string }

export interface ActivityBonusNotice {
  id: number
  config: {
    title: string
    rank_title: string
    logo: string
    bonus: (Omit<RewardEntry, 'id' | 'relation_type'> & { type: number; equip: boolean })[]
  }
}

/** The family that took the player in, which the player says to have seen by the notice's `id`; or one that asks, with who asks. */
export interface FamilyNotice {
  id?: number
  family_id: number
  family_name: string
  family_logo: string
  user_id?: number
  nick_name?: string
  portrait?: string
}
