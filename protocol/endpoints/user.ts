import type { Action, FollowActions, UserListActions } from '../actions'
import { main, type None } from '../endpoint'
import type { Flag, PrizeNotice, Purchase, Sex, SignInCalendar, SignInReply, UserList, UserRecord } from '../records'
import type { Rewarded, RewardFound, RewardPicture } from '../rewards'

/** The phone that asks. */
export interface Device {
  deviceId: string
  deviceOs: string
}

type People = { userList: UserList }

/** The path of a call that answers anybody, and costs the service next to nothing. */
export const VERSION = 'sys/version'

/**
 * Accounts and everything that belongs to one: signing in, profile, safety, tasks, invitations, medals.
 * What carries a password, a code or an identity paper is posted, so that it stands in no address and no log.
 */
export const user = {
  // Signing in
  getVcount: main<None, { outMsgCount: number }>('GET sys/vcount'),
  getVersion: main<None, VersionReply>(`GET ${VERSION}`),
  getAuthCode: main<{ telNum: string; areaCode?: string }>('POST sys/vcode'),
  sendCode: main<{ telNum: string; areaCode: string; verifyCode: string } & Device, SignInReply>('POST sys/login', {
    fixed: { type: 4 },
  }),
  emailCode: main<{ mail: string } & Partial<NewPassword>>('POST sys/vcodebymail'),
  emailRegister: main<{ mail: string; verifyCode: string } & NewPassword, SignInReply>('POST sys/login', {
    fixed: { type: 6 },
  }),
  emailLogin: main<{ mail: string; password: string } & Device, SignInReply>('POST sys/login', { fixed: { type: 7 } }),
  forgotPassword: main<{ mail: string }>('GET sys/Forgotpassword'),
  authmailCode: main<{ mail: string; verifyCode: string }>('POST sys/Authmailcode'),
  resetPassword: main<{ mail: string; verifyCode: string } & NewPassword>('POST sys/Resetpassword'),
  wechatLogin: main<{ code: string } & Device, SignInReply>('POST sys/wxlogin', { fixed: { type: 1 } }),
  qqLogin: main<QqAccount & Device, SignInReply>('POST sys/qlogin'),
  authLogin: main<Device, SignInReply>('GET Sys/Onclicklogin'),
  /** Gives a phone number to the signed-in account, which came through WeChat (1), Apple (2) or QQ (3). */
  wehcatBindPhone: main<
    { type: 1 | 2 | 3; areaCode: string; telNum: string; verifyCode: string } & Device,
    Pick<SignInReply, 'uId' | 'needReg'>
  >('POST sys/bindphone'),
  bindWechat: main<{ code: string }, Pick<SignInReply, 'needReg'>>('POST sys/bindwechat'),
  /** Whoever signs out is not kept for long, and no late answer takes the next player's session. */
  getSysLogout: main('POST sys/logout', { patience: 3000 }),
  /** Deletes the account, with a code sent to its own phone. */
  loginoff: main<{ telNum: string; verifyCode: string; reason: string }>('POST sys/loginoff'),

  // Profile
  getUserInfo: main<UserListActions['profile'], People>('POST u/userlistaction', { fixed: { actionType: 'profile' } }),
  searchUser: main<UserListActions['search'], People>('GET u/userlistaction', { fixed: { actionType: 'search' } }),
  /** Whom the player follows, and who follows the player. */
  getFollows: main<UserListActions['follow'], People>('GET u/userlistaction', { fixed: { actionType: 'follow' } }),
  getFans: main<UserListActions['fan'], People>('GET u/userlistaction', { fixed: { actionType: 'fan' } }),
  update: main<Partial<ProfileChange>, { user: UserRecord }>('GET u/update'),
  /** Makes an uploaded picture the portrait. */
  renewpic: main<{ picKey: string }, { picKey: string; picUrl: string }>('GET s/renewpic', { fixed: { type: 1 } }),
  /** Once for each account. */
  updateSex: main<{ sex: Sex }>('GET /u/updatesex'),
  upPosition: main<{ longitude: number; latitude: number }>('GET sync/position', { fixed: { positionAvailable: 1 } }),
  getCoinNum: main<None, { coinNum: number; haveRecharge: Flag }>('GET u/wallet'),

  // Safety
  /** Says, too, whether the player is under age. */
  realIdCard: main<{ realName: string; idCard: string }, { minor: Flag }>('POST /u/Idcard'),
  /** Teenager mode: 1 on, 2 off. */
  setJuvenile: main<{ pass: string; rePass?: string; young_status: 1 | 2 }>('POST sync/youngpass'),
  joinBlackList: main<{ yUId: number } & Action<FollowActions, 'report' | 'black'>>('GET fl/flaction', {
    unsigned: true,
  }),
  getBlackStatus: main<{ yUId: number }, { blackStatus: Flag }>('GET fl/flaction', {
    fixed: { actionType: 'blackstatus' },
    unsigned: true,
  }),

  // Tasks
  getEveryDay: main<None, { taskList: Task[] }>('GET task/taskdailylist'),
  getGrowthTask: main<None, { taskList: Task[] }>('GET task/taskgrowuplist'),
  getTreasureChestlist: main<None, { boxList: TaskBox[]; userActivity: number }>('GET task/taskactivityboxlist'),
  claimTask: main<{ taskId: ClaimId }>('GET task/taskreceivereward'),
  claimBox: main<{ boxId: ClaimId }, { bonusData: RewardFound[] }>('GET task/taskreceiveactivitybox'),

  // Invitations and notices
  getShareList: main<None, { inviteList: Invitee[]; totalBonus: number; beMasterNeedNums: number }>('GET sys/fetchinvatelist'),
  /** The own code, for others to type or to find in a link. */
  getInviteCode: main<None, { invateCode: string }>('GET sys/fetchinvatecode'),
  bindInviteCode: main<{ inviteCode: string }, { bonusList?: RewardPicture[]; bonusData?: PrizeNotice[] } & Partial<SignInCalendar>>(
    'GET /U/bindInviteCode',
  ),
  reportShare: main('GET /sync/share'),
  getQrcode: main<None, { qrcodeList: { img: string }[] }>('POST sys/qrcode'),
  reportBouns: main<{ id: number }>('GET /u/receivebonus'),
  reportRegBouns: main<{ id: number }>('GET /u/Receiveregbonus'),

  // Medals and rankings
  /** The own medals, or those of `yUId`. */
  getMedalList: main<{ yUId?: number }, { medalList: { achievedNum: number; medalNum: number; medal: Medal[] } }>('GET /u/medallist'),
  getRanklist: main<{ type: number; timeType: number }, { rankList: Ranked[]; currentUser: OwnRank }>('GET /s/ranklist'),

  // Exchange
  transitemlist: main<None, { itemList: { item: ExchangeItem[] } }>('GET mall/transitemlist'),
  newtrans: main<{ itemId: number; timestamp: number } & Purchase>('GET pay/Newtrans'),

  // Voice
  /** Lets a player into the voice of a room: `uid` is the own public number, `channelName` the room. */
  getAgoraToken: main<{ uid: number; channelName: string | number }, { accessToken: string }>('GET /sys/agoratoken'),

  sendErrorMsg: main<{ error: string }>('POST sys/abnormal'),
}

