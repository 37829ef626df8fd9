/*
 * Keeps players' editions and players' opinions of them in two tables, and opens an edition by id
 * whether it is built in or stored. Saving, changing and deleting write the row and then show or
 * hide its picture. Deletion sets a flag: openEdition still finds the row, while select and
 * offeredEdition pass over it. Lists take one page of rows or ids and turn each into an Edition.
 * Likes are counted from the opinions at every read, so there is no stored total to keep in step.
 */
import type { Edition, EditionDraft, Rows, Shared } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { accountOf, onFarewell } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { flag } from '../api'
import { db, row, rows, run, type Value } from '../database'
import { onPage, type Page } from '../pages'
import { DAY, WEEK } from '../time'
import { hidePicture, showPicture } from '../uploads/store'
import { official } from './editions'

/** The editions that players make, and what everybody thinks of them. */

// What was deleted stays readable for the rooms that play it.
db.exec('create table if not exists editions (id integer primary key, author text not null, at integer not null, deleted integer not null default 0, name text not null, draft text not null)')
// The key allows one row for each person, edition and opinion, so liking twice counts once.
db.exec('create table if not exists opinions (uId text not null, edition integer not null, opinion text not null, at integer not null, primary key (uId, edition, opinion))')
// Serves the like count in COLUMNS, which runs for every row read.
db.exec('create index if not exists opinionsOfEdition on opinions (edition, opinion)')

interface Row {
  id: number
  author: AccountId
  at: number
  name: string
  draft: string
  likes: number
}
export type Opinion = 'follow' | 'like' | 'play'

/** Numbers of players' editions start behind those that have a meaning of their own. */
const FIRST = 20_001
/**
 * In the subquery, id means the edition's, as opinions has no column of that name.
 */
const COLUMNS = "id, author, at, name, draft, (select count(*) from opinions where edition = id and opinion = 'like') as likes"

/**
 * The draft is spread first so that the columns win over it. An author whose account is gone gives
 * user_id 0.
 */
function editionFrom({ id, author, name, draft }: Row): Edition {
  const told = JSON.parse(draft) as EditionDraft
  return {
    ...told,
    id,
    name,
    name_eng: '',
    desc: told.story,
    edition_type: 2,
    difficulty: 2,
    suggest_min_player: told.min_player,
    suggest_max_player: told.max_player,
    user_id: accountOf(author)?.korvaneId ?? 0,
  }
}

export function openEdition(id: number): Edition | undefined {
  // A stored row has a draft and an official edition has none, which tells the two apart.
  const found = official.find((edition) => edition.id === id) ?? row<Row>(`select ${COLUMNS} from editions where id = ?`, id)
  return found && 'draft' in found ? editionFrom(found) : found
}

/** What was deleted can be read, but no longer chosen. */
export const offeredEdition = (id: number) => (row('select 1 from editions where id = ? and deleted = 1', id) ? undefined : openEdition(id))

const written = new Limit(50, DAY, '今天创建的剧本太多了，请明天再试')

export function saveEdition(author: AccountId, { name, ...draft }: EditionDraft): number {
  written.spend(author)
  // On an empty table max is null, so the first number is 20000 + 1 = 20001. Deleted rows stay in
  // the table and keep their numbers taken.
  const id = (row<{ last: number | null }>('select max(id) as last from editions')?.last ?? FIRST - 1) + 1
  run('insert into editions (id, author, at, name, draft) values (?, ?, ?, ?, ?)', id, author, Date.now(), name, JSON.stringify(draft))
  showPicture(draft.image)
  return id
}

/** Only the author changes or deletes an edition. Answers whether it was theirs. */
export function changeEdition(author: AccountId, id: number, { name, ...draft }: EditionDraft) {
  // Read before the update, which overwrites the draft that holds the old picture.
  const before = openEdition(id)?.image
  const isTheirs = run('update editions set name = ?, draft = ? where id = ? and author = ? and deleted = 0', name, JSON.stringify(draft), id, author).changes > 0
  if (!isTheirs) return false
  showPicture(draft.image)
  if (before) hidePicture(before)
  return true
}
export function deleteEdition(author: AccountId, id: number) {
  // The condition checks author and state in one step; a second deletion changes no row and
  // answers false.
  const isTheirs = run('update editions set deleted = 1 where id = ? and author = ? and deleted = 0', id, author).changes > 0
  if (!isTheirs) return false
  // Takes the edition out of the lists of those who followed or played it.
  run('delete from opinions where edition = ?', id)
  // The row is still there after the flag is set, so openEdition finds it.
  hidePicture(openEdition(id)!.image)
  return true
}

