import { lineTypes } from '../../protocol/lines'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { whisper } from '../gameChat/whispers'
import { addFeat } from '../feats/feats'
import { games } from '../games'
import type { Game, Given, Moment, Move, GameState } from '../games/game'
import { chance } from '../chance'
import { isOfDisk, onRollback, together } from '../database'
import { countOf, takeFromBag } from '../goods/bag'
import { sell } from '../money/purchase'
import { settings } from '../settings'
import { report } from '../trouble'
import { changed, onRoomChange, openNextGame, type Room, rooms } from './room'
import { finishGame } from './results'
import { isPlaying, isWaiting, robotSeats, seated } from './seats'
import { note } from './record'

/** The loop that drives every room's game from phase to phase. */

/** How much faster robots play on among themselves, once all people at the table are out. */
const ALONE = 2

function isLeftToRobots({ kind, round }: Room) {
  const people = isPlaying(round) ? seated(round).filter(({ robot }) => !robot) : []
  return people.length > 0 && people.every(({ seat }) => games[kind].isOut?.(round.state, seat))
}

export const moment = (room: Room, now = Date.now()): Moment => {
  const pace = settings.pace * (isLeftToRobots(room) ? ALONE : 1)
  const after = (seconds: number) => now + (seconds * 1000) / pace
  return { now, after, random: chance, options: room.options, robots: robotSeats(room.round) }
}

/** Takes the next state of the game, all of it or nothing. When it is over, the room's next game opens. */
function advance(room: Room, game: Game, next: GameState): object {
  const { round } = room
  const before = round.state
  if (next === before) return {}
  const { lines = [], whispers = [], reply = {}, ...state } = next
  together(() => {
    onRollback(() => (round.state = before))
    round.state = { ...state, began: before.began ?? Date.now() }
    for (const line of lines) note(room, line)
    for (const line of whispers) whisper(round, line)
    const isOver = state.status === game.over
    if (isOver) {
      finishGame(room, game.outcome?.(state))
      openNextGame(room)
    }
    changed(room, !isOver)
  })
  return reply
}

/** What a move is about, without what every call carries. */
const choiceIn = ({ requestId: _id, agreedGold: _gold, uId: _uId, sig: _sig, appSource: _source, timestamp: _time, ...choice }: Given) =>
  choice

/** Makes a move in a running game, which knows who may make it, when, and what they pay for it. */
export function play(room: Room, seat: number, move: Move, payer?: Account): object {
  const game = games[room.kind]
  const { gId, state } = room.round
  if (!isPlaying(room.round)) throw new Refusal('现在不能这样做')
  const next = () => game.act(state, seat, move, moment(room))
  const { requestId, agreedGold } = move.given
  const price = payer && game.price?.(state, seat, move)
  // A repeated request finds its price gone, and its answer kept.
  if (!payer || !(price || requestId)) return advance(room, game, next())
  let paid = state
  const what = ['move', gId, move.name, choiceIn(move.given)]
  const card = price?.card && countOf(payer, price.card) ? price.card : undefined
  const items = price && !card ? [{ price, about: { room: room.zId, move: move.name } }] : []
  return sell(payer, { requestId, agreedGold, reason: 'move', what, items, check: () => void (paid = next()) }, () => {
    if (price) addFeat(payer, 'bought', { move: move.name })
    if (!card) return advance(room, game, paid)
    takeFromBag(payer, card, 1)
    return { ...advance(room, game, paid), cardsLeft: countOf(payer, card) }
  })
}

function endPhase(room: Room, game: Game, now: Moment) {
  if (isPlaying(room.round)) return game.tick(room.round.state, now)
  const seats = seated(room.round).map(({ seat }) => seat)
  return game.start({ seats: seats.sort((a, b) => a - b) }, now)
}

/** Ends a game without a result. Its players go on with the next one. */
export function breakOff(room: Room, why: string) {
  openNextGame(room)
  note(room, { mType: lineTypes.event, content: why })
  changed(room)
}

/** Ends the present phase before its time. */
export function skip(room: Room) {
  const game = games[room.kind]
  if (!isWaiting(room.round)) advance(room, game, endPhase(room, game, moment(room)))
}

function goOnInTime(room: Room, now: number, step: (room: Room, game: Game, now: Moment) => GameState) {
  const game = games[room.kind]
  try {
    advance(room, game, step(room, game, moment(room, now)))
  } catch (error) {
    report(`Game ${room.round.gId} in phase ${room.round.state.status}`, error)
    // With a full disk it waits where it is; a game that broke would never go on.
    if (!isOfDisk(error)) breakOff(room, '上一局出了点问题，提前结束')
  }
}

const wake = ({ round: { state } }: Room, game: Game, now: Moment) => game.wake?.(state, now) ?? state

/** Lets the rules see at once that a robot plays on for somebody. */
export const wakeGame = (room: Room) => goOnInTime(room, Date.now(), wake)

/** Most phases wait for somebody: the clock looks at the others alone, and at what has just changed. */
const clocked = new Set(rooms.values())
onRoomChange((room) => void clocked.add(room))

/** Ends every phase whose time is up, and tells the rules when time alone has changed something. */
export function beat(now = Date.now()) {
  for (const room of clocked) {
    const { until, wakes } = room.round.state
    if (!(until || wakes) || rooms.get(room.zId) !== room) clocked.delete(room)
    else if (until && now >= until) goOnInTime(room, now, endPhase)
    else if (wakes && now >= wakes) goOnInTime(room, now, wake)
  }
}
