import type { Rewards } from '../rewards/rewards'
import type { Goal } from './progress'

/** Something to do. `router` leads to where it is done: a page by its name, or a room to play in. */
export interface Task extends Goal {
  /** Its name in the ids that phones know. */
  key: string
  text: string
  rewards: Rewards
  router: string
  /** What it adds to the activity of the day. */
  points?: number
}

/** The tasks of every day. */
export const daily: readonly Task[] = [
  { key: 'come', text: '登录Quelmora', deed: 'came', times: 1, points: 10, rewards: { coins: 5 }, router: '' },
  { key: 'play', text: '完成1局游戏', deed: 'played', times: 1, points: 20, rewards: { coins: 10 }, router: 'game_dvn_ai' },
  { key: 'play3', text: '完成3局游戏', deed: 'played', times: 3, points: 20, rewards: { coins: 15, charm: 2 }, router: 'index' },
  { key: 'win', text: '赢下1局游戏', deed: 'won', times: 1, points: 20, rewards: { flower: 3 }, router: 'game_krv' },
  { key: 'give', text: '送出1份礼物', deed: 'gave', times: 1, points: 10, rewards: { charm: 5 }, router: 'index' },
  { key: 'write', text: '给好友发1条私聊', deed: 'wrote', times: 1, points: 10, rewards: { candy: 1 }, router: 'IM' },
  { key: 'share', text: '分享给朋友', deed: 'shared', times: 1, points: 10, rewards: { kiss: 1 }, router: 'Share' },
]

/** Tasks that are done once for good, counted from the first day on. */
export const growth: readonly Task[] = [
  { key: 'play10', text: '完成10局游戏', deed: 'played', times: 10, rewards: { coins: 50 }, router: 'index' },
  { key: 'play50', text: '完成50局游戏', deed: 'played', times: 50, rewards: { coins: 100 }, router: 'index' },
  { key: 'play200', text: '完成200局游戏', deed: 'played', times: 200, rewards: { coins: 200 }, router: 'index' },
  { key: 'win10', text: '赢下10局游戏', deed: 'won', times: 10, rewards: { kiss: 5 }, router: 'game_krv' },
  // A quick match would lead to somebody else's story.
  { key: 'tell', text: '主持1局真人说书', deed: 'told', times: 1, rewards: { coins: 50 }, router: 'index' },
  { key: 'fans', text: '拥有5个粉丝', deed: 'fans', times: 5, rewards: { tea: 3 }, router: 'fansList' },
  { key: 'bring', text: '邀请1位好友玩满3局', deed: 'brought', times: 1, rewards: { coins: 100 }, router: 'Share' },
  { key: 'recharge', text: '完成首次充值', deed: 'recharged', times: 1, rewards: { flower: 20 }, router: 'Recharge' },
]

/** The chests of a day, which open one after the other. Nobody needs every task for the last one. */
export const chests: readonly { points: number; rewards: Rewards }[] = [
  { points: 20, rewards: { coins: 5 } },
  { points: 40, rewards: { flower: 2, kiss: 1 } },
  { points: 60, rewards: { coins: 10 } },
  { points: 80, rewards: { coins: 20, 'frame-moon': 1 } },
]
