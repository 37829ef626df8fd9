/**
 * What families count with: the service runs these tables, and the page of rules prints them.
 */

/** `active`: the family's points of all time. `recruit`: new batches of suggested people a day, `daily`: invitations a day. */
export interface FamilyLevel {
  level: number
  active: number
  maxNum: number
  vice: number
  recruit: number
  daily: number
}
const level = (level: number, active: number, vice: number, recruit: number, daily: number): FamilyLevel => ({
  level,
  active,
  maxNum: level * 20,
  vice,
  recruit,
  daily,
})
export const levelTable = [
  level(1, 20, 1, 5, 10),
  level(2, 5000, 1, 5, 10),
  level(3, 10000, 1, 6, 12),
  level(4, 20000, 2, 6, 12),
  level(5, 35000, 2, 7, 14),
  level(6, 55000, 3, 7, 14),
  level(7, 80000, 3, 7, 16),
  level(8, 110000, 4, 8, 16),
  level(9, 145000, 4, 9, 18),
  level(10, 1850000, 4, 9, 18),
  level(11, 2300000, 6, 10, 20),
  level(12, 2800009, 6, 10, 20),
] as const satisfies FamilyLevel[]

/** What brings points, for the family and for whoever did it. */
export const activeTable = [
  { formula: '个人游戏局数', task: '家族成员每日完成一局游戏', value: 3 },
  { formula: '家族任务完成次数', task: '完成一次公会任务', value: 5 },
  { formula: '财富指数', task: '财富值增长', value: 1 },
  { formula: '战力指数', task: '战力值增长', value: 1 },
  { formula: '魅力指数', task: '魅力值增长', value: 1 },
] as const
const [game, task, growth] = activeTable
export const points = { game: game.value, task: task.value, growth: growth.value, pack: 50 }

/** What a task counts. */
export type Counted = 'korvane' | 'drovask' | 'signIn' | 'share' | 'gift' | 'pack' | 'recharge' | 'grab'
interface FamilyTask {
  name: string
  /** Points for the family beside those of every task, and diamonds for whoever claims them. */
  value: number
  counts: Counted
  times: number
  /** Where it is done. */
  router: string
}
export const taskList: readonly FamilyTask[] = [
  { name: '和1名成员完成1局Korvane(0/1)', value: 10, counts: 'korvane', times: 1, router: 'game_krv' },
  { name: '和1名成员完成1局Drovask(0/1)', value: 10, counts: 'drovask', times: 1, router: 'game_dvn_ai' },
  { name: '和1名成员完成3局Korvane(0/3)', value: 20, counts: 'korvane', times: 3, router: 'game_krv' },
  { name: '和1名成员完成3局Drovask(0/3)', value: 20, counts: 'drovask', times: 3, router: 'game_dvn_ai' },
  { name: '完成一次家族打卡签到', value: 10, counts: 'signIn', times: 1, router: 'familySing' },
  { name: '分享家族给一个朋友', value: 10, counts: 'share', times: 1, router: 'familyShare' },
  { name: '给家族成员赠送3件礼物', value: 10, counts: 'gift', times: 3, router: 'IM' },
  { name: '给家族成员赠送10件礼物', value: 10, counts: 'gift', times: 10, router: 'IM' },
  { name: '购买家族加油包1次', value: 10, counts: 'pack', times: 1, router: 'familySpeed' },
  { name: '购买家族加油包10次', value: 20, counts: 'pack', times: 10, router: 'familySpeed' },
  { name: '购买家族加油包100次', value: 50, counts: 'pack', times: 100, router: 'familySpeed' },
  { name: '进行任意金额充值(充值界面)', value: 20, counts: 'recharge', times: 1, router: 'Recharge' },
  { name: '进行一次抢身份', value: 20, counts: 'grab', times: 1, router: 'game_dvn_ai' },
]

/** Something out of a box, by the name of its picture: a gift, or something to wear for a few days. */
export interface FamilyPrize {
  picture: string
  name: string
  kind: 'gift' | 'wear'
}
const gifts = (...list: [picture: string, name: string][]) => list.map(([picture, name]): FamilyPrize => ({ picture, name, kind: 'gift' }))
const wear = (...list: [picture: string, name: string][]) => list.map(([picture, name]): FamilyPrize => ({ picture, name, kind: 'wear' }))

