/*
 * Supplies the words, icons and colours with which the app explains credit: what costs or earns
 * points, how each band looks, what moved the score and the full rules. It is plain data without
 * logic, so a value that appears in more than one of the tables has to be changed in each.
 */
import type { FunctionalComponent, SVGAttributes } from 'vue'
import Cheat from '~icons/ph/eye-closed-fill'
import Finish from '~icons/ph/flag-checkered-fill'
import Gift from '~icons/ph/gift-fill'
import Run from '~icons/ph/person-simple-run-fill'
import SignIn from '~icons/ph/sign-in-fill'
import Rude from '~icons/ph/smiley-angry-fill'
import Offline from '~icons/ph/wifi-slash-fill'

/** What the app says about credit. */

interface Effect {
  icon: FunctionalComponent<SVGAttributes>
  title: string
  text: string
  /**
   * Text for display, sign included, and not a number to reckon with.
   */
  points: string
}

/**
 * typeMap names some of these events separately: 中途逃跑 stands here and under 10, 长期离线 here and
 * under 4, so a new name belongs in both.
 */
export const deductions: Effect[] = [
  { icon: Run, title: '中途逃跑', text: '游戏中未死亡下逃跑', points: '-4' },
  { icon: Rude, title: '不文明行为', text: '在游戏中的各种不文明行为', points: '-4' },
  { icon: Cheat, title: '开黑作弊', text: '被判定为游戏开黑作弊', points: '-10' },
  { icon: Offline, title: '长期离线', text: '游戏中长期离线不发言', points: '-2' },
]
/**
 * The limit of three gifts a day is only part of the title; nothing here counts them.
 */
export const bonuses: Effect[] = [
  { icon: SignIn, title: '登录APP', text: '每天登录', points: '+1' },
  { icon: Gift, title: '赠送礼物（每日3次）', text: '一局游戏中送出或收到价值≥2蓝钻的正魅力值礼物', points: '+1' },
  { icon: Finish, title: '完成游戏', text: '正常完成1局游戏且无不文明行为', points: '+1' },
]

/** The colour of each band, by where it begins. */
export const tones: Record<number, string> = {
  100: 'var(--state-ready)',
  90: 'var(--state-ready)',
  80: 'var(--money-gold)',
  60: 'var(--lamp)',
  0: 'var(--camp-demon)',
}

/** What moved the score, by the numbers of the service. */
export const typeMap: Record<number, string> = {
  1: '完成发言规范测试',
  2: '完成新手教程',
  3: '完成游戏',
  4: '长期离线',
  5: '被举报',
  6: '被举报',
  7: '开黑作弊',
  8: '每日登录',
  9: '赠送礼物/收到礼物',
  10: '中途逃跑',
}

/**
 * Each string is a paragraph with its number written in, so an insertion means renumbering those
 * after it. The bands under point 5 begin at 100, 90, 80, 60 and 0, like the keys of tones: a
 * score of 85 is 良好 and belongs to the colour at 80.
 */
export const rules = [
  '1.每位玩家的初始信誉分为100分。',
  '2.游戏中的不良行为会降低信誉分，例如匹配超时不准备、逃跑、挂机、黑麦、被多人举报、违规发言、谩骂他人、发布违规内容等。',
  '3.信誉分最低为0分。',
  '4.信誉分越低，能使用的功能越少。',
  '5.每个分数段对应一个信誉评级：',
  '满分（100分）：保持30天可获得额外奖励。',
  '优秀（90~99分）：没有影响。',
  '良好（80~89分）：获得75%游戏经验。',
  '中等（60~79分）：获得50%游戏经验，无法领取每日任务和成长任务奖励。',
  '低下（60分以下）：获得0%游戏经验，无法领取每日任务和成长任务奖励，无法创建和加入游戏。',
  '6.扣分申诉',
  '对扣分有异议时，可以在“历史记录”中点击该条扣分进行申诉，以下情况可以申诉：',
  '（1）因不可抗力造成的挂机或离开；',
  '（2）因其他玩家的严重不良行为，本局无法正常进行；',
  '（3）因系统故障掉线，且无法回到游戏；',
  '（4）审核人员认为合理的其他情况。',
  '良好的游戏环境需要每一位玩家共同维护，请文明发言，认真对局。',
  '遇到不良行为时，欢迎向我们举报，核实后会作出相应处理。',
]
