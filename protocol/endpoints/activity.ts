import { main, type None } from '../endpoint'
import type { Flag, Purchase, UserRecord } from '../records'
import type { RewardEntry, RewardPart } from '../rewards'
import type { Prize } from './game'
import type { Payee } from '../withdrawal'

type Page = { page: number; pageNum: number }
/** One at a time. */
type Draw = { raffle_nums: 1 } & Purchase
type Items<Item> = { itemList: { item: Item[] } }

/** Rewards for being there, events, and everything that moves money. */
export const activity = {
  // Rewards and notices
  getSignin: main('GET /u/Signin'),
  Clearlevelupnotice: main<{ id: number }, { equipList: RewardEntry[] }>('POST u/Clearlevelupnotice'),
  clear_activity_bonusnotice: main<{ id: number }>('GET u/Clearactivitybonusnotice'),
  getSharebonus: main<{ id: number }>('GET u/Sharebonus'),
  getFirstchargereceive: main<{ id: number }>('GET /mall/firstchargereceive'),
  getCommonpic: main<None, { picList: Banner[] }>('GET sys/commonpic'),
  /** Ladders: 1 charm, 2 combat, 3 wealth. */
  getLevel: main<{ type: 1 | 2 | 3 }, { data: LadderStep[] }>('GET sys/level'),
  getGradelist: main<
    None,
    { gradeList: { level: number; exp_min: number; exp_max: number }[]; user: Pick<UserRecord, 'userBase' | 'userOutcome'> }
  >('GET u/gradelist'),

  // The holiday's contest
  Nationalactivitylist: main<{ type: number; activityId: number } & Page, ContestBoard>('GET sys/Nationalactivitylist'),
  joinactivity: main<{ activityId: number }>('GET sys/joinactivity'),
  Nationalshare: main('GET sys/Nationalshare'),

  // The pass of daily rewards
  getSignbonuslist: main<None, { freeBonusList: PassReward[]; payBonusList: PassReward[]; winList: string[] } & PassDays>(
    'GET /u/signbonuslist',
  ),
  getWarorderlist: main<None, Items<PassItem>>('GET /mall/warorderlist'),
  getSignwarorder: main<{ bonus_id: number }>('GET /u/signwarorder'),

  // Lucky bags and their wheels
  /** `returned`: it could not be had any more, and its money came as gold diamonds. */
  getActivityresult: main<{ orderId: string }, { extra: string[]; returned: Flag }>('GET /pay/activityresult'),
  getNewyearturntable: main<None, Items<LuckyBag> & Pick<WheelEvent, 'turnTableList' | 'surplusRaffleCount'> & { activity_rules: string }>(
    'GET /g/Newyearturntable',
  ),
  getNewyearraffle: main<Draw, { raffleList: Prize[] }>('GET /g/Newyearraffle'),
  /** Without an `id`: what runs now. */
  getNewyeartypeactivity: main<{ id?: number }, WheelEvent>('GET g/Newyeartypeactivity'),
  getNewyeartyperaffle: main<{ id?: number } & Draw, { raffleList: Prize[] }>('GET g/Newyeartyperaffle'),
  getNewyeartasklist: main<None, { taskList: HolidayTask[] }>('GET /task/Newyeartasklist'),
  sharetaskreport: main('GET /task/Sharetaskreport'),
  getTaskreceivereward: main<{ taskId: number }>('GET /task/taskreceivereward'),

  // Paying
  getItemlist: main<None, Items<RechargeItem> & { user: Pick<UserRecord, 'userAsset'> }>('GET /mall/itemlist'),
  /** Begins a payment by Apple (1), Alipay (2) or WeChat (3). */
  createOrder: main<{ pType: 1 | 2 | 3; itemId: number }, Order>('GET pay/new'),
  verifyReceipt: main<{ receipt: string; orderId: string }, Pick<UserRecord, 'userAsset'>>('POST pay/apple/verify'),
  /** What went wrong while paying; never the receipt itself. */
  reportPayError: main<{ error: string }>('POST pay/apple/abnormal'),

  // Bills, exchange and withdrawal
  /** The newest, or those before one that the phone has. */
  getChargerecord: main<Page & { before?: string | number }, { chargeList: Charge[] }>('GET fl/chargerecord'),
  /** Gifts received (1) or sent (2). */
  getDonaterecord: main<
    Page & { type?: 1 | 2; before?: string | number },
    { charmList: Donation[]; totalPage: number; user: Pick<UserRecord, 'userAsset' | 'userBase'> }
  >('GET fl/donaterecord'),
  getExchange: main<{ exchangeCount: number } & Purchase>('GET u/Exchange'),
  /** Says who is to be paid, from their identity paper. Without it, answers what is known. */
  getWithdrawalinfo: main<Partial<Payee>, Withdrawals>('POST u/Withdrawalinfo'),
  getWithdrawal: main<{ money: number } & Purchase>('GET u/Withdrawal'),
  /** Takes back a request that nobody has paid yet. */
  takeBackWithdrawal: main<{ id: number }>('POST u/Withdrawalback'),
}