export interface FamilyBox {
  title: string
  /** What its conditions call it, where that is something else. */
  called?: string
  /** The family's points in a week that open it. */
  points: number
  /** What is asked of whoever opens it: days in the family, and more than so much brought to it. */
  days: number
  contribution: number
  /** One thing of each row comes out, each as likely as the others. */
  prizes: readonly { title: string; of: readonly FamilyPrize[] }[]
  /** Extra-time cards, which always come out. */
  cards: { count: number; days: number }
}
/** What comes out of a box can be used for so many days. */
export const PRIZE_DAYS = 3
export const boxRewards: readonly FamilyBox[] = [
  {
    title: '普通宝箱',
    points: 200,
    days: 1,
    contribution: 40,
    prizes: [
      { title: '初级礼物', of: gifts(['love', '爱心'], ['kiss', '飞吻'], ['melon', '西瓜汁']) },
      { title: '初级头像框', of: wear(['frame-crown', 'K歌之王'], ['frame-sun', '金色印记'], ['frame-pro', '职业玩家']) },
    ],
    cards: { count: 1, days: 3 },
  },
  {
    title: '高级宝箱',
    points: 600,
    days: 2,
    contribution: 200,
    prizes: [
      { title: '中级声纹', of: wear(['speak-sun', '曜日'], ['speak-pink', '粉色悦动'], ['speak-sea', '缤纷海洋']) },
      { title: '中级进场名片', of: wear(['entrance-panda', '竹间萌客'], ['entrance-tiger', '萌虎登场'], ['entrance-signal', '心动信号']) },
    ],
    cards: { count: 2, days: 3 },
  },
  {
    title: '稀有宝箱',
    points: 1500,
    days: 3,
    contribution: 1000,
    prizes: [
      { title: '高级进场特效', of: wear(['effect-piglet', '小飞猪'], ['effect-roses', '玫瑰花船'], ['effect-pumpkin', '南瓜花车']) },
      { title: '高级礼物', of: gifts(['champagne', '香槟'], ['money-gun', '钞票枪'], ['star-wish', '星愿']) },
    ],
    cards: { count: 3, days: 3 },
  },
  {
    title: '传奇宝箱',
    called: '至尊宝箱',
    points: 3000,
    days: 3,
    contribution: 5000,
    prizes: [
      { title: '珍贵进场名片', of: wear(['entrance-snow', '冰雪城堡'], ['entrance-cherry', '樱序初绽'], ['entrance-letter', '花笺漫卷']) },
      { title: '珍贵头像框', of: wear(['frame-bow', '甜心'], ['frame-stars', '闪耀星光'], ['frame-leaves', '羽浮尘']) },
    ],
    cards: { count: 3, days: 7 },
  },
]

/** What it costs to found a family, in diamonds. A player's first costs less, which the first purse can pay. */
export const founding = { price: 500, first: 200 }
export const PACK_PRICE = 500
export const packBundles = [1, 10, 100] as const
/** What it takes to hand over a family: gold diamonds, and the charm that whoever takes it over must have. */
export const handingOver = { gold: 20, charm: 10000 }
/** Hours after leaving one family until another one can be joined. */
export const WAIT_HOURS = 24
/** Days for which a box that was reached can be opened. */
export const BOX_DAYS = 7

/** What makes an elder of a member. */
export const elderLimits = [1000, 2000, 3000, 4000, 5000, 10000] as const

const LOGOS = 25
export const logoUrl = (logo: number) => `/static/family/${logo}.png`
export const familyLogos = Array.from({ length: LOGOS }, (_, at) => logoUrl(at + 1))

/** Posts in a family. Elders hold none: they have brought it more than others. */
export const post = { leader: 1, vice: 2, member: 3, elder: 9 } as const
export type Post = (typeof post)[keyof typeof post]
export const postNames: Record<Post, string> = { 1: '族长', 2: '副族长', 3: '成员', 9: '长老' }

/** How long the texts of a family may be. A new one begins with less. */
export const longest = { newName: 6, name: 12, notice: 200, newBrief: 16, brief: 50 }
export const SHORTEST_NOTICE = 10
