import { ASSISTANT } from '../../protocol/people'
import { LEADER, roomKinds } from '../../protocol/rooms'
import { accountOf } from '../accounts/account'
import { chance } from '../chance'
import { memoryOf, write } from '../gameChat/partners'
import { games } from '../games'
import type { Game, Given } from '../games/game'
import { settings } from '../settings'
import { attempt } from '../trouble'
import { idleRobot } from '../world/people'
import { act } from './actions'
import { join, leave } from './coming'
import { moment, play } from './loop'
import { say } from './record'
import { changed, enter, type Room, type Round, rooms } from './room'
import {
  freeSeat,
  isHurried,
  isParty,
  isPlaying,
  isReady,
  isSeated,
  isWaiting,
  lacksLeader,
  missing,
  players,
  robotSeats,
  robotToGo,
  seated,
  watching,
  whoSits,
} from './seats'

/** Robots fill the seats of rooms that wait for players, and play like everybody else. */

const isPerson = ({ robot }: { robot: boolean }) => !robot

/** Who watches may want to play the next game: robots leave them a seat, where a game can do without it. */
const keepsSeat = ({ size, kind, round }: Room) => size > roomKinds[kind].players.min && watching(round).some(isPerson)
/** No robot sits where a person would like to, or where the chosen edition has no role for it. */
const limit = (room: Room) => Math.min(room.size - Number(keepsSeat(room)), games[room.kind].most?.(room.options) ?? room.size)
/** A table that somebody leads is no fun when it is full of robots. */
const COMPANY = 8
const enough = (room: Room) => Math.min(limit(room), roomKinds[room.kind].leader ? COMPANY : room.size)
/** Beyond this robots make room again, as friends come. Whoever tries a room out alone may have it full of them. */
const most = (room: Room) =>
  seated(room.round).filter(isPerson).length > 1 ? Math.min(limit(room), Math.max(enough(room), room.lively)) : limit(room)

/** Nobody new has come for so long. In a hurry people wait a third of it. */
function hasWaited(room: Room, seconds: number, now: number) {
  const { people, state } = room.round
  const last = Math.max(state.since, ...people.map(({ since }) => since))
  return now - last > ((isHurried(room) ? seconds / 3 : seconds) * 1000) / settings.pace
}

/** The first one comes after a while without anybody new, the next ones sooner. A private room is for friends. */
function wantsRobot(room: Room, now: number) {
  const people = room.round.people
  if (!settings.robots || room.private || !people.some((person) => isPerson(person) && isSeated(person))) return false
  if (freeSeat(room) === undefined || players(room.round).length >= enough(room)) return false
  return hasWaited(room, people.some(({ robot }) => robot) ? settings.robots / 3 : settings.robots, now)
}

/** As long as it takes to read an invitation and to come: people don't get faster where games do. */
const ON_THE_WAY = 40_000

/** A friend was asked, and nobody has come since. */
const awaitsFriend = ({ asked, round }: Room, now: number) =>
  asked !== undefined && now - asked < ON_THE_WAY && !round.people.some((person) => isPerson(person) && person.since > asked)

/** People look at how the last game ended, read what really happened in it, and may leave, before the next one begins by itself. However fast games run, nobody reads faster than that. */
const BREAK = Math.max(20_000, 40_000 / settings.pace)

/** A robot that leads starts for all, and a room in a hurry needs nobody to; but no game begins for people who are away. */
function startsItself(room: Room, now: number) {
  const { last, earlier, host, round } = room
  const people = seated(round).filter(isPerson)
  if (people.length > 0 && people.every(({ offline }) => offline)) return false
  if (!isHurried(room)) return round.people.some(({ uId, robot }) => robot && uId === host)
  // Of the last game a restart leaves only the number.
  const isFirst = !last && !earlier.length
  return hasWaited(room, settings.robots, now) && (isFirst || now - round.state.since > BREAK)
}

/** What the robots of a waiting room do: come, get ready, and start when nobody else has to. */
function prepare(room: Room, now: number) {
  const leader = isParty(room) && whoSits(room.round, LEADER)
  if (leader && leader.robot) leave(room, leader.uId)
  if (wantsRobot(room, now)) join(room, idleRobot(seated(room.round)))
  const spare = players(room.round).length > most(room) && robotToGo(room)
  if (spare) leave(room, spare.uId)
  const late = seated(room.round).find((person) => person.robot && !isReady(room, person))
  if (late) return act(room, late.uId, 'ready', {})
  if (awaitsFriend(room, now)) return
  if (startsItself(room, now) && players(room.round).length >= enough(room) && !missing(room)) act(room, room.host, 'dravelstart', {})
}

/** Since when a story waits for somebody to tell it. */
const untold = new WeakMap<Round, number>()
const [SOON, FOR_PEOPLE] = [5000, 45_000]

/** Whoever watches may go on with the story; where nobody wants to, a robot does. After the game the place is free again. */
function lead(room: Room, now: number) {
  const since = untold.get(room.round) ?? now
  untold.set(room.round, since)
  if (!settings.robots || now - since < (watching(room.round).some(isPerson) ? FOR_PEOPLE : SOON) / settings.pace) return
  Object.assign(enter(room, idleRobot(seated(room.round))), { seat: LEADER, ready: true })
  changed(room)
}

/** What robots do beside the moves of a game. */
const words: Record<string, (room: Room, seat: number, given: Given) => void> = {
  say: (room, seat, { text = '' }) => say(room, accountOf(whoSits(room.round, seat)!.uId)!, text),
  write: (room, seat, { to, text = '' }) => write(room, seat, Number(to), text),
}

function takePart(room: Room, game: Game) {
  const robots = robotSeats(room.round)
  for (const seat of game.partners ? [...robots, ASSISTANT] : robots) {
    // Nobody thinks equally fast.
    if (chance() > 0.4 || isWaiting(room.round)) continue
    attempt(`A robot in room ${room.zId}`, () => {
      const move = game.robot(room.round.state, seat, moment(room), memoryOf(room, seat))
      const utter = move && words[move.name]
      if (utter) utter(room, seat, move.given)
      else if (move) play(room, seat, move)
    })
  }
}

/** Lets the robots of all rooms do something: once a second, or faster where games run faster. */
export function letRobotsAct(now = Date.now()) {
  for (const room of rooms.values()) {
    if (isWaiting(room.round)) attempt(`Room ${room.zId} while it waits`, () => prepare(room, now))
    else if (isPlaying(room.round)) {
      if (lacksLeader(room)) attempt(`Room ${room.zId} without a storyteller`, () => lead(room, now))
      else untold.delete(room.round)
      takePart(room, games[room.kind])
    }
  }
}
