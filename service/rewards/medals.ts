import { type Medal, user } from '../../protocol/endpoints/user'
import type { MedalNotice } from '../../protocol/records'
import { LEADER } from '../../protocol/rooms'
import { type Account, accountOf, onAccountChange } from '../accounts/account'
import { ladders, levelAt } from '../accounts/levels'
import { medalsOf, setMedal } from '../accounts/medals'
import { whoIs } from '../accounts/whoIs'
import { flag, serve } from '../api'
import { db, rows, run } from '../database'
import { medals as pictures } from '../goods/priceList'
import { onGift } from '../gifts/sending'
import type { Finished } from '../history/finished'
import { onFinish } from '../rooms/results'
import { isFullMoon } from '../time'
import { keepNotice } from './keeping'

/** Medals are earned by doing something often enough, and have ten levels. */

db.exec(`create table if not exists feats (
  uId text not null references accounts on delete cascade,
  feat text not null,
  count integer not null,
  primary key (uId, feat)
)`)

interface MedalRule {
  /** Its picture, `medal/<picture>.svg`. */
  picture: string
  feat: Feat
  /** How often it takes for the first level. */
  first: number
  words(count: number): string
}

/** In the order in which a player may get them. */
const rules: MedalRule[] = [
  { picture: 'debut', feat: 'played', first: 1, words: (count) => `玩完${count}局游戏` },
  { picture: 'storyteller', feat: 'told', first: 1, words: (count) => `主持${count}局真人说书` },
  { picture: 'fullmoon', feat: 'wonAtFullMoon', first: 1, words: (count) => `在满月故事夜赢下${count}局` },
  { picture: 'slayer', feat: 'wonStoryAsGood', first: 1, words: (count) => `以好人身份赢下${count}局故事` },
  { picture: 'survivor', feat: 'survived', first: 2, words: (count) => `${count}次活到最后的清晨` },
  { picture: 'seer', feat: 'wasBest', first: 3, words: (count) => `${count}次成为本局最佳` },
  { picture: 'guardian', feat: 'wonAsGood', first: 5, words: (count) => `以好人身份赢下${count}局` },
  { picture: 'speaker', feat: 'played', first: 10, words: (count) => `玩满${count}局游戏` },
  { picture: 'champion', feat: 'won', first: 100, words: (count) => `赢下${count}局游戏` },
  { picture: 'giver', feat: 'gave', first: 100, words: (count) => `送出${count}份礼物` },
]
const HIGHEST = 10
/** Every level takes more than the one before. */
const needed = ({ first }: MedalRule, level: number) => (first * level * (level + 1)) / 2

type Feat = 'played' | 'won' | 'told' | 'wonAsGood' | 'wonStoryAsGood' | 'wonAtFullMoon' | 'survived' | 'wasBest' | 'gave'

const featsOf = ({ uId }: Account) =>
  new Map(rows<{ feat: Feat; count: number }>('select feat, count from feats where uId = ?', uId).map(({ feat, count }) => [feat, count]))

export const addFeat = ({ uId }: Account, feat: Feat, count = 1) =>
  void run('insert into feats values (?, ?, ?) on conflict do update set count = count + excluded.count', uId, feat, count)

const levelOf = ({ uId }: Account, picture: string) =>
  medalsOf(uId).achievedMedal.find(({ medalPic }) => medalPic === `/medal/${picture}.svg`)?.medalLevel ?? 0

const award = (account: Account, picture: string, notice: Omit<MedalNotice, 'id' | 'color_pic'>) => {
  setMedal(account.uId, picture, notice.medal_level)
  return keepNotice(account, 'MedalNotice', { color_pic: `/medal/${picture}.svg`, ...notice })
}

/** Gives the next medal that is due. One at a time: each is a moment of its own, and the others wait for the next occasion. */
export function awardNext(account: Account): MedalNotice | undefined {
  const feats = featsOf(account)
  for (const rule of rules) {
    const count = feats.get(rule.feat) ?? 0
    const held = levelOf(account, rule.picture)
    let level = held
    while (level < HIGHEST && needed(rule, level + 1) <= count) level++
    if (level === held) continue
    return award(account, rule.picture, {
      medal_level: level,
      desc: rule.words(needed(rule, level)),
      surplus_num: level < HIGHEST ? needed(rule, level + 1) - count : 0,
    })
  }
  return undefined
}

/** What somebody has done in a game that came to its end. */
function featsIn({ kind, endings, best, endedAt }: Finished, seat: number): Feat[] {
  const { won, good, alive, experience = 0 } = endings[seat] ?? {}
  if (!experience) return []
  if (seat === LEADER) return ['told']
  const feats: Partial<Record<Feat, boolean>> = {
    played: true,
    won,
    survived: alive,
    wonAsGood: won && good,
    wonStoryAsGood: won && good && kind.startsWith('2_'),
    wonAtFullMoon: won && isFullMoon(endedAt),
    wasBest: seat === best?.good || seat === best?.evil,
  }
  return (Object.keys(feats) as Feat[]).filter((feat) => feats[feat])
}

onFinish((game) => {
  for (const { uId, seat } of game.people) {
    const account = accountOf(uId)
    if (!account || account.robot) continue
    for (const feat of featsIn(game, seat)) addFeat(account, feat)
    const medal = awardNext(account)
    if (medal) game.medals[seat] = [...(game.medals[seat] ?? []), medal]
  }
})

onGift((from, { count }) => {
  if (from.robot) return
  addFeat(from, 'gave', count)
  awardNext(from)
})

/** The highest rank has a medal of its own. */
onAccountChange((account, { experience }) => {
  if (account.robot || experience === undefined) return
  const top = ladders.experience.length
  if (levelAt(ladders.experience, account.experience).level < top || levelAt(ladders.experience, experience).level >= top) return
  award(account, 'legend', { medal_level: HIGHEST, desc: '战力升到最高等级', surplus_num: 0 })
})

serve(user.getMedalList, ({ yUId }, { account }) => {
  const owner = whoIs(yUId, account)
  const medal = pictures.map(({ picture, name, earned }, at): Medal => ({
    medalId: at + 1,
    isAchieved: flag(levelOf(owner, picture)),
    colorPic: `/medal/${picture}.svg`,
    grayPic: `/medal/${picture}-grey.svg`,
    medalDesc: `${name}：${earned}`,
  }))
  return { medalList: { achievedNum: medalsOf(owner.uId).achievedMedal.length, medalNum: medal.length, medal } }
})
