import { post } from '../../protocol/families'
import type { AccountId } from '../../protocol/records'
import { type Account, accountOf, changeAccount, onFarewell } from '../accounts/account'
import { Refusal } from '../api'
import { db, row, rows, run, together } from '../database'
import { dropNotice } from '../rewards/keeping'
import { DAY } from '../time'
import { dissolve, type Family, levelOf, theFamily } from './families'

/** Who belongs to which family, since when, and with which post. The account names the family as well: nothing else writes either. */
export interface Member {
  uId: AccountId
  familyId: number
  post: Held
  since: number
}
/** Elders hold no post. */
type Held = Exclude<(typeof post)[keyof typeof post], typeof post.elder>

db.exec(`create table if not exists familyMembers (
  uId text primary key references accounts on delete cascade,
  familyId integer not null references families on delete cascade,
  post integer not null,
  since integer not null
) without rowid`)
db.exec('create index if not exists membersOfFamily on familyMembers (familyId, post)')

export const memberOf = (uId: AccountId) => row<Member>('select * from familyMembers where uId = ?', uId)
export const daysInFamily = ({ uId }: Account) => Math.floor((Date.now() - (memberOf(uId)?.since ?? Date.now())) / DAY)
export const membersOf = (familyId: number) => rows<Member>('select * from familyMembers where familyId = ? order by post, since', familyId)
export const countOfMembers = (familyId: number) =>
  row<{ count: number }>('select count(*) as count from familyMembers where familyId = ?', familyId)!.count
export const leaderOf = (familyId: number) =>
  accountOf(row<Member>('select uId from familyMembers where familyId = ? and post = ?', familyId, post.leader)?.uId ?? '')

/** The asker's place in this family, or a refusal: they may have been removed while its page was open. */
export function placeIn(familyId: number, { uId }: Account): Member {
  const found = memberOf(uId)
  if (found?.familyId !== familyId) throw new Refusal('你已不是该家族的成员')
  return found
}

/** The asker's place in a family that they lead, or a refusal. Vice leaders lead too, unless `only` the leader will do. */
export function leadingIn(familyId: number, account: Account, only: Held = post.vice): Member {
  const found = placeIn(familyId, account)
  if (found.post > only) throw new Refusal(only === post.leader ? '只有族长可以这样做' : '只有族长和副族长可以这样做')
  return found
}

export function addMember(account: Account, family: Family, held: Held = post.member) {
  if (account.familyId) throw new Refusal('已经加入了家族')
  if (countOfMembers(family.id) >= levelOf(family).maxNum) throw new Refusal('家族人数已满')
  together(() => {
    run('insert into familyMembers values (?, ?, ?, ?)', account.uId, family.id, held, Date.now())
    changeAccount(account, { familyId: family.id })
  })
}

/** Ends a membership. Nobody is left behind in a family without members. */
export const dropMember = (account: Account) =>
  together(() => {
    const { familyId } = account
    run('delete from familyMembers where uId = ?', account.uId)
    changeAccount(account, { familyId: 0 })
    dropNotice(account, 'joinFamilySuccess')
    if (!countOfMembers(familyId)) dissolve(familyId)
  })

export const setPost = (uId: AccountId, held: Held) => void run('update familyMembers set post = ? where uId = ?', held, uId)

export function appoint(familyId: number, uId: AccountId) {
  const { vice } = levelOf(theFamily(familyId))
  const held = membersOf(familyId).filter((member) => member.post === post.vice).length
  if (held >= vice) throw new Refusal(`家族当前等级最多${vice}名副族长`)
  setPost(uId, post.vice)
}

/** Who follows a leader whose account is deleted: a vice leader, else whoever has brought the family most. */
const successor = `select uId from familyMembers left join
  (select uId, sum(active + bought) as brought from familyActivity where familyId = ?1 group by uId) using (uId)
  where familyId = ?1 order by post, brought desc, since limit 1`

onFarewell((account) => {
  const held = memberOf(account.uId)
  if (!held) return
  dropMember(account)
  const next = held.post === post.leader && row<Member>(successor, held.familyId)
  if (next) setPost(next.uId, post.leader)
})
