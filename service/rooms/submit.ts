import { game } from '../../protocol/endpoints/game'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { act } from './actions'
import { join, leave, watch } from './coming'
import { type Room, roomOfGame, rooms } from './room'

/** Coming and going; everything else is done inside the room. */
const ways: Record<string, (room: Room, account: Account) => void> = {
  join,
  draveljoin: join,
  joinroom: join,
  spectate: watch,
  leave: (room, { uId }) => leave(room, uId),
  spectateout: (room, { uId }) => leave(room, uId),
}

serve(game.submitAction, (given, { account }) => {
  const { actionType = '', gId } = given
  const room = actionType === 'joinroom' ? rooms.get(Number(given.zId)) : roomOfGame(Number(gId))
  // Whoever wants to leave a room that has closed is out already.
  if (!room && (actionType === 'leave' || actionType === 'spectateout')) return {}
  if (!room) throw new Refusal('房间已解散')
  const way = Object.hasOwn(ways, actionType) ? ways[actionType] : undefined
  const reply = way ? way(room, account) : act(room, account.uId, actionType, given)
  return { ...reply, gId: room.round.gId, zroom: { gId: room.round.gId, backGroundIndex: room.background } }
})
