import { experienceTitles } from '../../protocol/levels'

/** A step of a ladder: its title and the points that lead to it. */
export interface Level {
  title: string
  from: number
}

const ladder = (titles: string[], from: (level: number) => number): Level[] => titles.map((title, i) => ({ title, from: from(i) }))

const numbers = [...'一二三四五六七八九', '十', '十一', '十二', '十三', '十四', '十五', '十六', '十七', '十八']

/** What each kind of points leads to. Every step is longer than the one before. */
export const ladders = {
  /** By playing. */
  experience: ladder(experienceTitles, (i) => 50 * i * (i + 1)),
  /** By gifts received. */
  charm: ladder(
    numbers.map((number) => `魅力${number}级`),
    (i) => 100 * i * (i + 1),
  ),
  /** By what was paid and spent. */
  wealth: ladder(['平民', '骑士', '勋爵', '男爵', '子爵', '伯爵', '侯爵', '公爵', '亲王', '国王'], (i) => 500 * i * (i + 1)),
}

/** The last point of a level; of the highest level, its first. */
export const lastOf = (levels: Level[], level: number) => (levels[level] ? levels[level].from - 1 : levels[level - 1]!.from)

/** Where these points stand: the level from 1 up, its title, and its first and last point. The highest has no end. */
export function levelAt(levels: Level[], points: number) {
  const level = levels.filter(({ from }) => from <= points).length
  const { title, from } = levels[level - 1]!
  return { level, title, from, last: lastOf(levels, level) }
}
