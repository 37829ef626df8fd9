import { dots } from '../../protocol/dots'
import { type Medal, user } from '../../protocol/endpoints/user'
import type { MedalNotice } from '../../protocol/records'
import { type Account, accountOf, onAccountChange } from '../accounts/account'
import { ladders, levelAt } from '../accounts/levels'
import { medalsOf, setMedal } from '../accounts/medals'
import { whoIs } from '../accounts/whoIs'
import { flag, serve } from '../api'
import { daysInFamily } from '../families/members'
import { allFeatsOf, type Feat, onFeat } from '../feats/feats'
// A game's feats are counted before its medals.
import '../feats/games'
import { raiseDot } from '../home/dots'
import { onFinish } from '../rooms/results'
import { keepNotice, renewNotices } from './keeping'

/** Medals are earned by doing something often enough, and have ten levels. */

/** All medals as they hang on the wall. A `picture` is `medal/<picture>.svg`, and `medal/<picture>-grey.svg` until it is earned. New ones stand at the end: red dots know medals by their place. */
export const wall: { picture: string; name: string; earned: string }[] = [
  { picture: 'debut', name: '初次登场', earned: '玩完第一局游戏' },
  { picture: 'fullmoon', name: '满月之夜', earned: '在满月故事夜赢下一局' },
  { picture: 'storyteller', name: '说书人', earned: '主持一局真人说书' },
  { picture: 'slayer', name: '恶魔克星', earned: '以好人身份赢下一局故事' },
  { picture: 'speaker', name: '金话筒', earned: '玩满十局游戏' },
  { picture: 'seer', name: '未卜先知', earned: '三次成为本局最佳' },
  { picture: 'guardian', name: '守护者', earned: '以好人身份赢下五局' },
  { picture: 'survivor', name: '长明灯', earned: '活到最后的清晨' },
  { picture: 'champion', name: '冠军', earned: '赢下一百局游戏' },
  { picture: 'giver', name: '送礼达人', earned: '送出一百份礼物' },
  { picture: 'kin', name: '一家人', earned: '加入家族满三十天' },
  { picture: 'legend', name: '传奇', earned: '战力升到最高等级' },
]

interface MedalRule {
  picture: string
  /** What is counted: a feat, or something that grows by itself. */
  counts: Feat | ((account: Account) => number)
  /** How often it takes for the first level. */
  first: number
  words(count: number): string
}

/** In the order in which a player may get them. */
const rules: MedalRule[] = [
  { picture: 'debut', counts: 'played', first: 1, words: (count) => `玩完${count}局游戏` },
  { picture: 'storyteller', counts: 'told', first: 1, words: (count) => `主持${count}局真人说书` },
  { picture: 'fullmoon', counts: 'wonAtFullMoon', first: 1, words: (count) => `在满月故事夜赢下${count}局` },
  { picture: 'slayer', counts: 'wonStoryAsGood', first: 1, words: (count) => `以好人身份赢下${count}局故事` },
  { picture: 'survivor', counts: 'survived', first: 2, words: (count) => `${count}次活到最后的清晨` },
  { picture: 'seer', counts: 'wasBest', first: 3, words: (count) => `${count}次成为本局最佳` },
  { picture: 'guardian', counts: 'wonAsGood', first: 5, words: (count) => `以好人身份赢下${count}局` },
  { picture: 'speaker', counts: 'played', first: 10, words: (count) => `玩满${count}局游戏` },
  { picture: 'champion', counts: 'won', first: 100, words: (count) => `赢下${count}局游戏` },
  { picture: 'kin', counts: daysInFamily, first: 30, words: (count) => `加入家族满${count}天` },
  { picture: 'giver', counts: 'gave', first: 100, words: (count) => `送出${count}份礼物` },
]
const HIGHEST = 10
/** Every level takes more than the one before. */
const needed = ({ first }: MedalRule, level: number) => (first * level * (level + 1)) / 2

const missing = (rule: MedalRule, level: number, count: number) => (level < HIGHEST ? needed(rule, level + 1) - count : 0)
const countFor = ({ counts }: MedalRule, account: Account, feats = allFeatsOf(account.uId)) =>
  typeof counts === 'function' ? counts(account) : (feats.get(counts) ?? 0)

const pictureOf = (medal: string) => `/medal/${medal}.svg`
const levelOf = ({ uId }: Account, picture: string) =>
  medalsOf(uId).achievedMedal.find(({ medalPic }) => medalPic === pictureOf(picture))?.medalLevel ?? 0

const award = (account: Account, picture: string, notice: Omit<MedalNotice, 'id' | 'color_pic'>) => {
  setMedal(account.uId, picture, notice.medal_level)
  raiseDot(account, dots.medals, wall.findIndex((medal) => medal.picture === picture) + 1)
  return keepNotice(account, 'MedalNotice', { color_pic: pictureOf(picture), ...notice })
}

/** Gives the next medal that is due. One at a time: each is a moment of its own, and the others wait for the next occasion. */
export function awardNext(account: Account): MedalNotice | undefined {
  if (account.robot) return undefined
  const feats = allFeatsOf(account.uId)
  for (const rule of rules) {
    const count = countFor(rule, account, feats)
    const held = levelOf(account, rule.picture)
    let level = held
    while (level < HIGHEST && needed(rule, level + 1) <= count) level++
    if (level === held) continue
    return award(account, rule.picture, {
      medal_level: level,
      desc: rule.words(needed(rule, level)),
      surplus_num: missing(rule, level, count),
    })
  }
  return undefined
}

/** Medals that wait to be looked at say what the next level takes by now. */
function countAnew(account: Account) {
  renewNotices(account, 'MedalNotice', (notice) => {
    const rule = rules.find(({ picture }) => pictureOf(picture) === notice.color_pic)
    const surplus = rule ? missing(rule, notice.medal_level, countFor(rule, account)) : 0
    // A level that has been reached meanwhile has a notice of its own.
    return surplus > 0 ? { ...notice, surplus_num: surplus } : notice
  })
}

function reward(account: Account) {
  countAnew(account)
  return awardNext(account)
}

onFinish((game) => {
  if (!game.counts) return
  for (const { uId, seat } of game.people) {
    const account = accountOf(uId)
    const medal = account && reward(account)
    if (medal) game.medals[seat] = [...(game.medals[seat] ?? []), medal]
  }
})

onFeat('gave', reward)

/** The highest rank has a medal of its own. */
onAccountChange((account, { experience }) => {
  if (account.robot || experience === undefined) return
  const top = ladders.experience.length
  if (levelAt(ladders.experience, account.experience).level < top || levelAt(ladders.experience, experience).level >= top) return
  award(account, 'legend', { medal_level: HIGHEST, desc: '战力升到最高等级', surplus_num: 0 })
})

serve(user.getMedalList, ({ yUId }, { account }) => {
  const owner = whoIs(yUId, account)
  const medal = wall.map(({ picture, name, earned }, at): Medal => ({
    medalId: at + 1,
    isAchieved: flag(levelOf(owner, picture)),
    colorPic: pictureOf(picture),
    grayPic: `/medal/${picture}-grey.svg`,
    medalDesc: `${name}：${earned}`,
  }))
  return { medalList: { achievedNum: medalsOf(owner.uId).achievedMedal.length, medalNum: medal.length, medal } }
})
