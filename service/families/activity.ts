import { PACK_PRICE, points } from '../../protocol/families'
import type { AccountId } from '../../protocol/records'
import { type Account, accountOf, onAccountChange, onFarewell } from '../accounts/account'
import { db, row, rows, run, together } from '../database'
import { onFinish } from '../rooms/results'
import { dayOf, HOUR } from '../time'
import { every } from '../trouble'
import './members'

/**
 * What people bring to a family, by day. There is one kind of point: levels, boards, boxes and contributions count it.
 * `bought` are those of packs; `grown` remembers what has grown today, which counts once.
 */
db.exec(`create table if not exists familyActivity (
  familyId integer not null references families on delete cascade,
  day integer not null,
  uId text not null,
  active integer not null default 0,
  bought integer not null default 0,
  grown integer not null default 0,
  primary key (familyId, day, uId)
) without rowid`)
db.exec('create index if not exists familyActivityByDay on familyActivity (day, familyId, active, bought)')

const listeners: ((familyId: number) => void)[] = []
/** Tells whenever a family has got more points. */
export const onActivity = (listener: (familyId: number) => void) => void listeners.push(listener)

const COLUMNS = 'familyActivity (familyId, day, uId, active, bought)'
const addUp = 'on conflict do update set active = active + excluded.active, bought = bought + excluded.bought'
const add = `insert into ${COLUMNS} values (?, ?, ?, ?, ?) ${addUp}`

/** The only way to points: a family always has the sum of what people brought. */
function bring(familyId: number, uId: AccountId, active: number, bought = 0) {
  if (active + bought <= 0) return
  together(() => {
    run(add, familyId, dayOf(), uId, active, bought)
    run('update families set activity = activity + ? where id = ?', active + bought, familyId)
    for (const listener of listeners) listener(familyId)
  })
}

/** Robots live in their families without leading the boards. */
const ROBOTS_MOST = 20

export function addActivity({ uId, familyId, robot }: Account, more: number) {
  if (!familyId) return
  bring(familyId, uId, robot ? Math.min(more, ROBOTS_MOST - broughtBy(familyId, uId, dayOf()).all) : more)
}

/** Brings a family the points of packs. They can be given to any family. */
export const addPacks = ({ uId }: Account, familyId: number, count: number) => bring(familyId, uId, 0, count * points.pack)

/** Brings points of an earlier day, for families that open with a past. */
export const addPast = ({ uId, familyId }: Account, day: number, active: number) =>
  together(() => {
    run(add, familyId, day, uId, active, 0)
    run('update families set activity = activity + ? where id = ?', active, familyId)
  })

/** The points of a family since a day. */
export const activityOf = (familyId: number, from: number) =>
  row<{ all: number }>(
    'select ifnull(sum(active + bought), 0) as "all" from familyActivity where familyId = ? and day >= ?',
    familyId,
    from,
  )!.all

export interface Brought {
  all: number
  /** Without what was bought. */
  active: number
  /** Paid for packs. */
  diamonds: number
}
const DIAMONDS = PACK_PRICE / points.pack
/** What members have brought, as columns of a statement. */
export const brought = `ifnull(sum(active + bought), 0) as "all", ifnull(sum(active), 0) as active, ifnull(sum(bought), 0) * ${DIAMONDS} as diamonds`

/** What one person has brought to a family since a day, or ever. */
export const broughtBy = (familyId: number, uId: AccountId, from = 0) =>
  row<Brought>(`select ${brought} from familyActivity where familyId = ? and uId = ? and day >= ?`, familyId, uId, from)!

/** What the members of a family have brought it of all time, by account. */
export const contributionsTo = (familyId: number) =>
  new Map(
    rows<{ uId: AccountId; all: number }>(
      'select uId, sum(active + bought) as "all" from familyActivity where familyId = ? group by uId',
      familyId,
    ).map(({ uId, all }) => [uId, all]),
  )

/** No board looks further back than a month: older days are added up, as day 0. */
const LOOKED_AT = 62
every(HOUR, 'Adding up what families were brought', () =>
  together(() => {
    const before = dayOf() - LOOKED_AT
    run(
      `insert into ${COLUMNS}
       select familyId, 0, uId, sum(active), sum(bought) from familyActivity where day between 1 and ? group by familyId, uId ${addUp}`,
      before,
    )
    run('delete from familyActivity where day between 1 and ?', before)
  }),
)

/** Whoever goes takes their name along, and the family keeps the points. */
onFarewell(({ uId }) => {
  run(`insert into ${COLUMNS} select familyId, day, '', active, bought from familyActivity where uId = ? ${addUp}`, uId)
  run('delete from familyActivity where uId = ?', uId)
})

onFinish(({ counts, people }) => {
  if (!counts) return
  for (const { uId } of people) {
    const account = accountOf(uId)
    if (account) addActivity(account, points.game)
  }
})

/** Whatever of these grows brings a point, once a day. */
const growing = ['wealth', 'experience', 'charm'] as const

onAccountChange((account, before) => {
  if (!account.familyId) return
  growing.forEach((what, at) => {
    const was = before[what]
    if (was === undefined || account[what] <= was) return
    const grown = `insert into familyActivity (familyId, day, uId, grown) values (?1, ?2, ?3, ?4)
      on conflict do update set grown = grown | ?4 where grown & ?4 = 0`
    if (run(grown, account.familyId, dayOf(), account.uId, 1 << at).changes) addActivity(account, points.growth)
  })
})