export interface VersionReply {
  androidVersion: string
  iOSVersion: string
  /** Where the newest app is. */
  androidLink: string
  iOSLink: string
  /** The newest package for the installed app. */
  AndroidWgtLink: string
  iOSWgtLink: string
  /** Lines of what is new. */
  upgradeNotice: string[]
  staticVersion: string
  /** While a store reviews the app. */
  androidExamineStatus: Flag
  iOSExamineStatus: Flag
}

interface NewPassword extends Device {
  password: string
  passwordConfirm: string
}

export interface QqAccount {
  openId: string
  nickname: string
  headimgurl: string
  gender_type: number
  accessToken: string
}

interface ProfileChange {
  nickName: string
  sex: Sex
  birthday: string
  signature: string
  position: string
  portraitKey: string
  portraitUrl: string
}

/** Each list of tasks and chests has ids of its own form. */
type ClaimId = number | string

export interface Task extends Rewarded {
  task_id: ClaimId
  task_desc: string
  task_complete_degree: number
  task_need_degree: number
  task_complete_status: Flag
  task_receive_reward: Flag
  /** Where the task is done. */
  task_router: string
}

export interface TaskBox extends Rewarded {
  boxId: ClaimId
  /** Activity points that open it. */
  activityNums: number
  rewardStatus: Flag
  /** There is enough activity for it. */
  completeStatus?: Flag
}

interface Invitee {
  portraitUrl: string
  nickName: string
  isRegister: Flag
  /** Has played three games. */
  isPlayGame: Flag
}

export interface Medal {
  medalId: number
  isAchieved: Flag
  colorPic: string
  grayPic: string
  medalDesc: string
}

export interface Ranked {
  /** The public number. */
  user_id: number
  nick_name: string
  portrait: string
  game_count: number
  charm_total: number
}

export interface OwnRank extends Omit<Ranked, 'game_count'> {
  position_desc: string
  week_game_count: number
  total_game_count: number
}

export interface ExchangeItem {
  itemId: number
  name: string
  image?: string
  activityStr?: string
  goldCoinNum: number
}