// Goes through deleteEdition so that pictures and other people's opinions go too, then drops what
// the leaver thought of others' editions.
onFarewell(({ uId }) => {
  for (const { id } of rows<{ id: number }>('select id from editions where author = ? and deleted = 0', uId)) deleteEdition(uId, id)
  run('delete from opinions where uId = ?', uId)
})

/**
 * Setting an opinion again renews its time, which moves the edition to the front of lists sorted
 * by it.
 */
export function setOpinion(uId: AccountId, edition: number, opinion: Opinion, holds: boolean) {
  if (holds) run('insert or replace into opinions values (?, ?, ?, ?)', uId, edition, opinion, Date.now())
  else run('delete from opinions where uId = ? and edition = ? and opinion = ?', uId, edition, opinion)
}
export const playEdition = (uId: AccountId, edition: number) => setOpinion(uId, edition, 'play', true)

const opinionsOf = (uId: AccountId, opinion: Opinion) =>
  rows<{ edition: number }>('select edition from opinions where uId = ? and opinion = ? order by at desc', uId, opinion).map(({ edition }) => edition)

export const pageOf = <T>(all: T[], page: Page): Rows<T> => ({ rows: onPage(all, page), total: all.length })

function select(where: string, values: Value[], { page, size }: Page, order = 'at desc') {
  // where and order become part of the SQL text, so callers pass fixed strings and put typed words
  // into values. Page 2 of size 20 skips 20 rows; id settles ties, so that equal rows keep their
  // order between pages.
  const total = row<{ count: number }>(`select count(*) as count from editions where deleted = 0 and ${where}`, ...values)!.count
  return { total, rows: rows<Row>(`select ${COLUMNS} from editions where deleted = 0 and ${where} order by ${order}, id limit ? offset ?`, ...values, size, (page - 1) * size) }
}

export function editionsBy(author: AccountId, page: Page): Rows<Edition> {
  const found = select('author = ?', [author], page)
  return { ...found, rows: found.rows.map(editionFrom) }
}

/** Reads only those that stand on the page. */
function opened(ids: number[], page: Page): Rows<Edition> {
  // The total counts ids, so a page can hold fewer rows than asked for when an id no longer opens.
  const { total, rows: wanted } = pageOf(ids, page)
  return { total, rows: wanted.flatMap((id) => openEdition(id) ?? []) }
}
export const followedEditions = (uId: AccountId, page: Page) => opened(opinionsOf(uId, 'follow'), page)
/** What somebody played lately, and behind it the official ones. */
export const familiarEditions = (uId: AccountId, page: Page) => opened([...new Set([...opinionsOf(uId, 'play'), ...official.map(({ id }) => id)])], page)

const HOT = 10

/** The workshop: everybody's editions, the newest or the most liked first. */
export function sharedEditions(viewer: AccountId, keywords: string, hot: boolean, page: Page): Rows<Edition & Shared> {
  const found = select('instr(name, ?) > 0', [keywords], page, hot ? 'likes desc' : 'at desc')
  // Read once for the whole page instead of once for each row.
  const [follows, likes] = [opinionsOf(viewer, 'follow'), opinionsOf(viewer, 'like')]
  const shared = (edition: Row): Edition & Shared => {
    const author = accountOf(edition.author)
    return {
      ...editionFrom(edition),
      is_new: flag(Date.now() - edition.at < WEEK),
      is_hot: flag(edition.likes >= HOT),
      is_follow: flag(follows.includes(edition.id)),
      is_like: flag(likes.includes(edition.id)),
      like_num: edition.likes,
      bind_user_info: author && { photo: author.portrait, nickname: author.nickName },
    }
  }
  return { total: found.total, rows: found.rows.map(shared) }
}
