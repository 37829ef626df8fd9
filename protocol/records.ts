/**
 * The records that app and service exchange in more than one place.
 * What only one operation answers is described beside it, in `endpoints/`.
 */

import type { Reward, RewardEntry, RewardPicture } from './rewards'

/** 1 for yes, 0 for no. */
export type Flag = 0 | 1
/** 1 a man, 2 a woman, 0 not told. */
export type Sex = 0 | 1 | 2
/** Seconds since 1970, by the clock of the service. */
export type Seconds = number
/** A person's own account: only ever the asker's, other people are named by `korvaneId`. */
export type AccountId = string
/** Who is meant: anybody by public number, or the asker by the own account id. */
export type Who = number | AccountId

// People

export interface UserBase {
  /** The public number: what players see, search and link to. */
  korvaneId: number
  nickName: string
  sex: Sex
  /** YYYY-MM-DD. So spelt. */
  birtyday?: string
  signature?: string
  /** Where the player is, in words. */
  position?: string
  portraitUrl: string
  cdnPortraitUrl: string
  /** The worn frame: a still picture, or an animation with the extra size it needs. */
  equipAvatarFrame?: string
  equipAvatarFrameIndex?: string
  equipAvatarFrameWhNum?: number
  equipAvatarFrameX?: number
  equipAvatarFrameY?: number
  /** Animation around the portrait while its owner speaks. */
  equipMicrophoneEffects?: string
  /** How the player enters a room: a card, or an animation over the whole screen. */
  equipSpecialCard?: string
  equipSpecialCardIsSvga?: Flag
  equipSpecialEffects?: string
  equipSpecialEffectsIsFull?: Flag
  creditScore: number
  /** 0 without a family. */
  familyId: number
}

export interface UserAsset {
  /** Diamonds and gold diamonds: the owner's reading only. */
  coinNum?: number
  goldCoinNum?: number
  /** Money that can be withdrawn. */
  wealthNum?: number
  /** Charm and wealth: points, the next level's threshold, the level's title and badge. */
  charmNum: number
  charmToNext?: number
  charmLevel: number
  charmTitle?: string
  charmLevelLogo: string
  nobleNum?: number
  nobleToNext?: number
  nobleTitle?: string
  nobleLevelLogo: string
}

export interface UserOutcome {
  experience: number
  /** Where the present level began and where the next begins. */
  experienceFromLast: number
  experienceToNext: number
  expLevel: string
  expLevelNum: number
  expTitle?: string
  expLevelLogo: string
  totalNum: number
  winNum: number
  /** With its sign: "52.5%". */
  winRate: string
}

interface UserFollow {
  followNum: number
  fansNum: number
  /** The viewer follows this player. */
  hasFollow: Flag
  /** This player follows the viewer. */
  hasFollowed: Flag
}

interface AchievedMedal {
  medalPic: string
  medalLevel: number
}

export interface UserMedal {
  achievedMedal: AchievedMedal[]
}

/** A player as everybody may see them; the owner's copy also has the purse. */
export interface UserRecord {
  userBase: UserBase
  userAsset: UserAsset
  userOutcome: UserOutcome
  userFollow: UserFollow
  userMedal: UserMedal
}

/** People; in a list with pages, the next one begins after `pageValue` while `hasMore`. */
export interface UserList<User = UserRecord> {
  userNum: number
  user: User[]
  hasMore?: Flag
  pageValue?: number
}

// Rooms

/** Where a room is and what is played there: enough to enter it. */
export interface Zroom {
  /** The game that is on. Each game of a room has an id of its own. */
  gId: number
  /** The room's number, which players see and search for. */
  zId: number
  /** Both together name the kind of room, see `rooms.ts`. */
  gameType: number
  zType: number
  source: number
}

/** A room in a list. */
export interface RoomCard {
  game_id: number
  /** The number that players see and search for. */
  zroom_id: number
  game_type: number
  ztype: number
  source: number
  name: string
  /** 0 waiting for players, 1 playing. */
  status: Flag
  player_num: number
  /** 0 when unknown: then nobody can join from the list. */
  zroom_player_limit: number
  host_user_info: { portrait: string; nick_name: string; sex: Sex; equipAvatarFrame: string }
}

/** What a room shows of somebody's game. Roles and marks appear only to those who may know them. */
export interface SeatGame extends Partial<KorvaneSeat>, Partial<DravelSeat>, Partial<LiarSeat> {
  /** 0 to 11 at the table, 15 the storyteller, -1 watching. */
  seqId: number
  isReady: Flag
  isOffline: Flag
  isDie: Flag
  /** Which game this was, once it is over. */
  gId?: number
  /** 0 when the host took the word from this player. */
  canSpeak: Flag
  /** The true role; 0 when the viewer may not know it. */
  selfRole: number
  /** The role or hint that the viewer is shown for this seat; 0 for none. */
  showRole: number
}

