/*
 * Turns the storyteller's requests into moves of the game or changes to the room's options. Moves
 * in a running game find their room by `gId` and go through `act`; the other requests name a `zId`
 * and pass `hosted` first. Choosing a script fills the options from which roles are later drawn,
 * and a separate request deals them.
 */
import type { Endpoint } from '../../protocol/endpoint'
import { game } from '../../protocol/endpoints/game'
import { gameB } from '../../protocol/endpoints/gameB'
import { myCommon } from '../../protocol/endpoints/myCommon'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { chance } from '../chance'
import { chosen, chosenRoles } from '../catalogue/editions'
import { roleOf } from '../catalogue/roles'
import { offeredEdition, playEdition } from '../catalogue/shelf'
import { SETUP } from '../games/dravel/phases'
import { draw } from '../games/town/counts'
import { act } from './actions'
import { hosted } from './hosting'
import { changed, type Room, roomOfGame } from './room'
import { isWaiting } from './seats'

/** What a storyteller asks of the room, each at an address of its own. The game decides whether it may be. */

const moves: [Endpoint<never, object>, name: string][] = [
  [gameB.dravel_status_switch, 'switch'],
  [gameB.dravel_set_executed, 'execute'],
  [gameB.dravel_launchnomination, 'launch'],
  [gameB.dravel_realnomination, 'nominate'],
  [gameB.dravel_join_sub_channel, 'whisper'],
  [game.dravelSetDie, 'kill'],
  [game.dravelSetStopVote, 'stopvote'],
  [game.dravelOver, 'end'],
]

for (const [endpoint, name] of moves) {
  serve(endpoint as Endpoint<{ gId: number }, object>, (given, { account }) => {
    const room = roomOfGame(Number(given.gId))
    // A request for an earlier game must not touch the one now in the room. A `gId` that is no
    // number is refused as well, since NaN equals nothing.
    if (!room || room.round.gId !== Number(given.gId)) throw new Refusal('这局游戏已经结束')
    act(room, account.uId, name, given)
    return {}
  })
}

/** Until the roles are dealt, the storyteller may choose another script. */
function hostedBeforeDeal(zId: string | undefined, account: Account): Room {
  const room = hosted(zId, account)
  if (!isWaiting(room.round) && room.round.phase.status !== SETUP) throw new Refusal('游戏中无法更换剧本')
  return room
}

serve(myCommon.setedition, ({ zId, edition_id }, { account }) => {
  const room = hostedBeforeDeal(zId, account)
  const edition = offeredEdition(Number(edition_id))
  if (!edition) throw new Refusal('没有找到这个剧本')
  Object.assign(room.options, chosen(edition))
  playEdition(account.uId, edition.id)
  changed(room)
  return {}
})

const MOST_FABLED = 3

// No phase is checked here, unlike for the script. The text '3,,7' becomes 3 and 7. Ids are
// counted before unknown ones are dropped, so four are refused even if one names no role.
serve(gameB.set_fabled, ({ zId, fabled_ids = '' }, { account }) => {
  const room = hosted(zId, account)
  const ids = fabled_ids.split(',').filter(Boolean).map(Number)
  if (ids.length > MOST_FABLED) throw new Refusal('传奇角色最多设置三个')
  room.options.fabledIds = String(ids.filter(roleOf))
  changed(room)
  return {}
})

// Only proposes roles: nothing is kept in the room, and a new request draws again.
serve(game.dravelRoleRandom, ({ zId, nums }, { account }) => {
  const room = hostedBeforeDeal(zId, account)
  const picked = draw(Number(nums), chosenRoles(room.options), chance)
  if (!picked) throw new Refusal('这个剧本的角色不够这么多人玩，请换一个剧本')
  return { roleConfig: picked.map(({ id }) => id) }
})

// Everything but `zId` is handed on unchecked by this handler, as the content of the `deal` move;
// `act` receives it like the moves above.
serve(myCommon.changedravelrealroomrole, ({ zId, ...roles }, { account }) => {
  act(hosted(zId, account), account.uId, 'deal', roles)
  return {}
})
