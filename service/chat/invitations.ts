import { chat } from '../../protocol/endpoints/chat'
import { roomNames } from '../../protocol/roomNames'
import { roomKinds } from '../../protocol/rooms'
import { reaches } from '../accounts/blocks'
import { areFriends } from '../accounts/friends'
import { Limit } from '../accounts/limits'
import { whoElse } from '../accounts/whoIs'
import { Refusal, serve } from '../api'
import { presentIn } from '../rooms/room'
import { tell } from '../socket'
import { MINUTE } from '../time'
import { ROOM } from './messages'
import { write } from './sending'

/** Every invitation stands in front of whatever the friend is doing. */
const invitations = new Limit(3, MINUTE, '已经邀请过了，等等TA吧')

/** Asks a friend into the room where the player is: at once if they are there, and in the talk for later. */
serve(chat.sendInvitation, ({ game_id, ...given }, { account }) => {
  const { room } = presentIn(game_id, account)
  const friend = whoElse(given.receiver_id, account)
  if (!areFriends(account.uId, friend.uId)) throw new Refusal('只能邀请互相关注的好友')
  const { route, gameType, zType } = roomKinds[room.kind]
  const sent = write(given, account, () => {
    invitations.spend(`${account.uId} ${friend.uId}`)
    return { kind: ROOM, more: { zroom_id: room.zId, game_type: zType === 2 ? 2 : 1, ztype: zType, zroom_game_type: gameType } }
  })
  if (reaches(account, friend)) {
    room.asked = Date.now()
    tell(friend.uId, 'PushNotice', {
      type: 2,
      host_user_id: account.korvaneId,
      host_user_portrait: account.portrait,
      host_user_nick_name: account.nickName,
      host_user_sex: account.sex,
      invite_msg: `邀请你来${roomNames[route]}房间${room.zId}`,
      zroom_id: room.zId,
    })
  }
  return sent
})
