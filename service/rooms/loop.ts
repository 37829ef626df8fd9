import { Refusal } from '../api'
import { whisper } from '../gameChat/whispers'
import { games } from '../games'
import type { Game, Moment, Move, Phase } from '../games/game'
import { STARTING } from '../games/waiting'
import { chance } from '../chance'
import { isOfDisk, onRollback, together } from '../database'
import { settings } from '../settings'
import { report } from '../trouble'
import { changed, openNextGame, type Room, rooms } from './room'
import { settle } from './results'
import { isWaiting, seated } from './seats'
import { note } from './talk'

/** The loop that drives every room's game from phase to phase. */

export const moment = ({ options }: Room, now = Date.now()): Moment => ({
  now,
  after: (seconds) => now + (seconds * 1000) / settings.pace,
  random: chance,
  options,
})

/** Takes the next state of the game, all of it or nothing. When it is over, the room's next game opens. */
function advance(room: Room, game: Game, next: Phase) {
  const { round } = room
  const before = round.phase
  if (next === before) return
  const { news = [], whispers = [], ...phase } = next
  together(() => {
    onRollback(() => (round.phase = before))
    round.phase = phase
    for (const line of news) note(room, line)
    for (const line of whispers) whisper(round, line)
    if (phase.status === game.over) {
      settle(room, game.outcome?.(phase))
      openNextGame(room)
    }
    changed(room)
  })
}

/** A move in a running game. The game knows who may make it, and when. */
export function play(room: Room, seat: number, move: Move) {
  const game = games[room.kind]
  if (!game || isWaiting(room.round) || room.round.phase.status === STARTING) throw new Refusal('现在不能这样做')
  advance(room, game, game.act(room.round.phase, seat, move, moment(room)))
}

function endPhase(room: Room, game: Game, now: Moment) {
  if (room.round.phase.status !== STARTING) return game.tick(room.round.phase, now)
  const seats = seated(room.round).map(({ seat }) => seat)
  return game.start({ seats: seats.sort((a, b) => a - b) }, now)
}

/** Ends a game without a result. Its players go on with the next one. */
export function breakOff(room: Room, why: string) {
  openNextGame(room)
  note(room, { mType: 1, content: why })
  changed(room)
}

/** Ends every phase whose time is up. */
export function beat(now = Date.now()) {
  for (const room of rooms.values()) {
    const { until } = room.round.phase
    const game = games[room.kind]
    if (!game || !until || now < until) continue
    try {
      advance(room, game, endPhase(room, game, moment(room, now)))
    } catch (error) {
      report(`Game ${room.round.gId} in phase ${room.round.phase.status}`, error)
      // With a full disk it waits where it is; a game that broke would never go on.
      if (!isOfDisk(error)) breakOff(room, '上一局出了点问题，提前结束')
    }
  }
}
