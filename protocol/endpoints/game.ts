import type { Action, FollowActions, GameAction, RoomActions, SwordActions, TeamActions } from '../actions'
import { main, type None } from '../endpoint'
import type { ChatMessage, Flag, Purchase, RoomCard, SeatEntry, UserList, UserRecord, Zroom } from '../records'
import type { Role } from './myCommon'
import type { KorvaneOver, Mission, TeamGameOver } from '../status'

/** The storyteller marks a seat: 1 sets the mark, 2 takes it back. */
type Mark = { gId: number; ySeqId: number; type: 1 | 2 }

const act = main<GameAction, ActionReply>('GET g/submitaction')

/** Rooms and what people do in them, whichever game is played. */
export const game = {
  // Finding and entering
  quickGame: main<Action<RoomActions>, { zroom: Zroom }>('GET z/zroomaction', { unsigned: true }),
  roomAction: main<Action<RoomActions>, { zroom: Zroom }>('GET z/zroomaction'),
  checkStartGame: main<{ deviceId: string }, StartCheck>('GET sync/status'),
  /** 1 the rooms of friends, 2 all others. */
  checkFriendKorvane: main<{ firendStatus: 1 | 2; page: number }, { zroomList: RoomCard[] }>('GET /z/Roomlist'),
  activityList: main<None, { activityData: Activity; joinUserList: { portrait: string; nick_name: string }[] }>('GET /sys/activity'),
  submitAction: act,

  // The room
  /** 1 private, 0 public. */
  changeRoomType: main<{ zId: number; type: Flag }>('GET z/changeroomtype'),
  /** `roleConfig` is the JSON text of `max` and `roleData`. */
  changeRoomRole: main<{ zId: number; roleConfig: string }>('GET z/changeroomrole'),
  setRoomBg: main<{ zId: number; goods_index: number }>('GET /z/changeroombackground'),
  /** 1 asks for another room with free seats, 2 takes that back. */
  gameBSpell: main<{ zId: number; type: 1 | 2 }>('GET g/parcel'),
  getSpectateList: main<{ gId: number }, { userList: UserList<SeatEntry> }>('GET /g/spectatorlist'),
  bulletin: main<{ zId: number; bulletin: string }>('GET /z/bulletin'),
  showBulletin: main<{ zId: number }, { bulletin: string }>('GET /z/Showbulletin'),

  // Gifts, comments, the wheel
  getGiftList: main<{ page: number; pageNum: number }, { giftList: Gift[]; user: Pick<UserRecord, 'userAsset'> }>('GET sys/giftlist'),
  userGiftBag: main<None, { giftList: BagGift[] }>('GET u/usergiftbag'),
  /** `giftArr` is the JSON text of `GiftOrder[]`. */
  sendGift: main<{ giftArr: string } & Purchase, GiftsSent>('POST g/sgift'),
  /** `free` is 1 where the phone has promised that it costs nothing. Answers how many more are free in this game. */
  sendDanMu: main<Line & Purchase & { free?: Flag }, FreeComments>('GET g/sdan'),
  sendProcess: main<Line & Purchase>('GET g/dravelspublic'),
  getTurntable: main<None, Wheel & { winList: { up: string; down: string }[] }>('GET /g/turntable'),
  lottery: main<{ raffle_nums: number } & Purchase, Wheel & { raffleList: Prize[] }>('GET /g/raffle'),

  // People
  interest: main<{ yUId: number } & Action<FollowActions, 'add' | 'report'>>('GET fl/flaction'),
  flaction: main<{ yUId: number } & Action<FollowActions>, { blackStatus?: Flag }>('GET fl/flaction', { unsigned: true }),

  // Korvane
  /** Costs diamonds, or a card of whoever holds one: then it answers how many are left. */
  useAddTime: main<{ gId: number } & Purchase, { cardsLeft?: number }>('GET /g/vaddtime'),
  selectRole: main<{ gId: number; roleId: number } & Purchase>('GET /g/selectrole'),
  tSubmit: main<{ gId: number } & Action<TeamActions>>('GET /g/tsubmit'),
  preAttack: main<{ gId: number; seqId: number }>('GET /g/Preattack'),
  attack: main<{ gId: number; seqId: number } & Purchase>('GET /g/attack'),
  godCheck: main<{ gId: number; seqId: number }>('GET /g/check'),
  seqaction: main<{ gId: number } & Action<SwordActions>>('GET g/Seqaction', { unsigned: true }),

  // What a storyteller does by hand
  Dravelchangehost: main<{ gId: number; yUId: number }>('GET g/Dravelchangehost'),
  dravelRoleRandom: main<{ zId: number; nums: number }, { roleConfig: number[] }>('GET /g/dravelrolerandom'),
  dravelLaunchVote: main<{ gId: number; ySeqId: number }>('GET /g/Dravellaunchvote'),
  dravelSetDie: main<Mark>('GET /g/Dravelsetdie'),
  dravelSetStopVote: main<Mark>('GET /g/Dravelsetstopvote'),
  dravelSetSpeak: main<Mark>('GET /g/Dravelsetspeak'),
  /** 1 evil won, 2 good won, 3 nobody. */
  dravelOver: main<{ gId: number; type: 1 | 2 | 3; timestamp?: number }>('GET /g/Dravelover'),
  dravelGetSpyContent: main<{ gId: number }, { strContent: string }>('GET /g/Dravelgetspycontent'),

  // The player
  changeNeedTutorial: main('GET /g/completeteach'),
  reportMedal: main<{ id: number }>('GET /u/Clearmedalnotice'),
  getDownloadData: main<None, { resourcesList: { resources_addr: string; resources_index: string }[]; staticVersion: string }>(
    'GET /sys/resources',
  ),
  /** The own games, the latest first; the next page follows the game `gId`. */
  getKorvaneRecord: main<{ gId?: number }, { user: Pick<UserRecord, 'userBase' | 'userOutcome'>; gameLogList: { gameLog: GameLog[] } }>(
    'GET u/Korvanerecord',
  ),
  getKorvaneReplay: main<{ gId: number }, KorvaneReplay>('GET u/Korvaneresinfo'),
  gameDuplication: main<{ gId: number }, DravelReplay>('GET u/gameresinfo'),
}

