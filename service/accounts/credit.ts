import { creditFor } from '../../protocol/credit'
import { dots } from '../../protocol/dots'
import { Refusal } from '../api'
import { db, row, rows, run, together } from '../database'
import { raiseDot } from '../home/dots'
import { DAY, startOf } from '../time'
import { type Account, changeAccount } from './account'

/** Everybody begins with 100 points of credit. How somebody behaves moves them; here is every move, each event once. */
db.exec(`create table if not exists credit (
  id integer primary key,
  uId text not null references accounts on delete cascade,
  at integer not null,
  type integer not null,
  points integer not null,
  event text not null,
  unique (uId, event)
)`)

const MOST = 100

/** Why credit comes and goes, by the numbers that phones know. */
const reasons = {
  quiz: { type: 1, points: 1 },
  lesson: { type: 2, points: 1 },
  game: { type: 3, points: 1 },
  away: { type: 4, points: -2 },
  reported: { type: 5, points: -4 },
  rude: { type: 6, points: -4 },
  cheated: { type: 7, points: -10 },
  visit: { type: 8, points: 1 },
  gift: { type: 9, points: 1 },
  fled: { type: 10, points: -4 },
} as const
export type CreditReason = keyof typeof reasons

function move(account: Account, { type, points }: { type: number; points: number }, event: string) {
  const { uId, robot, creditScore: before } = account
  const score = Math.min(MOST, Math.max(0, before + points))
  if (robot || score === before) return
  together(() => {
    const line = [uId, Date.now(), type, score - before, event]
    const { changes, lastInsertRowid } = run('insert or ignore into credit (uId, at, type, points, event) values (?, ?, ?, ?, ?)', ...line)
    if (!changes) return
    const isFall = before >= creditFor.dailyTasks && score < creditFor.dailyTasks
    // Whoever falls so low shows anew that they know how to speak in the rooms.
    changeAccount(account, { creditScore: score, ...(isFall && { creditContro: 0 }) })
    if (points < 0) raiseDot(account, dots.credit, Number(lastInsertRowid))
  })
}

/** Moves somebody's credit for something that happened. `event` names it, as `game 123`: told twice, it counts once. */
export const moveCredit = (account: Account, why: CreditReason, event: string) => move(account, reasons[why], event)

/** Takes back a line that was unjust. */
export function takeBack(account: Account, id: number) {
  const line = row<{ type: number; points: number }>('select type, points from credit where id = ? and uId = ?', id, account.uId)
  if (line) move(account, { type: line.type, points: -line.points }, `back ${id}`)
}

/** How often something moved somebody's credit on a day. */
export const creditOn = ({ uId }: Account, why: CreditReason, day: number) =>
  row<{ count: number }>(
    'select count(*) as count from credit where uId = ? and type = ? and at >= ? and at < ?',
    uId,
    reasons[why].type,
    startOf(day),
    startOf(day + 1),
  )!.count

/** Since when somebody has had all their credit. */
export const fullSince = ({ uId, creditScore, createdAt }: Account) =>
  creditScore < MOST ? Infinity : (row<{ at: number | null }>('select max(at) as at from credit where uId = ?', uId)!.at ?? createdAt)

const APPEAL_DAYS = 30
/** The credit that somebody has lost of late and not got back. */
export const creditLosses = ({ uId }: Account) =>
  rows<{ id: number; at: number; points: number }>(
    `select id, at, points from credit c where uId = ? and points < 0 and at > ?
       and not exists (select 1 from credit where uId = c.uId and event = 'back ' || c.id) order by id desc`,
    uId,
    Date.now() - APPEAL_DAYS * DAY,
  )

export const hasMoved = ({ uId }: Account, event: string) =>
  row('select 1 from credit where uId = ? and event = ?', uId, event) !== undefined

const missing = {
  play: '暂时无法创建和加入游戏',
  tasks: '暂时不能领取任务奖励',
  dailyTasks: '暂时不能领取每日任务和成长任务奖励',
}

/** Refuses whoever has too little credit to play, or for the reward of a task. */
export function needCredit({ creditScore }: Account, what: keyof typeof missing) {
  if (creditScore < creditFor[what]) throw new Refusal(`信誉分低于${creditFor[what]}，${missing[what]}`)
}