/** What a seat shows beside that at the tables of Korvane. */
interface KorvaneSeat {
  isCaptain: Flag
  isMember: Flag
  isGoddess: Flag
  isSwordHolder: Flag
  /** Has ended the own speech of this round, or among the evil side. */
  overSpeech: Flag
  badOverSpeech: Flag
  /** Picks against this seat while the evil side chooses, and the final ones. */
  attackData: AttackMark[]
  attackResultData: AttackMark[]
  /** Diamonds that an attack of one's own costs; 0 when free. */
  attackCoin: number
  /** Seconds until an early attack may be proposed again. */
  fAttackTTL: number
}

export interface AttackMark {
  launchAttackSeqId: number
  launchAttackRoleId: number
  launchPreAttackFlag?: Flag
}

/** What a seat shows beside that at the tables of Drovask. */
interface DravelSeat {
  isExecuted: Flag
  canVote: Flag
  /** Today: has nominated, has been nominated. */
  initiateNomination: Flag
  isNominated: Flag
  isPoisoning: Flag
  isPoisoningPre: Flag
}

/** What a seat shows beside that where liars play cards. */
interface LiarSeat {
  /** The hand: faces for its owner, a count for the others. */
  userCards: string[]
  /** Shots taken. */
  failCount: number
}

/** Somebody in a room: at the table, as storyteller or watching. */
export interface SeatEntry extends UserRecord {
  isEmpty: 0
  isSelf: Flag
  isHost: Flag
  userGame: SeatGame
}

interface EmptySeat {
  isEmpty: 1
}

/** A place at the table; `isEmpty` tells which of the two it is. */
export type Seat = SeatEntry | EmptySeat

/** The table: one entry for each seat, at the index of its number. */
export interface SeatList {
  userNum: number
  user: Seat[]
}

/** A line of a room's record or of its gifts and comments. */
export interface RoomMessage {
  /** Rises with time. */
  mId: number
  mType: number
  mRound?: number
  content: string
}

/** Newest first. */
export interface MessageList<Message = RoomMessage> {
  msgNum: number
  msg: Message[]
}

/** What costs money carries an id that is made once for the purchase: a repeat never pays twice. */
export interface Purchase {
  requestId: string
  /** The gold diamonds that the player has agreed to pay the rest with. Without it the service asks, however often the id comes. */
  agreedGold?: number
}

// Notices

/** Something new that a player has not looked at. */
export interface RedDotItem {
  id: number
  /** The feature it belongs to. */
  type: number
  user_id: number
  /** Ids of the objects it is about, separated by commas; may be empty. */
  relation_ids: string
  /** 0 stays until it is cleared. */
  disable_time: Seconds
}

export interface MedalNotice {
  id: number
  medal_level: number
  color_pic: string
  desc: string
  /** How much is missing for the next level. */
  surplus_num: number
}

/** A prize, or a bonus for signing up or for an invitation, that waits to be claimed. */
export interface PrizeNotice {
  id: number
  bonus_title: string
  bonus_list: string[]
  /** What `bonus_list` says in words, with pictures. */
  rewards?: Reward[]
}

export interface LevelUpNotice {
  id: number
  /** 1 charm, 2 combat, 3 wealth. */
  type: 1 | 2 | 3
  config: {
    title: string
    /** So spelt: the experience at which the level just left ended. */
    laset_end_exp: number
    add_exp?: number
    bonus: RewardEntry[]
  }
}

/** The seven days of the sign-in calendar. */
export interface SignInCalendar {
  getBonusCount: number
  surplusBonusCount: number
  /** Portraits of players who won the grand prize. */
  getBonusPortrait: string[]
  signinList: Record<string, { bonus: RewardPicture[] }>
}

// Signing in

/** What every way of signing in answers. */
export interface SignInReply {
  uId: AccountId
  /** The profile is still to be completed. */
  needReg: Flag
  needBindPhone: Flag
  needBindThird: Flag
}

// Private chat

export interface Conversation {
  id: number
  /** The other's public number. */
  receiver_id: number
  talk_type: number
  name: string
  avatar: string
  sex: Sex
  msg_text: string
  unread_num: number
  updated_at: string
  updated_timestamp: Seconds
}

/** Kinds: 1 text, 11 gift, 12 invitation to a room, 13 picture, 20 invitation to a family. */
export interface ChatMessage {
  id: number
  /** The public numbers of sender and receiver. */
  user_id: number
  receiver_id: number
  nickname: string
  avatar: string
  sex: Sex
  msg_type: 1 | 11 | 12 | 13 | 20
  content: string
  created_at: string
  /** 0 when it was not delivered. */
  send_status: Flag
  /** The path of a picture. Phones put their own host in front of it. */
  image?: string
  zroom_id?: number
  game_type?: number
  ztype?: number
  zroom_game_type?: number
  family_id?: number
  family_name?: string
  family_logo?: string
  gift_id?: number
  gift_count?: number
}
