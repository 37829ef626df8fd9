import { accountOf } from '../accounts/account'
import { Refusal } from '../api'
import { games } from '../games'
import { settings } from '../settings'
import { idleRobot } from '../world/people'
import { act } from './actions'
import { join } from './coming'
import { kinds } from './kinds'
import { moment, play } from './loop'
import { type Room, rooms } from './room'
import { freeSeat, isReady, isSeated, isWaiting, missing, players, seated } from './seats'

/** Robots fill the seats of rooms that wait for players, and play like everybody else. */

const isPerson = ({ robot }: { robot: boolean }) => !robot

const enough = (room: Room) => Math.min(room.size, kinds[room.kind].company ?? room.size)

/** The first one comes after a while without anybody new, the next ones sooner. A private room is for friends. */
function wantsRobot(room: Room, now: number) {
  const people = room.round.people
  if (!settings.robots || room.private || !people.some((person) => isPerson(person) && isSeated(person))) return false
  if (freeSeat(room) === undefined || players(room.round).length >= enough(room)) return false
  const last = Math.max(room.round.phase.since, ...people.map(({ since }) => since))
  const wait = people.some(({ robot }) => robot) ? settings.robots / 3 : settings.robots
  return now - last > (wait * 1000) / settings.pace
}

/** What the robots of a waiting room do: come, get ready, and start when one of them leads. */
function prepare(room: Room, now: number) {
  if (wantsRobot(room, now)) join(room, idleRobot())
  const late = seated(room.round).find((person) => person.robot && !isReady(room, person))
  if (late) return act(room, late.uId, 'ready', {})
  const host = accountOf(room.host)
  if (host?.robot && games[room.kind] && players(room.round).length >= enough(room) && !missing(room)) act(room, host.uId, 'dravelstart', {})
}

function takePart(room: Room) {
  const game = games[room.kind]
  for (const { robot, seat } of game ? seated(room.round) : []) {
    // Nobody thinks equally fast.
    const move = robot && Math.random() < 0.4 ? game!.robot(room.round.phase, seat, moment()) : undefined
    if (move) play(room, seat, move)
    if (isWaiting(room.round)) return
  }
}

/** Once a second, or faster where games run faster. */
export function letRobotsAct(now = Date.now()) {
  for (const room of rooms.values()) {
    try {
      if (isWaiting(room.round)) prepare(room, now)
      else takePart(room)
    } catch (error) {
      // A robot may want what it can't have, as people do.
      if (!(error instanceof Refusal)) console.error(`Robots of room ${room.zId}`, error)
    }
  }
}
