/*
 * Lets those who lead a family appoint vice leaders, remove members and hand the leadership over.
 * The asker's own post is confirmed through leadingIn, public numbers are turned into current
 * members of that same family, and posts and memberships change only through the functions of the
 * members module. Post numbers rise as authority falls, and the comparisons here depend on that.
 * People affected are told through onCommit, after the change.
 */
import { family } from '../../protocol/endpoints/family'
import { handingOver, post } from '../../protocol/families'
import { type Account, accountOf } from '../accounts/account'
import { numberIn, numbersIn, Refusal, serve } from '../api'
import { onCommit, together } from '../database'
import { sell } from '../money/purchase'
import { tell } from '../socket'
import { id } from '../shapes'
import { appoint, dropMember, leadingIn, type Member, membersOf, setPost } from './members'

/** What leaders decide about members. */

/** Members by public number, which nobody outside the family can be looked up by. */
const membersCalled = (familyId: number, numbers: number[]): (Member & { account: Account })[] =>
  membersOf(familyId)
    .map((member) => ({ ...member, account: accountOf(member.uId)! }))
    .filter(({ account }) => numbers.includes(account.korvaneId))

function memberCalled(familyId: number, korvaneId: number) {
  const [found] = membersCalled(familyId, [korvaneId])
  if (!found) throw new Refusal('TA已不在这个家族')
  return found
}

/** Their phone shows it at once. */
const tellMember = ({ uId }: Account) => onCommit(() => void tell(uId, 'family', {}))

serve(family.commission, { family_id: id, yUId: id }, ({ family_id, yUId }, { account }) => {
  leadingIn(family_id, account)
  const chosen = memberCalled(family_id, yUId)
  if (chosen.post === post.leader) throw new Refusal('不可任命族长')
  // A vice leader chosen again gets the same answer without a write. Calling appoint for them
  // could refuse, since they already fill one of the places it counts.
  if (chosen.post === post.member) appoint(family_id, chosen.uId)
  tellMember(chosen.account)
  return {}
})

serve(family.detachment, { family_id: id, user_ids: numbersIn }, ({ family_id, user_ids }, { account }) => {
  const own = leadingIn(family_id, account)
  if (!user_ids.length) throw new Refusal('请至少选择一名成员')
  together(() => {
    // Whoever is gone already, by an earlier tap or on their own, needs no removing.
    for (const chosen of membersCalled(family_id, user_ids)) {
      // Equal posts are refused as well as higher ones, so a vice leader can remove neither
      // another vice leader nor themselves.
      if (chosen.post <= own.post) throw new Refusal(`不能移出${chosen.account.nickName}`)
      dropMember(chosen.account)
      tellMember(chosen.account)
    }
  })
  return {}
})

serve(family.forward, ({ family_id, yUId, requestId, agreedGold }, { account }) => {
  const familyId = id(family_id)
  const korvaneId = numberIn(yUId)
  const items = [{ price: { goldCoins: handingOver.gold }, about: { family: familyId, player: korvaneId } }]
  const check = () => {
    leadingIn(familyId, account, post.leader)
    const { account: next } = memberCalled(familyId, korvaneId)
    // This compares objects, not ids, so it relies on accountOf giving the same object as the
    // request does for one person.
    if (next === account) throw new Refusal('不能转让给当前族长')
    if (next.charm < handingOver.charm) throw new Refusal(`接任的族长魅力值需要达到${handingOver.charm}`)
  }
  return sell(account, { requestId, agreedGold, reason: 'family', what: ['hand over', familyId, korvaneId], items, check }, () => {
    const { account: next } = memberCalled(familyId, korvaneId)
    // The old leader becomes a plain member, so the handover never needs a free place among the
    // vice leaders.
    setPost(account.uId, post.member)
    setPost(next.uId, post.leader)
    tellMember(next)
    return {}
  })
})
