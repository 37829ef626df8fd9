import { weighted } from '../chance'
import { asWords } from '../rewards/names'
import { listed, type Rewards } from '../rewards/rewards'
import { luckyBags } from './luckyBags'

/** An activity with a wheel. Its prizes stand clockwise, from the top on. */
export interface LuckyWheel {
  /** What banners and links call it. */
  id: number
  title: string
  prizes: readonly WheelPrize[]
  /** Pictures of its page. */
  look: { bgrond: string; turntable: string }
}
interface WheelPrize {
  id: number
  rewards: Rewards
  /** Of a thousand draws, how many win it. */
  chance: number
}

const castle: WheelPrize = { id: 1, rewards: { castle: 1 }, chance: 1 }
const crown: WheelPrize = { id: 2, rewards: { crown: 1 }, chance: 10 }
const wish: WheelPrize = { id: 3, rewards: { wish: 1 }, chance: 40 }
const tea: WheelPrize = { id: 4, rewards: { tea: 1 }, chance: 200 }
const kiss: WheelPrize = { id: 5, rewards: { kiss: 1 }, chance: 300 }
const flower = (chance: number): WheelPrize => ({ id: 6, rewards: { flower: 1 }, chance })
const card: WheelPrize = { id: 7, rewards: { 'card-time': 1 }, chance: 20 }
const frame: WheelPrize = { id: 8, rewards: { 'frame-blossom': 3 }, chance: 20 }

export const newYear: LuckyWheel = {
  id: 1,
  title: '新年福袋',
  prizes: [castle, tea, kiss, flower(449), wish, crown],
  look: { bgrond: '', turntable: '/event/wheel-6.svg' },
}
/** The wheel that is shown unless a link names another. */
export const running: LuckyWheel = {
  id: 2,
  title: '港湾福袋',
  prizes: [castle, tea, card, flower(409), wish, kiss, frame, crown],
  look: { bgrond: '/event/harbour-night.svg', turntable: '/event/wheel-8.svg' },
}
export const luckyWheels: readonly LuckyWheel[] = [newYear, running]

/** The prize of a draw, by a number from 0 up to 1. */
export const prizeAt = ({ prizes }: LuckyWheel, luck: number): WheelPrize => weighted(prizes, ({ chance }) => chance, luck)

const share = (chance: number) => `${chance / 10}%`
const items = (lines: readonly string[]) => lines.map((line) => `<li>${line}</li>`).join('')

/** What holds for a wheel: what is in the bags, how often each prize is won, and what becomes of draws. */
export const rulesOf = ({ prizes }: LuckyWheel) =>
  `<h3>规则说明:</h3><ul>${items(luckyBags.map(({ yuan, name, rewards, draws }) => `${yuan}元${name}：${listed(rewards).map(asWords).join('、')}，抽奖${draws}次`))}</ul>
<ol>${items([
    '抽奖次数只能通过购买福袋和完成每日任务获得，充值钻石不赠送抽奖次数。',
    '任务每日0点重置，任务送的抽奖次数当日有效，未领取的一并失效；购买福袋得到的次数一直有效，直到用完。',
    '福袋和转盘中的礼物送出后增加魅力值，不增加财富值。',
    '请理性消费。虚拟道具仅限在平台内使用，不得兑换现金或私下交易，违规者将被扣除收益或封号。',
  ])}</ol>
<h3>抽中概率:</h3><ul>${items(
    prizes
      .toSorted((one, other) => one.chance - other.chance)
      .map(({ rewards, chance }) => `${listed(rewards).map(asWords).join('')}：${share(chance)}`),
  )}</ul>`
