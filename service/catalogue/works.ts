import type { Rows } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { accountOf, onFarewell } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { flag, numbersIn } from '../api'
import { db, forget, insert, row, rows, run, together, upgrade, type Value } from '../database'
import { onPage, type Page, pageFrom } from '../pages'
import { readFields } from '../json'
import { settings } from '../settings'
import { DAY } from '../time'
import { hidePicture, showPicture } from '../uploads/store'

/** Editions and roles that players make: whose they are, who may find them, and what everybody thinks of them. */

// What was deleted stays readable for the rooms that play it.
db.exec(`create table if not exists works (
  id integer primary key, kind text not null, author text not null, at integer not null, state text not null, deleted integer not null default 0,
  version integer not null default 1, name text not null, image text not null, draft text not null, words text not null)`)
db.exec('create index if not exists worksInSight on works (kind, deleted, state, at)')
// What an edition was before somebody changed it, for the rooms that began with it.
db.exec(
  'create table if not exists earlier (work integer not null, version integer not null, at integer not null, name text not null, image text not null, draft text not null, primary key (work, version))',
)
db.exec(
  'create table if not exists opinions (uId text not null, edition integer not null, opinion text not null, at integer not null, primary key (uId, edition, opinion))',
)
db.exec('create index if not exists opinionsOfEdition on opinions (edition, opinion)')
/** The number of the first work. Smaller ones have a meaning of their own. */
export const FIRST_WORK = 20_001

/** Notes which players' roles an edition plays: whoever reads about a role sees where it can be met. */
function cast(edition: number, draft: string) {
  run('delete from castings where edition = ?', edition)
  for (const role of numbersIn(String(readFields(draft).role_string ?? '')))
    if (Number.isSafeInteger(role) && role >= FIRST_WORK) run('insert or ignore into castings values (?, ?)', role, edition)
}
upgrade(
  'works',
  'alter table opinions rename column edition to work',
  () => {
    if (!row("select 1 from sqlite_master where name = 'editions'")) return
    db.exec(`insert into works (id, kind, author, at, state, deleted, name, image, draft, words)
    select id, 'edition', author, at, 'shared', deleted, name, json_extract(draft, '$.image'), draft, lower(name) from editions`)
    db.exec('drop table editions')
  },
  // Every list is read along one of these, however many works there are.
  `alter table works add column likes integer not null default 0;
   update works set likes = (select count(*) from opinions where work = id and opinion = 'like');
   create index worksByLikes on works (kind, deleted, state, likes, at);
   create index worksByAuthor on works (author, kind, deleted, at)`,
  () => {
    db.exec('create table castings (role integer not null, edition integer not null, primary key (role, edition)) without rowid')
    for (const { id, draft } of rows<{ id: number; draft: string }>("select id, draft from works where kind = 'edition'")) cast(id, draft)
  },
  // The house's own waited for somebody to accept them.
  "update works set state = 'shared' where state = 'review' and author in (select uId from accounts where robot = 1)",
)
forget('delete from earlier where at < ?', 90)

export type Kind = 'edition' | 'role'
/** Who finds a work: its author alone, for good or until the service has accepted it, or everybody. */
type State = 'own' | 'review' | 'shared'
export type Opinion = 'follow' | 'like' | 'play'

/** What its author wrote. `words` is what it can be found by. */
export interface Draft {
  name: string
  image: string
  draft: object
  words: string
}
export interface Work {
  id: number
  author: AccountId
  at: number
  version: number
  name: string
  image: string
  /** JSON. */
  draft: string
  likes: number
}

const COLUMNS = 'id, author, at, version, name, image, draft, likes'

/** A work as it is now, or as it was in an earlier version. */
export function workOf(kind: Kind, id: number, version = 0): Work | undefined {
  const work = row<Work>(`select ${COLUMNS} from works where id = ? and kind = ?`, id, kind)
  const before =
    work && version
      ? row<Partial<Work>>('select version, name, image, draft from earlier where work = ? and version = ?', id, version)
      : undefined
  return work && { ...work, ...before }
}
/** Whether a work can be chosen. One that was deleted can only be read. */
export const isOffered = (kind: Kind, id: number) => Boolean(row('select 1 from works where id = ? and kind = ? and deleted = 0', id, kind))

const written: Record<Kind, Limit> = {
  edition: new Limit(50, DAY, '今天创建的剧本太多了，请明天再试'),
  role: new Limit(100, DAY, '今天创建的角色太多了，请明天再试'),
}
/** What the house's own people make needs nobody's leave. */
const submitted = (author: AccountId): State => (settings.reviewKey && !accountOf(author)?.robot ? 'review' : 'shared')

type Announced = { kind: Kind; id: number; author: AccountId }
type Listener = (work: Announced, isThere: boolean) => void
const listeners: Listener[] = []
/** Tells of each new work that everybody can find, and of each that is deleted. */
export const onWork = (listener: Listener) => void listeners.push(listener)
const announce: Listener = (work, isThere) => listeners.forEach((tell) => tell(work, isThere))

/** The work that was added before, when a phone that never heard an answer sends it again. */
const sent = (kind: Kind, author: AccountId, { name, draft }: Draft, isOpen: boolean) =>
  row<{ id: number }>(
    "select id from works where kind = ? and author = ? and deleted = 0 and name = ? and draft = ? and (state = 'own') = ?",
    kind,
    author,
    name,
    JSON.stringify(draft),
    flag(!isOpen),
  )

