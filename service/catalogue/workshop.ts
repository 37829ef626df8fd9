import { setImmediate } from 'node:timers/promises'
import type { Rows, Shared } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { accountOf } from '../accounts/account'
import { flag } from '../api'
import { row, rows, type Value } from '../database'
import { onPage, type Page } from '../pages'
import { WEEK } from '../time'
import { Turns } from '../turns'
import { readEach } from '../trouble'
import { wordsIn } from './search'
import { FIRST_WORK, type Kind, opinionsOf, type Work, workOf, worksWhere } from './works'

/** The workshop, where players look through what others made. */

/** The names of the works that players like most. Several can share one. */
export function favourites(kind: Kind) {
  const liked = worksWhere("kind = ? and state = 'shared'", [kind], { page: 1, size: 30 }, 'likes desc, at desc').rows
  return [...new Set(liked.map(({ name }) => name))].slice(0, 10)
}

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

const SLICE = 250
const searches = new Turns()

/**
 * A page of the works that tell of all these words. Every text is looked through, from the newest to the oldest, which takes
 * long where there are many: others are answered in between.
 */
async function search(kind: Kind, words: string[], where: string, values: Value[], { hot, ...page }: Wanted): Promise<Rows<Work>> {
  const found: Pick<Work, 'id' | 'likes'>[] = []
  const { last } = row<{ last: number | null }>('select max(id) as last from works')!
  const telling = [where, ...words.map(() => 'instr(words, ?) > 0')].join(' and ')
  for (let to = last ?? 0; to >= FIRST_WORK; to -= SLICE) {
    const sql = `select id, likes from works where id > ? and id <= ? and deleted = 0 and ${telling} order by id desc`
    found.push(...rows<(typeof found)[0]>(sql, to - SLICE, to, ...values, ...words))
    await setImmediate()
  }
  if (hot) found.sort((one, other) => other.likes - one.likes)
  return { total: found.length, rows: onPage(found, page).flatMap(({ id }) => workOf(kind, id) ?? []) }
}

/** A page of the workshop with what everybody thinks of each work, the newest or the most liked first. */
export async function sharedWorks<Told>(
  kind: Kind,
  read: (work: Work) => Told,
  viewer: AccountId,
  wanted: Wanted,
): Promise<Rows<Told & Shared>> {
  const words = wordsIn(wanted.keywords)
  const [sight, given] = sights(viewer)[wanted.whose]
  const [where, values] = [`kind = ? and ${sight}`, [kind, ...given]]
  const found = words.length
    ? await searches.take(viewer, () => search(kind, words, where, values, wanted))
    : worksWhere(where, values, wanted, wanted.hot ? 'likes desc, at desc' : 'at desc')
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
  return { total: found.total, rows: readEach('Work', found.rows, shared) }
}
