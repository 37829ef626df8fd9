/*
 * Serves people's profiles: looking somebody up, paging through follows and fans, and changing
 * one's own. Reading operations turn ids into accounts and hand them to `userList` together with
 * the one who asks. Changes are checked field by field first and reach `changeAccount` only when
 * all have passed, so a refused request leaves the account as it was.
 */
import { user } from '../../protocol/endpoints/user'
import type { AccountId, Sex } from '../../protocol/records'
import { flag, numberIn, Refusal, serve } from '../api'
import { rowsBefore } from '../pages'
import { type Account, accountOf, changeAccount } from './account'
import { portraitOf } from './portraits'
import { userList, userRecord } from './profile'
import { meet, whoIs } from './whoIs'
import { birthdayOf, nickNameOf, positionOf, signatureOf } from './words'

/** The app posts it; as it only reads, it may stand in an address as well. */
serve({ ...user.getUserInfo, method: 'GET' }, ({ yUId }, { account }) => ({ userList: userList([whoIs(yUId, account)], account) }))

serve(user.searchUser, ({ korvaneId }, { account }) => {
  // Nobody found and somebody whose profile isn't complete yet look the same: an empty list.
  const found = meet(korvaneId, account)
  return { userList: userList(found?.registered ? [found] : [], account) }
})

/** Whom somebody follows, and who follows them. What is passed on as `id` is where the next page begins. */
const ties = {
  follow: { operation: user.getFollows, select: 'select rowid as id, otherId as uId from follows where uId = ?' },
  fan: { operation: user.getFans, select: 'select rowid as id, uId from follows where otherId = ?' },
}
const TIES = 20
for (const { operation, select } of Object.values(ties)) {
  serve(operation, ({ flId }, { account }) => {
    // One row more than a page shows is asked for. If 21 come back, there is a next page, and the
    // extra row is only counted.
    const found = rowsBefore<{ id: number; uId: AccountId }>(select, [account.uId], numberIn(flId), TIES + 1)
    const shown = found.slice(0, TIES)
    const people = shown.flatMap(({ uId }) => accountOf(uId) ?? [])
    // `pageValue` comes from the rows and not from the people: an id without an account drops out
    // of the list, but must not stop or shift the paging. An empty page passes on 0.
    return { userList: { ...userList(people, account), hasMore: flag(found.length > TIES), pageValue: shown.at(-1)?.id ?? 0 } }
  })
}

/**
 * Also refuses an empty text, so a `sex` that is sent at all has to be one of the two.
 */
function sexOf(text: string): Sex {
  if (text !== '1' && text !== '2') throw new Refusal('请选择性别')
  return text === '1' ? 1 : 2
}

/** Changes what is given and leaves the rest. The first change completes the profile. */
serve(user.update, ({ nickName, sex, birthday, signature, position, portraitUrl }, { account }) => {
  // An empty signature counts as given, while an empty birthday or portrait address leaves the old
  // one in place. A position also marks the account as `placed`.
  const change: Partial<Account> = {
    ...(nickName !== undefined && { nickName: nickNameOf(nickName) }),
    ...(sex !== undefined && { sex: sexOf(sex) }),
    ...(birthday && { birthday: birthdayOf(birthday) }),
    ...(signature !== undefined && { signature: signatureOf(signature) }),
    ...(position !== undefined && { position: positionOf(position), placed: 1 }),
    ...(portraitUrl && { portrait: portraitOf(portraitUrl, account.uId) }),
  }
  // Sending the same sex again along with other changes is fine. A different one has to go through
  // `updateSex`, which allows it once.
  if (account.registered && change.sex && change.sex !== account.sex) throw new Refusal('注册后性别不能修改')
  // Both must come in the same request, as nothing is kept from one that was refused.
  if (!account.registered && !(change.nickName && change.sex)) throw new Refusal('请先完善昵称和性别')
  changeAccount(account, { ...change, registered: 1 })
  return { user: userRecord(account, account) }
})

serve(user.renewpic, ({ picKey = '' }, { account }) => {
  const portrait = portraitOf(picKey, account.uId)
  changeAccount(account, { portrait })
  return { picKey: portrait, picUrl: portrait }
})

serve(user.updateSex, ({ sex = '' }, { account }) => {
  const wanted = sexOf(sex)
  // A second tap sees it done.
  if (account.sexChanged && account.sex !== wanted) throw new Refusal('性别只能修改一次')
  // The mark is written together with the sex, and is what the check above goes by next time.
  changeAccount(account, { sex: wanted, sexChanged: 1 })
  return {}
})