export function addWork(kind: Kind, author: AccountId, work: Draft, isOpen = true): number {
  const before = sent(kind, author, work, isOpen)
  if (before) return before.id
  written[kind].spend(author)
  const { name, image, draft, words } = work
  const id = (row<{ last: number | null }>('select max(id) as last from works')?.last ?? FIRST_WORK - 1) + 1
  const state = isOpen ? submitted(author) : 'own'
  const text = JSON.stringify(draft)
  together(() => {
    insert('works', { id, kind, author, at: Date.now(), state, name, image, draft: text, words: words.toLowerCase() })
    if (kind === 'edition') cast(id, text)
    showPicture(image)
    if (state === 'shared') announce({ kind, id, author }, true)
  })
  return id
}

/** Whether somebody may use a work: its author may, and so may everybody who can find it. */
export const mayUse = (kind: Kind, id: number, uId: AccountId) =>
  Boolean(row("select 1 from works where id = ? and kind = ? and (state = 'shared' or author = ?)", id, kind, uId))

/** The works that wait to be accepted, the oldest first. */
export const worksToReview = () =>
  rows<Work & { words: string }>(`select ${COLUMNS}, words from works where state = 'review' and deleted = 0 order by at limit 50`)
/** Lets everybody find a work, or leaves it to its author. What was changed meanwhile has to be looked at again. Answers whether that was decided. */
export function judgeWork(id: number, version: number, isGood: boolean): boolean {
  const { changes } = run(
    "update works set state = ? where id = ? and version = ? and state = 'review'",
    isGood ? 'shared' : 'own',
    id,
    version,
  )
  if (changes && isGood) announce(row<Announced>('select kind, id, author from works where id = ?', id)!, true)
  return Boolean(changes)
}

const isTheirs = (kind: Kind, author: AccountId, id: number) => isOffered(kind, id) && workOf(kind, id)!.author === author

/** Changes a work, for its author alone. Answers whether it was theirs. */
export function changeWork(kind: Kind, author: AccountId, id: number, { name, image, draft, words }: Draft): boolean {
  if (!isTheirs(kind, author, id)) return false
  written[kind].spend(author)
  const before = workOf(kind, id)!
  together(() => {
    run('insert into earlier select id, version, ?, name, image, draft from works where id = ?', Date.now(), id)
    run(
      'update works set version = version + 1, state = ?, name = ?, image = ?, draft = ?, words = ? where id = ?',
      submitted(author),
      name,
      image,
      JSON.stringify(draft),
      words.toLowerCase(),
      id,
    )
    if (kind === 'edition') cast(id, JSON.stringify(draft))
    showPicture(image)
    hidePicture(before.image)
  })
  return true
}
/** Deletes a work, for its author alone. Answers whether it was theirs. */
export function deleteWork(kind: Kind, author: AccountId, id: number): boolean {
  if (!isTheirs(kind, author, id)) return false
  together(() => {
    run('update works set deleted = 1 where id = ?', id)
    run('delete from opinions where work = ?', id)
    announce({ kind, id, author }, false)
    // Editions go on playing a role that was deleted.
    if (kind === 'edition' || !worksNaming(id).length) hidePicture(workOf(kind, id)!.image)
  })
  return true
}

onFarewell(({ uId }) => {
  for (const { id, kind } of rows<{ id: number; kind: Kind }>('select id, kind from works where author = ? and deleted = 0', uId))
    deleteWork(kind, uId, id)
  for (const work of opinionsOf(uId, 'like')) setOpinion(uId, work, 'like', false)
  run('delete from opinions where uId = ?', uId)
})

export function setOpinion(uId: AccountId, work: number, opinion: Opinion, holds: boolean) {
  together(() => {
    if (holds) run('insert or replace into opinions values (?, ?, ?, ?)', uId, work, opinion, Date.now())
    else run('delete from opinions where uId = ? and work = ? and opinion = ?', uId, work, opinion)
    if (opinion === 'like')
      run("update works set likes = (select count(*) from opinions where work = ? and opinion = 'like') where id = ?", work, work)
  })
}
export const opinionsOf = (uId: AccountId, opinion: Opinion) =>
  rows<{ work: number }>('select work from opinions where uId = ? and opinion = ? order by at desc', uId, opinion).map(({ work }) => work)

export const pageOf = <T>(all: T[], page: Page): Rows<T> => ({ rows: onPage(all, page), total: all.length })

/** A page of the works that fit, the newest first. */
export function worksWhere(where: string, values: Value[], page: Page, order = 'at desc'): Rows<Work> {
  const total = row<{ count: number }>(`select count(*) as count from works where deleted = 0 and ${where}`, ...values)!.count
  return {
    total,
    rows: pageFrom<Work>(`select ${COLUMNS} from works where deleted = 0 and ${where} order by ${order}, id desc`, values, page),
  }
}
export const worksBy = (kind: Kind, author: AccountId, page: Page) => worksWhere('kind = ? and author = ?', [kind, author], page)

/** Editions that everybody can find and that play this role, the newest first. */
export const worksNaming = (role: number) =>
  rows<Work>(
    // In this order: the other way round, every edition would be asked for the role.
    `select ${COLUMNS} from castings cross join works on id = edition
    where role = ? and state = 'shared' and deleted = 0 order by at desc, id desc limit 12`,
    role,
  )
