import type { Rows, Shared } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { accountOf } from '../accounts/account'
import { flag } from '../api'
import type { Value } from '../database'
import type { Page } from '../pages'
import { WEEK } from '../time'
import { wordsIn } from './search'
import { type Kind, opinionsOf, select, type Work } from './works'

/** The workshop, where players look through what others made. */

/** The names of what players like most. */
export const favourites = (kind: Kind) =>
  select("kind = ? and state = 'shared'", [kind], { page: 1, size: 10 }, 'likes desc, at desc').rows.map(({ name }) => name)

const HOT = 10

/** Whose works somebody sees: everybody's, those that they follow, or their own, which may be for nobody else. */
const sights = (viewer: AccountId): Record<'all' | 'followed' | 'own', [where: string, values: Value[]]> => ({
  all: ["state = 'shared'", []],
  followed: ["state = 'shared' and id in (select work from opinions where uId = ? and opinion = 'follow')", [viewer]],
  own: ['author = ?', [viewer]],
})
export interface Wanted extends Page {
  whose: keyof ReturnType<typeof sights>
  keywords: string
  hot: boolean
}

/** A page of it with what everybody thinks of each work, the newest or the most liked first. */
export function sharedWorks<Told>(
  kind: Kind,
  read: (work: Work) => Told,
  viewer: AccountId,
  { whose, keywords, hot, ...page }: Wanted,
): Rows<Told & Shared> {
  const words = wordsIn(keywords)
  const [sight, values] = sights(viewer)[whose]
  const found = select(
    ['kind = ?', sight, ...words.map(() => 'instr(words, ?) > 0')].join(' and '),
    [kind, ...values, ...words],
    page,
    hot ? 'likes desc, at desc' : 'at desc',
  )
  const [follows, likes] = [opinionsOf(viewer, 'follow'), opinionsOf(viewer, 'like')]
  const shared = (work: Work): Told & Shared => {
    const author = accountOf(work.author)
    return {
      ...read(work),
      is_new: flag(Date.now() - work.at < WEEK),
      is_hot: flag(work.likes >= HOT),
      is_follow: flag(follows.includes(work.id)),
      is_like: flag(likes.includes(work.id)),
      like_num: work.likes,
      bind_user_info: author && { photo: author.portrait, nickname: author.nickName },
    }
  }
  return { total: found.total, rows: found.rows.map(shared) }
}
