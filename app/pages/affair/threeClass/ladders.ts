/*
 * Describes the three ladders of progress, with their names, colours and explanations, and brings
 * each player's standing on them into one shape. A page picks an entry by its number and calls
 * standing with the user. Wealth and charm are read from userAsset, combat from userOutcome.
 */
import type { KnownUser } from '@/store/my_public'
import { dots } from '@/store/notification'

/** The three ladders on which players climb, by the numbers that pages open them with. */

interface Standing {
  points?: number
  /** The last point of the present level. */
  threshold?: number
  title: string
  logo?: string
}

interface Ladder {
  text: string
  /**
   * Its values do not overlap with those of type, so the type checker notices when one is put in
   * the place of the other.
   */
  dot: 8 | 9 | 10
  /** As the service numbers it. */
  type: 1 | 2 | 3
  tone: string
  /**
   * Keeps nothing between calls, and reads the nested object without a guard, so the user has to
   * be loaded with it.
   */
  standing(user: KnownUser): Standing
  what: string
  how: string
}

/**
 * The key of an entry is never its type: page 1 is type 3, page 2 is type 1 and page 3 is type 2.
 * Both are 1 to 3, so a mix-up would still compile.
 */
export const ladders: Record<1 | 2 | 3, Ladder> = {
  1: {
    text: '财富',
    dot: dots.wealth,
    type: 3,
    tone: 'var(--money-gold)',
    // An empty title falls back to the lowest name as well as one that is absent; points and
    // threshold pass through unchanged, even when undefined.
    standing: ({ userAsset: { nobleNum, nobleToNext, nobleTitle, nobleLevelLogo } }) => ({
      points: nobleNum,
      threshold: nobleToNext,
      title: nobleTitle || '平民',
      logo: nobleLevelLogo,
    }),
    what: '财富等级是展示玩家受财富水平的成长属性,随着消费的金额上升,你的积分和等级会有相应的变化。',
    how: '购买金钻,礼物,道具等消费均可获得财富值,提升等级',
  },
  2: {
    text: '魅力',
    dot: dots.charm,
    type: 1,
    tone: 'var(--camp-minion)',
    standing: ({ userAsset: { charmNum, charmToNext, charmTitle, charmLevelLogo } }) => ({
      points: charmNum,
      threshold: charmToNext,
      title: charmTitle || '魅力一级',
      logo: charmLevelLogo,
    }),
    what: '魅力等级是展示玩家受欢迎水平的成长属性,随着收取礼物的数量上升,你的积分和等级会有相应的变化。',
    how: '收取礼物,完成每日任务均可获得魅力,提升等级',
  },
  3: {
    text: '战力',
    dot: dots.combat,
    type: 2,
    tone: 'var(--camp-traveller)',
    standing: ({ userOutcome: { experience, experienceToNext, expTitle, expLevelLogo } }) => ({
      points: experience,
      threshold: experienceToNext,
      title: expTitle || '青铜',
      logo: expLevelLogo,
    }),
    what: '战力等级是展示玩家游戏水平的成长属性，随着游戏局数上升，你的积分和等级会有相应的变化。',
    how: '完成每日任务，完成Korvane/Drovask玩满20分钟正常结束均可获得经验，提升等级。',
  },
}
