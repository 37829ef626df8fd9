/*
 * Moves players into families and out again. A request to join either admits the player at once or
 * stores an application, which whoever leads later accepts or turns down. Both ways end in admit,
 * so that membership and the clearing of other applications go together. Leaving notes the time,
 * and mustWait reads it before the next application. Steps that belong together run inside
 * together, so a refusal in the middle undoes them.
 */
import { family } from '../../protocol/endpoints/family'
import { logoUrl, post, WAIT_HOURS } from '../../protocol/families'
import type { AccountId } from '../../protocol/records'
import { code } from '../../protocol/replies'
import { type Account, accountOf } from '../accounts/account'
import { levelAt, ladders } from '../accounts/levels'
import { numbersIn, Otherwise, Refusal, serve } from '../api'
import { db, forget, row, rows, run, together } from '../database'
import { pageAsked, pageFrom } from '../pages'
import { keepNotice, takeNotice } from '../rewards/keeping'
import { id, oneOf } from '../shapes'
import { tell } from '../socket'
import { HOUR } from '../time'
import { type Family, levelOf, theFamily } from './families'
import { addMember, countOfMembers, dropMember, leadingIn, membersOf, placeIn } from './members'

/** The ways into a family and out of it. */
db.exec(`create table if not exists familyApplications (
  id integer primary key autoincrement,
  uId text not null references accounts on delete cascade,
  familyId integer not null references families on delete cascade,
  at integer not null,
  unique (uId, familyId)
)`)
// Applications are read by family in order of id, which this index serves directly.
db.exec('create index if not exists applicationsTo on familyApplications (familyId, id)')

/** Who has left one of their own accord, and can't join another at once. */
db.exec('create table if not exists familyLeavers (uId text primary key references accounts on delete cascade, at integer not null)')
forget('delete from familyLeavers where at < ?', 2)

export const hasApplied = ({ uId }: Account, familyId: number) =>
  row('select 1 from familyApplications where uId = ? and familyId = ?', uId, familyId) !== undefined
export const countOfApplicants = (familyId: number) =>
  row<{ count: number }>('select count(*) as count from familyApplications where familyId = ?', familyId)!.count

/**
 * Gives the refusal to show, or undefined for somebody who may join.
 */
function mustWait({ uId }: Account): string | undefined {
  const left = row<{ at: number }>('select at from familyLeavers where uId = ?', uId)?.at
  // Rounded up, so half an hour left still reads as one hour. Somebody who left 23.5 hours ago has
  // ceil(0.5) = 1 to wait; after 24 the result is 0 and they are free.
  const hours = left === undefined ? 0 : Math.ceil((left + WAIT_HOURS * HOUR - Date.now()) / HOUR)
  // Whoever left by a clock that has been set back since then doesn't wait until it is that late again.
  return hours > 0 && hours <= WAIT_HOURS ? `退出家族后${WAIT_HOURS}小时内不能加入其他家族，还需等待${hours}小时` : undefined
}

/** Puts somebody into a family. Whoever has one waits for no other. */
export function admit(account: Account, to: Family, held?: typeof post.leader) {
  addMember(account, to, held)
  // Clears the applications to all families, not just this one, so no other leader can accept
  // somebody who is already in.
  run('delete from familyApplications where uId = ?', account.uId)
}

/** Asks to join a family. Answers whether the player is in at once; otherwise the application waits. */
export function apply(account: Account, familyId: number): boolean {
  const to = theFamily(familyId)
  if (account.familyId) throw new Refusal(account.familyId === familyId ? '你已经是该家族的成员' : '你已经加入了家族')
  const wait = mustWait(account)
  if (wait) throw new Refusal(wait)
  // Checked for open and careful families alike. An application that waits doesn't hold a place,
  // so accepting counts again.
  if (countOfMembers(to.id) >= levelOf(to).maxNum) throw new Refusal('家族人数已满')
  // The pair of player and family is unique, so a repeated request is ignored and the first
  // application keeps its place in the queue.
  if (to.open) together(() => admit(account, to))
  else run('insert or ignore into familyApplications (uId, familyId, at) values (?, ?, ?)', account.uId, familyId, Date.now())
  // Whoever leads sees them come.
  for (const member of membersOf(familyId)) if (member.post < post.member) tell(member.uId, 'family', {})
  return Boolean(to.open)
}

