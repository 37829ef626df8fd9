/*
 * Two requests are answered with pages of room cards, and both go through one filter over the
 * shared map of rooms. It drops private and hostless rooms, splits the others by whether the
 * viewer follows anybody there, sorts them and cuts out a page. Cards are made after the cut, so
 * accounts are looked up for the rooms of one page. The second request admits parties alone and
 * adds fields to each card.
 */
import { game } from '../../protocol/endpoints/game'
import { leisure } from '../../protocol/endpoints/leisure'
import type { RoomCard } from '../../protocol/records'
import { roomNames } from '../../protocol/roomNames'
import { roomKinds } from '../../protocol/rooms'
import { type Account, accountOf } from '../accounts/account'
import { followedBy } from '../accounts/follows'
import { flag, serve } from '../api'
import { onPage, pageAsked } from '../pages'
import { warmestFirst } from './finding'
import { type Room, rooms } from './room'
import { heat, isParty, isWaiting, players } from './seats'

/** The lists of rooms that everybody may join: those with friends, and all others. */

function cardOf(room: Room): RoomCard {
  const host = accountOf(room.host)
  const { route, gameType, zType } = roomKinds[room.kind]
  return {
    game_id: room.round.gId,
    zroom_id: room.zId,
    game_type: gameType,
    ztype: zType,
    source: 0,
    name: roomNames[route],
    status: flag(!isWaiting(room.round)),
    player_num: players(room.round).length,
    zroom_player_limit: room.size,
    host_user_info: {
      portrait: host?.portrait ?? '',
      nick_name: host?.nickName ?? '',
      sex: host?.sex ?? 0,
      equipAvatarFrame: host?.frame ?? '',
    },
  }
}

const PAGE = 20
function list(viewer: Account, friends: boolean, page: string | undefined, fits: (room: Room) => boolean = () => true): Room[] {
  const follows = followedBy(viewer.uId)
  const withFriends = ({ round }: Room) => round.people.some(({ uId }) => follows.has(uId))
  // Comparing with the flag, not merely testing it, puts a fitting room in exactly one of the two
  // lists: a single followed person, even one who just watches, takes it out of the other.
  const found = [...rooms.values()].filter((room) => !room.private && room.host && fits(room) && withFriends(room) === friends)
  return onPage(warmestFirst(found), pageAsked(page, undefined, PAGE))
}

// Anything but the text '1', also nothing at all, asks for the rooms without friends.
serve(game.checkFriendKorvane, ({ firendStatus, page }, { account }) => ({
  zroomList: list(account, firendStatus === '1', page).map(cardOf),
}))

serve(leisure.Amuseroomlist, ({ firendStatus, page }, { account }) => ({
  zroomList: list(account, firendStatus === '1', page, isParty).map((room) => ({
    ...cardOf(room),
    roomPic: accountOf(room.host)?.portrait ?? '',
    roomName: roomNames[roomKinds[room.kind].route],
    hotPoint: heat(room),
    userCount: room.round.people.length,
  })),
}))
