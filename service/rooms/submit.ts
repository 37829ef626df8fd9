import { game } from '../../protocol/endpoints/game'
import type { Account } from '../accounts/account'
import { serve } from '../api'
import { act } from './actions'
import { join, leave, watch } from './coming'
import { named } from './numbers'
import { personIn, type Room, roomOfGame, rooms } from './room'

/** Coming and going; everything else is done inside the room. */
const ways: Record<string, (room: Room, account: Account) => void> = {
  join,
  draveljoin: join,
  joinroom: join,
  spectate: watch,
  leave: (room, { uId }) => leave(room, uId),
  spectateout: (room, { uId }) => leave(room, uId),
}

serve(game.submitAction, (given, { account }, visit) => {
  const { actionType = '', gId } = given
  const found = actionType === 'joinroom' ? rooms.get(Number(given.zId)) : roomOfGame(Number(gId))
  // Whoever wants to leave a room that has closed, or to leave it twice, is out already.
  if (!(found && personIn(found.round, account.uId)) && (actionType === 'leave' || actionType === 'spectateout')) return {}
  const room = named(found, account, visit, '房间已解散')
  const way = Object.hasOwn(ways, actionType) ? ways[actionType] : undefined
  way?.(room, account)
  const reply = way ? {} : act(room, account.uId, actionType, given)
  return { ...reply, gId: room.round.gId, zroom: { gId: room.round.gId, backGroundIndex: room.background } }
})
