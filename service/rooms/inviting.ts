/*
 * Sends a friend who is online a notice that invites them to the room where the player is. The
 * game must be one the player is present in, and the friendship is checked before anything is
 * sent.
 */
import { chat } from '../../protocol/endpoints/chat'
import { roomKinds } from '../../protocol/rooms'
import { findAccount } from '../accounts/account'
import { areFriends } from '../accounts/friends'
import { Limit } from '../accounts/limits'
import { Refusal, serve } from '../api'
import { tell } from '../socket'
import { MINUTE } from '../time'
import { presentIn } from './room'

/** Every invitation stands in front of whatever the friend is doing. */
const invitations = new Limit(3, MINUTE, '已经邀请过了，等等TA吧')

/** Asks a friend into the room where the player is. */
serve(chat.sendInvitation, ({ receiver_id, game_id }, { account }) => {
  const { room } = presentIn(game_id, account)
  const friend = findAccount('korvaneId', Number(receiver_id))
  if (!friend || !areFriends(account.uId, friend.uId)) throw new Refusal('只能邀请互相关注的好友')
  // Counted for each pair in one direction, so inviting one friend uses up nothing for another. It
  // comes before the sending: an invitation to somebody offline counts too.
  invitations.spend(`${account.uId} ${friend.uId}`)
  const heard = tell(friend.uId, 'PushNotice', {
    type: 2,
    host_user_portrait: account.portrait,
    host_user_nick_name: account.nickName,
    host_user_sex: account.sex,
    invite_msg: `邀请你来${roomKinds[room.kind].name}房间${room.zId}`,
    zroom_id: room.zId,
  })
  if (!heard) throw new Refusal('好友现在不在线，把链接发给TA吧')
  return {}
})