serve(family.join, { family_id: id }, ({ family_id }, { account }) => {
  // The answer to an earlier tap may have been lost.
  const isIn = account.familyId === family_id || apply(account, family_id)
  // Phones tell the two outcomes apart by the code: okToo for being in, the usual success for an
  // application that waits.
  return isIn ? new Otherwise(code.okToo, {}, '加入成功') : {}
})

serve(family.leave, { family_id: id }, ({ family_id }, { account }) => {
  const held = placeIn(family_id, account)
  // A leader who is alone may go; with others left, they have to hand over or remove them first.
  if (held.post === post.leader && countOfMembers(family_id) > 1) throw new Refusal('请先转让族长，或移出其他成员')
  together(() => {
    dropMember(account)
    // Replacing the row starts the wait anew for somebody who has left before. It is written only
    // here, so those who were removed don't wait.
    run('insert or replace into familyLeavers values (?, ?)', account.uId, Date.now())
  })
  return {}
})

interface Application {
  id: number
  uId: AccountId
  at: number
}
/**
 * Shared by the full list and the paged one, so both show the oldest application first.
 */
const waiting = 'select id, uId, at from familyApplications where familyId = ? order by id'
export const applicantsOf = (familyId: number) => rows<Application>(waiting, familyId)

serve(family.waitexamine, ({ family_id, page, pageNum }, { account }) => {
  // Throws for whoever doesn't lead this family, before any applicant is read.
  leadingIn(Number(family_id), account)
  return {
    applyList: pageFrom<Application>(waiting, [Number(family_id)], pageAsked(page, pageNum, 20)).map((application) => {
      const { korvaneId, nickName, portrait, sex, experience } = accountOf(application.uId)!
      const exp_level_num = levelAt(ladders.experience, experience).level
      // uId in the reply is the public number; examine_id is what the phone sends back to decide.
      return { examine_id: application.id, uId: korvaneId, nick_name: nickName, portrait, sex, exp_level_num }
    }),
  }
})

/** Takes somebody in, who hears of it now or at their next start. */
export const accept = (account: Account, to: Family) =>
  together(() => {
    admit(account, to)
    keepNotice(account, 'joinFamilySuccess', { family_id: to.id, family_name: to.name, family_logo: logoUrl(to.logo) })
  })

serve(family.welcomed, ({ id }, { account }) => {
  takeNotice(account, 'joinFamilySuccess', id)
  return {}
})

const ACCEPT = 1
serve(family.examine, { examine_status: oneOf(ACCEPT, 2), examine_ids: numbersIn }, ({ examine_status, examine_ids }, { account }) => {
  // The family is the player's own and never taken from the phone, so ids of applications
  // elsewhere match nothing below.
  const { familyId } = leadingIn(account.familyId, account)
  const chosen = new Set(examine_ids)
  // Applications withdrawn or settled since the list was loaded drop out here; the rest are still
  // decided.
  const decided = applicantsOf(familyId).filter((known) => chosen.has(known.id))
  if (!decided.length) throw new Refusal('这些申请已经处理过了')
  together(() => {
    // Turning down deletes the row and keeps no notice for the applicant.
    if (examine_status !== ACCEPT) return decided.forEach((known) => run('delete from familyApplications where id = ?', known.id))
    const to = theFamily(familyId)
    const free = levelOf(to).maxNum - countOfMembers(familyId)
    // All or nobody: with 19 of 20 places taken, two ticked applicants are refused together, and
    // the leader has to choose.
    if (decided.length > free) throw new Refusal(free ? `家族只剩${free}个名额` : '家族人数已满')
    for (const { uId } of decided) accept(accountOf(uId)!, to)
  })
  return {}
})
