import { dots } from '../../protocol/dots'
import { family } from '../../protocol/endpoints/family'
import { BOX_DAYS, boxRewards, type FamilyBox, type FamilyPrize, PRIZE_DAYS } from '../../protocol/families'
import type { Reward } from '../../protocol/rewards'
import { type Account, accountOf } from '../accounts/account'
import { flag, Refusal, serve } from '../api'
import { pick } from '../chance'
import { db, forget, row, run, together } from '../database'
import { raiseDot } from '../home/dots'
import { give, type Rewards } from '../rewards/rewards'
import { onArrival } from '../socket'
import { addBoxes } from '../tasks/claims'
import { DAY, firstDayOf, weekOf } from '../time'
import { activityOf, broughtBy, onActivity } from './activity'
import { memberOf, membersOf, placeIn } from './members'

/** Boxes that a family has reached, and who has opened one, of each kind once for each week. A box is its place in the table. */
db.exec(`create table if not exists familyBoxes (
  familyId integer not null references families on delete cascade,
  week integer not null,
  box integer not null,
  at integer not null,
  primary key (familyId, week, box)
) without rowid`)
db.exec(`create table if not exists familyBoxesOpened (
  uId text not null references accounts on delete cascade,
  week integer not null,
  box integer not null,
  found text not null,
  at integer not null,
  primary key (uId, week, box)
) without rowid`)
forget('delete from familyBoxes where at < ?', 30)
forget('delete from familyBoxesOpened where at < ?', 30)

const idOf = (week: number, box: number) => `fb${week}-${box}`
const closesAt = (reached: number) => reached + BOX_DAYS * DAY

const reachedAt = (familyId: number, week: number, box: number) =>
  row<{ at: number }>('select at from familyBoxes where familyId = ? and week = ? and box = ?', familyId, week, box)?.at
const openedBy = ({ uId }: Account, week: number, box: number) =>
  row<{ found: string }>('select found from familyBoxesOpened where uId = ? and week = ? and box = ?', uId, week, box)

/** What a member still lacks for a box. */
function lacks({ days, contribution }: FamilyBox, account: Account, since: number): string | undefined {
  if (Date.now() - since < days * DAY) return `加入家族满${days}天才能开启`
  const { all } = broughtBy(account.familyId, account.uId)
  return all > contribution ? undefined : `总贡献大于${contribution}才能开启，你现在是${all}`
}

onActivity((familyId) => {
  const week = weekOf()
  const reached = activityOf(familyId, firstDayOf(week))
  const fresh = boxRewards.filter(
    ({ points }, at) =>
      reached >= points && run('insert or ignore into familyBoxes values (?, ?, ?, ?)', familyId, week, at, Date.now()).changes,
  )
  if (fresh.length) for (const { uId } of membersOf(familyId)) tellOfBoxes(accountOf(uId)!)
})

/** A box of last week that can still be opened is shown in place of this week's. */
function dueWeek(account: Account, box: number): number {
  const week = weekOf()
  const before = reachedAt(account.familyId, week - 1, box)
  return before && closesAt(before) > Date.now() && !openedBy(account, week - 1, box) ? week - 1 : week
}

/** Marks what somebody can open now. */
function tellOfBoxes(account: Account) {
  const held = !account.robot && memberOf(account.uId)
  if (!held) return
  boxRewards.forEach((box, at) => {
    const week = dueWeek(account, at)
    const reached = reachedAt(account.familyId, week, at)
    if (!reached || openedBy(account, week, at) || lacks(box, account, held.since)) return
    raiseDot(account, dots.family, idOf(week, at), closesAt(reached))
  })
}
onArrival(tellOfBoxes)

serve(family.taskfamilyactivityboxlist, (_given, { account }) => {
  placeIn(account.familyId, account)
  return {
    userActivity: activityOf(account.familyId, firstDayOf(weekOf())),
    boxList: boxRewards.map(({ points }, box) => {
      const week = dueWeek(account, box)
      return {
        boxId: idOf(week, box),
        activityNums: points,
        completeStatus: flag(reachedAt(account.familyId, week, box)),
        rewardStatus: flag(openedBy(account, week, box)),
      }
    }),
  }
})

const amountOf = ({ kind }: FamilyPrize) => (kind === 'gift' ? ([1, PRIZE_DAYS] as const) : PRIZE_DAYS)
const draw = ({ prizes, cards }: FamilyBox): Rewards => ({
  ...Object.fromEntries(prizes.map(({ of }) => pick(of)).map((prize) => [prize.picture, amountOf(prize)])),
  'card-time': [cards.count, cards.days],
})

addBoxes(/^fb\d+-\d+$/, (account, asked) => {
  const [week, at] = asked.slice(2).split('-').map(Number) as [number, number]
  const box = boxRewards[at]
  if (!box) throw new Refusal('宝箱不存在')
  // Whoever asks again, because an answer was lost, hears the same and gets nothing more.
  const opened = openedBy(account, week, at)
  if (opened) return JSON.parse(opened.found) as Reward[]
  const { since } = placeIn(account.familyId, account)
  const reached = reachedAt(account.familyId, week, at)
  if (!reached) throw new Refusal('家族周活跃未满足')
  if (closesAt(reached) <= Date.now()) throw new Refusal('宝箱已经关闭')
  const missing = lacks(box, account, since)
  if (missing) throw new Refusal(missing)
  return together(() => {
    const found = give(account, draw(box), 'family', { task: box.title })
    run('insert into familyBoxesOpened values (?, ?, ?, ?, ?)', account.uId, week, at, JSON.stringify(found), Date.now())
    return found
  })
})
