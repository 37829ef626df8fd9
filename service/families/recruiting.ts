/*
 * Suggests people whom a family could take in, and sends them invitations. Each request first
 * passes leadingIn, so vice leaders may recruit too. Two daily limits come from the family's level
 * and are kept apart: batches drawn are counted on the family itself, people invited by their rows
 * in familyInvitations. Those rows also keep somebody invited today out of the suggestions, and
 * tell which robots have an invitation open.
 */
import { family } from '../../protocol/endpoints/family'
import { logoUrl } from '../../protocol/families'
import type { AccountId } from '../../protocol/records'
import { type Account, accountOf } from '../accounts/account'
import { reaches } from '../accounts/blocks'
import { followedBy } from '../accounts/follows'
import { meet } from '../accounts/whoIs'
import { numbersIn, Refusal, serve } from '../api'
import { FAMILY } from '../chat/messages'
import { send } from '../chat/sending'
import { db, onCommit, rows, run, together } from '../database'
import { settings } from '../settings'
import { id } from '../shapes'
import { tell } from '../socket'
import { dayOf, startOf, WEEK } from '../time'
import { type Family, levelOf, theFamily } from './families'
import { leadingIn } from './members'

/** Leaders look for people: whom to ask, and how often in a day. */
db.exec(`create table if not exists familyInvitations (
  familyId integer not null references families on delete cascade,
  uId text not null references accounts on delete cascade,
  at integer not null,
  primary key (familyId, uId)
) without rowid`)

/**
 * Invitations count from the start of the current day, so the limit renews itself without any row
 * being deleted.
 */
const today = () => startOf(dayOf())
const invitedToday = ({ id }: Family) =>
  rows<{ uId: AccountId }>('select uId from familyInvitations where familyId = ? and at >= ?', id, today()).map(({ uId }) => uId)

/** People without a family, and what is true of each of them; the first reason counts. */
const reasons: [why: string, who: (account: Account) => Iterable<AccountId>][] = [
  [
    '和你一起玩过',
    ({ uId }) =>
      rows<{ uId: AccountId }>(
        `select other.uId from seats own join seats other using (gId) where own.uId = ?1 and other.uId <> ?1
         group by other.uId order by max(gId) desc limit 200`,
        uId,
      ).map((person) => person.uId),
  ],
  ['你关注的人', ({ uId }) => followedBy(uId)],
  [
    '最近在线',
    () =>
      rows<{ uId: AccountId }>(
        `select uId from accounts where familyId = 0 and registered = 1 and
         (robot = 1 or uId in (select uId from seats join games using (gId) where endedAt > ?)) order by experience desc limit 200`,
        Date.now() - WEEK,
      ).map((person) => person.uId),
  ],
]

/** So many are shown at a time. */
const BATCH = 6

/**
 * The list is built anew on each call, and a batch is just a window on it, so people may shift
 * between batches once somebody is invited or joins a family.
 */
function suggested(family: Family, account: Account) {
  const known = new Set([account.uId, ...invitedToday(family)])
  const found = reasons.flatMap(([recommend_string, who]) =>
    [...who(account)].flatMap((uId) => {
      // Everybody looked at goes into `known`, even those then left out. A person therefore
      // appears once at most, under the first reason that names them.
      const person = known.has(uId) ? undefined : accountOf(uId)
      known.add(uId)
      // Where robots are kept away, none of them would come.
      if (!person?.registered || person.familyId || (person.robot && !settings.robots) || !reaches(account, person)) return []
      return { user_id: person.korvaneId, portrait: person.portrait, nick_name: person.nickName, recommend_string }
    }),
  )
  // With nobody found this gives 1, as a remainder by zero would be NaN.
  const batches = Math.ceil(found.length / BATCH) || 1
  // Draws beyond the last batch start over. With 14 people there are 3 batches; after 4 draws, 4 %
  // 3 is 1, so the window starts at 6 and shows the seventh to the twelfth.
  const at = ((family.batchDay === dayOf() ? family.batches : 0) % batches) * BATCH
  return found.slice(at, at + BATCH)
}

serve(family.invitelist, { family_id: id }, ({ family_id }, { account }) => {
  leadingIn(family_id, account)
  return { recommendList: suggested(theFamily(family_id), account) }
})

serve(family.Refreshinvitelist, { family_id: id }, ({ family_id }, { account }) => {
  leadingIn(family_id, account)
  const found = theFamily(family_id)
  // The count holds only for the day stored beside it, so a count from an earlier day reads as 0.
  // With `recruit` at 3, draws pass at 0, 1 and 2, and the fourth is refused.
  const drawn = found.batchDay === dayOf() ? found.batches : 0
  const { recruit } = levelOf(found)
  if (drawn >= recruit) throw new Refusal(`今天已经换过${recruit}批，明天再来吧`)
  run('update families set batches = ?, batchDay = ? where id = ?', drawn + 1, dayOf(), found.id)
  // The family is fetched again after the update, because suggested picks the batch from its
  // batches and batchDay.
  return { recommendList: suggested(theFamily(found.id), account) }
})

/** The popup is for whoever is there, the message in the talk for later. */
function invite(family: Family, from: Account, to: Account) {
  // There is one row for each family and person. Asking again on a later day replaces it with the
  // new time.
  run('insert or replace into familyInvitations values (?, ?, ?)', family.id, to.uId, Date.now())
  const card = { family_id: family.id, family_name: family.name, family_logo: logoUrl(family.logo) }
  send(from, to, { kind: FAMILY, more: card })
  // By now the row is written and the message handed to send, so an invitation uses up a place for
  // the day even when no popup follows.
  if (!reaches(from, to)) return
  const notice = { ...card, user_id: from.korvaneId, nick_name: from.nickName, portrait: from.portrait }
  onCommit(() => void tell(to.uId, 'inviteFamilyNotice', [notice]))
}

serve(family.invitejoin, { family_id: id, user_ids: numbersIn }, ({ family_id, user_ids }, { account }) => {
  leadingIn(family_id, account)
  const found = theFamily(family_id)
  const before = invitedToday(found)
  const left = levelOf(found).daily - before.length
  // A number sent twice counts once.
  const numbers = new Set(user_ids)
  if (!numbers.size) throw new Refusal('请选择要邀请的玩家')
  // The limit is held against everybody chosen, before anyone is filtered out. With 10 a day and 8
  // already invited, choosing 3 is refused even if one of them was among the 8.
  if (numbers.size > left) throw new Refusal(left > 0 ? `今天还能邀请${left}人` : '今天的邀请次数已经用完')
  const people = [...numbers].map((number) => meet(String(number), account))
  // Unknown numbers, the asker and people with a family drop out silently. Only when nobody
  // remains is the request refused.
  const free = people.flatMap((person) => (person && person !== account && !person.familyId ? person : []))
  if (!free.length) throw new Refusal('TA已经加入了家族')
  // Once a day is enough for everybody.
  const asked = free.filter(({ uId }) => !before.includes(uId))
  // People already asked today are skipped as long as somebody new is among the chosen.
  if (!asked.length) throw new Refusal('今天已经邀请过了，等等TA吧')
  together(() => asked.forEach((person) => invite(found, account, person)))
  return {}
})

/** Robots who were asked into a family and have none yet. */
export const invitedRobots = () =>
  rows<{ familyId: number; uId: AccountId; at: number }>(
    `select i.* from familyInvitations i join accounts a using (uId) where robot = 1 and a.familyId = 0 and at > ? order by at desc`,
    today(),
  )
