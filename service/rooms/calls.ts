import type { Endpoint } from '../../protocol/endpoint'
import type { AccountId } from '../../protocol/records'
import { WATCHING } from '../../protocol/rooms'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { memoryOf } from '../gameChat/partners'
import { games } from '../games'
import type { Addressed, Game, Given } from '../games/game'
import { act } from './actions'
import { endedFor, finishedFor } from './ended'
import { led } from './hosting'
import { moment } from './loop'
import { changed, personIn, presentIn, type Room, roomOfGame, rooms, roundOf } from './room'
import { isPlaying } from './seats'

/** Addresses that belong to games. Each room answers them as its own game says. */

const pathOf = ({ path }: Endpoint<never, unknown>) => path.replace(/^\//, '')

/** What a game does at an address, if anything. */
function at<Answer>(table: Addressed<Answer> | undefined, path: string): Answer {
  const found = table?.find(([endpoint]) => pathOf(endpoint) === path)
  if (!found) throw new Refusal('这个房间里不能这样做')
  return found[1]
}

/** Phones name the game that is on, or the room. Who isn't there can't tell a private room from none. */
function roomAsked({ gId, zId }: Given, uId: AccountId): Room {
  const room = gId === undefined ? rooms.get(Number(zId)) : roomOfGame(Number(gId))
  if (!room || !personIn(room.round, uId) || (gId !== undefined && room.round.gId !== Number(gId))) throw new Refusal('这局游戏已经结束')
  return room
}

type Answer = (path: string, given: Given, account: Account) => unknown

const move: Answer = (path, given, { uId }) => {
  const room = roomAsked(given, uId)
  return act(room, uId, at(games[room.kind].calls, path) || (given.actionType ?? ''), given)
}

const read: Answer = (path, given, account) => {
  const gId = given.gameId ?? given.gId
  const { room } = presentIn(gId, account)
  // In the game before, somebody else may have sat there.
  const round = roundOf(room, Number(gId))
  const seat = personIn(round, account.uId)?.seat ?? WATCHING
  return at(games[room.kind].reads, path)(
    isPlaying(round) ? round.state : undefined,
    seat,
    moment(room),
    memoryOf({ ...room, round }, seat),
  )
}

const choose: Answer = (path, given, account) => {
  const room = led(Number(given.zId), account)
  const { options, answer = {} } = at(games[room.kind].choices, path)(given, { state: room.round.state, host: account.uId }, moment(room))
  if (options) {
    Object.assign(room.options, options)
    changed(room)
  }
  return answer
}

const tell: Answer = (path, given, account) => {
  const found = finishedFor(account, Number(given.gameId ?? given.gId))
  return at(games[found.kind].results, path)(endedFor(account, found))
}

const answered = new Set<string>()

function open(table: Addressed<unknown> = [], answer: Answer) {
  for (const [endpoint] of table) {
    const path = pathOf(endpoint)
    if (answered.has(path)) continue
    answered.add(path)
    serve(endpoint as Endpoint<object, unknown>, (given, { account }) => answer(path, given, account))
  }
}

/** Gives the addresses of a game to its rooms. */
export function openCalls({ calls, reads, choices, results }: Game) {
  open(calls, move)
  open(reads, read)
  open(choices, choose)
  open(results, tell)
}
Object.values(games).forEach(openCalls)