export interface Banner {
  pic_id: number
  /** The picture, which leaves its left half to the words. */
  cover: string
  title: string
  note: string
  dravel_link_url: string
  korvane_link_url: string
  /** So spelt. */
  acitivity_id: number
}

interface LadderStep {
  level_id: number
  title: string
  exp_level_logo: string
  exp: number
  bonus_list: RewardPart[]
}

interface ContestBoard {
  userList: { portrait: string; nick_name: string; score: number }[]
  /** "999+" beyond the board. */
  curUserRank: number | string
  curUserScore: number
  joinStatus: Flag
  userDoubleNums: number
  todayGetStatus: Flag
  totalPage: number
  /** When games count, and what each place brings, from the first one down. */
  rules: string
  prizes: string[]
}

interface PassDays {
  /** On how many days of the pass the player was here. */
  days: number
  /** How many are still to come, today included. */
  daysLeft: number
  /** The last one, in words. */
  end: string
  /** Of a hundred super bags, how many hold what beside the diamonds. */
  surprises: { name: string; picture: string; share: number }[]
}

/** 1 opens the paid row, 2 is the super bag. */
export interface PassItem {
  itemId: number
  productId: string
  name: string
  price: string
  payStatus: Flag
}

export interface PassReward {
  bonus_id: number
  /** 1 diamonds, else an item with a picture. */
  type: number
  nums: number
  relation_name: string
  relation_source: string
  receive_status: Flag
  double_status: Flag
  lock_status?: Flag
}

interface LuckyBag {
  itemId: number
  productId: string
  price: string
  activityStr: string
  name: string
  priceStr: string
}

export interface WheelEvent extends Items<
  Omit<LuckyBag, 'activityStr' | 'priceStr'> & { topStr: string; image: string; bottomStr: string }
> {
  /** Pictures by their address, each of which may be missing, beside the title and the rules. */
  activityConfig: Record<'title' | 'bgrond' | 'fd_bg' | 'turntable' | 'button_task' | 'button_raffle' | 'activity_rules', string>
  turnTableList: { id: number; name: string; thumb: string }[]
  surplusRaffleCount: number
  /** What each bag gives, by its `itemId`. */
  buySuccessShow: Record<string, { thumb: string; days: number }[]>
}

export interface HolidayTask {
  task_id: number
  task_desc: string
  reward_raffle_count: number
  task_complete_status: Flag
  task_receive_reward: Flag
}

export interface RechargeItem {
  itemId: number
  productId: string
  name: string
  price: string
  image: string
  activityStr: string
}

export interface Order {
  orderId: string
  weixin?: Record<'appId' | 'nonceStr' | 'packageName' | 'partnerId' | 'prepayId' | 'timeStamp' | 'sign', string>
  ali?: string
  /** Where a browser pays. */
  page?: string
}

export interface Charge {
  order_id: string
  create_date: string
  name: string
  type: number
  buff_num: number
}

export interface Donation {
  donate_id: number
  donate_date: string
  show_user_name: string
  gift_thumb: string
  gift_name: string
  gift_num: number
  /** A loss begins with "-". */
  charm_num: string
  wealth_status: number
  gold_coin_num: number
}

/** What a person's own requests for money look like. */
export interface Withdrawals {
  wealthNum: number
  /** Whom the money goes to, the account half hidden; `examineStatus` 1 is checked. */
  payee?: { realName: string; alipayAcount: string; examineStatus: Flag }
  /** Why nothing can be asked for now. */
  closed?: string
  /** Everything works, and nobody gets money. */
  trial: Flag
  /** The newest first. */
  requests: { id: number; money: number; date: string; state: 'waiting' | 'paid' | 'refused' | 'back' }[]
}
