/*
 * Answers who somebody's friends are and carries out what one person does about another:
 * following, blocking, asking about a block, reporting. One operation serves all of these and
 * picks the action by its `actionType`; the actions pass the work on to follows, blocks and
 * reports. Friendship is not stored anywhere here but worked out from the follows, so it ends as
 * soon as either side unfollows.
 */
import type { FollowActions } from '../../protocol/actions'
import { chat } from '../../protocol/endpoints/chat'
import { game } from '../../protocol/endpoints/game'
import { CUSTOMER_SERVICE } from '../../protocol/people'
import { reportReasons } from '../../protocol/reports'
import type { AccountId } from '../../protocol/records'
import { flag, numberIn, Refusal, serve } from '../api'
import { together } from '../database'
import { addFeat } from '../feats/feats'
import { reportPlayer } from '../safety/reports'
import { type Account, accountOf } from './account'
import { hasBlocked, setBlocked } from './blocks'
import { follow, followedBy, followersOf, unfollow } from './follows'
import { userRecord } from './profile'
import { whoElse } from './whoIs'
import { oneOf } from '../shapes'

/** Whether two people are friends: they follow each other. */
export const areFriends = (uId: AccountId, otherId: AccountId) => followedBy(uId).has(otherId) && followersOf(uId).has(otherId)

/**
 * In the order in which this person followed them; an id that no longer has an account is left
 * out.
 */
export const friendsOf = ({ uId }: Account): Account[] =>
  [...followedBy(uId)].filter((other) => areFriends(uId, other)).flatMap((other) => accountOf(other) ?? [])

serve(chat.getFriendLists, (_given, { account }) =>
  friendsOf(account).map((friend) => {
    const { userBase, userOutcome, userAsset } = userRecord(friend, account)
    return {
      user_id: userBase.korvaneId,
      avatar: userBase.cdnPortraitUrl,
      name: userBase.nickName,
      sex: userBase.sex,
      expLevelNum: userOutcome.expLevelNum,
      charmLevelNum: userAsset.charmLevel,
      signature: userBase.signature ?? '',
    }
  }),
)

type Given = Readonly<Partial<Record<'type' | 'option' | 'gId', string>>>

/** What one person can do about another. */
const actions: Record<keyof FollowActions, (from: Account, to: Account, given: Given) => object | void> = {
  add(from, to) {
    if (from.young === 1) throw new Refusal('青少年模式下不能关注别人')
    // A repeated `add` ends here, before it could tell the listeners of follow again or count a
    // second feat.
    if (followedBy(from.uId).has(to.uId)) return
    together(() => {
      follow(from.uId, to.uId)
      addFeat(from, 'followed', { other: to.uId })
    })
  },
  del: (from, to) => unfollow(from.uId, to.uId),
  black: (from, to, { type }) => setBlocked(from.uId, to.uId, oneOf(1, 2)(type) === 1),
  blackstatus: (from, to) => ({ blackStatus: flag(hasBlocked(from.uId, to.uId)) }),
  report(from, to, { option, gId }) {
    // A missing game becomes 0, which picks the reasons for talk.
    const game = numberIn(gId) || 0
    // Options count from 1: option 5 is entry 4. One outside the list finds undefined and is
    // refused below.
    const reason = reportReasons[game ? 'game' : 'talk'][numberIn(option) - 1]
    if (!reason) throw new Refusal('请选择要举报的选项')
    reportPlayer(from, to, { game, reason })
  },
}

/** Whom one asks for help is no friend, and can't be shut out. */
const notForService: string[] = ['add', 'black', 'report']

serve(game.flaction, ({ yUId, actionType = '', ...given }, { account }) => {
  // Only the table's own keys count. A plain lookup would also find inherited names such as
  // `toString` and call them as actions.
  const act = Object.hasOwn(actions, actionType) && actions[actionType as keyof FollowActions]
  if (!act) throw new Refusal('暂不支持该操作')
  const other = whoElse(yUId, account)
  // Unfollowing and asking about a block stay open for the service too.
  if (other.korvaneId === CUSTOMER_SERVICE && notForService.includes(actionType)) throw new Refusal('不能对客服进行该操作')
  // An action without a result of its own answers with an empty object.
  return act(account, other, given) ?? {}
})