/** After joining also where the player is now; after a skill of the quick room also what it found. */
export interface ActionReply {
  gId?: number
  zroom?: { gId: number; backGroundIndex: number }
  result?: string
  isHaveDevil?: number
  dravelcrowkeeperselect?: number
  isHaveBad?: number
  killType?: number
}

/** What the service knows of the player who comes back, with the game that still runs. */
export interface StartCheck {
  user: UserRecord
  /** 0 while the real name is not verified. */
  realNameStatus: Flag
  /** Teenager mode: 1 on, 2 off. */
  youngStatus: 1 | 2
  canFillInviteCodeStatus: Flag
  canUpdateSexStatus: Flag
  payAttackStatus: Flag
  positionAvailableStatus: Flag
  /** The account has a phone number. */
  phoneStatus: Flag
  newUserStatus: Flag
  creditScore: number
  creditContro: Flag
  gId?: number
  zId?: number
  zroomGametype?: number
  zroomZtype?: number
  zroomSource?: number
}

export interface Activity {
  activityId: number
  activityName: string
  activityDueDate: string
  activityOtherTips: string
  /** In milliseconds. */
  activityStartTimestamp: number
  /** The player has signed up. */
  joinStatus?: Flag
  activityUrl?: string
}

export interface Gift {
  gift_id: number
  name: string
  pic_thumb: string
  pic_url: string
  isSvga: Flag
  /** An animation fills the screen (0), a band across it (1) or a square in its middle (2). */
  is_full: 0 | 1 | 2
  is_gold_coin_gift: Flag
  coin_num: number
  gold_coin_num: number
  charm_num: number
}

export interface BagGift extends Gift {
  surplus_num: number
  time_show: string
}

/** `gId` is 0 outside a room. Gifts come from the catalogue (1) or the bag (2). */
export interface GiftOrder {
  uId: string
  yUId: number
  gId: number
  giftId: number
  giftCount: number
  giftType: 1 | 2
}

/** What is left in the purse; and, outside a room, how the gifts stand in the talks with whom they were for. */
export interface GiftsSent {
  coinNum: number
  goldCoinNum: number
  messages?: ChatMessage[]
}

/** Something said to the room; `localMId` is the newest message that the sender has seen. */
export interface Line {
  gId: number
  content: string
  localMId: number
  timestamp?: number
}

export interface FreeComments {
  freeLeft: number
}

export interface Wheel {
  /** Seconds that the burst of luck still lasts. */
  rampageEndSec: number
  curRampagePoint: number
}

export interface Prize {
  /** The wheel's field, 1 to 6. */
  id: number
  thumb: string
  count: number
}

export interface GameLog {
  zType: number
  gId: number
  roleId: number
  roleName: string
  rolePortrait: string
  /** Missing for whoever led the game, and where nothing was decided. */
  isSucc?: Flag
  /** How it went in a word, such as a place. */
  resultText: string
  duration: string
  timeShow: string
}

/** How a game of Korvane went. One from an older version of the app may lack some of it. */
export interface Retold {
  taskResult: Record<string, Mission>
  /** Who held the goddess, in turn; and whether each of them found somebody good. */
  goddesCheckList: number[]
  goddesResultList: Flag[]
  /** Before which missions the two who may change sides did so. */
  roleChangeList: number[]
  killAttackList: { launchAttackRoleId: number; launchAttackSeqId: number; acceptAttackSeqId: number | '' }[]
}

export interface KorvaneReplay extends Omit<KorvaneOver, 'medalCompleteList'>, Partial<Retold> {
  gameUserCount: number
}

export interface DravelReplay extends Omit<TeamGameOver, 'medalCompleteList'> {
  /** Who is in it, for the phone has no edition at hand. */
  roleList: Role[]
  roleSetting: { villagerNums: number; outSidersNums: number; clawNums: number; devilNums: number }
  gameStreamList: { roundTitle: string; actionRecord: string[] }[]
}
