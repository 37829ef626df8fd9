import { STARTING, WAITING } from '../../protocol/games/phases'
import { LEADER, roomKinds, WATCHING } from '../../protocol/rooms'
import { settings } from '../settings'
import type { Person, Room, Round } from './room'

/** Rules of sitting: who may sit where, who follows the host, when a game can start. */

export const isWaiting = (round: Round) => round.state.status === WAITING
/** Whether this is a room of friends: anybody may lead, people change places as they like, and the game goes on when its storyteller leaves. */
export const isParty = ({ kind }: Pick<Room, 'kind'>) => roomKinds[kind].leader === 'anybody'
/** Whether the game's own phases have begun. */
export const isPlaying = (round: Round) => round.state.status > STARTING
export const isSeated = (person: Person) => person.seat !== WATCHING

/** Whether the host took the word from somebody. Whoever leads has it at all times, or nobody would hear the story. */
export const isMuted = ({ muted, seat }: Person) => muted && seat !== LEADER

/** How long the others have seen that somebody was away from this game, in milliseconds. */
export const timeAway = ({ state: { began } }: Round, { offline, seen, away = 0 }: Person, now: number) =>
  offline && began ? away + now - Math.max(seen, began) : away

export const seated = (round: Round) => round.people.filter(isSeated)
/** The seats on which robots play. */
export const robotSeats = (round: Round) => seated(round).flatMap(({ robot, seat }) => (robot ? seat : []))
export const watching = (round: Round) => round.people.filter((person) => !isSeated(person))
/** Those at the table: everybody who plays, without the storyteller. */
export const players = (round: Round) => round.people.filter(({ seat }) => seat !== WATCHING && seat !== LEADER)

export const whoSits = (round: Round, seat: number) => round.people.find((person) => person.seat === seat)

/** How many people are here now, robots aside. */
export const peopleIn = ({ round }: Room) => round.people.filter(({ robot, offline }) => !robot && !offline).length
/** How much is going on in a room. People count for more than robots. */
export const heat = (room: Room) => room.round.people.length * 10 + peopleIn(room) * 100

/** The seats behind the room's size. */
export const lockedSeats = (room: Room) => Array.from({ length: roomKinds[room.kind].table - room.size }, (_, index) => room.size + index)

export function canSit(room: Room, seat: number) {
  const exists = seat === LEADER ? isParty(room) : Number.isInteger(seat) && seat >= 0 && seat < room.size
  return exists && !whoSits(room.round, seat)
}

/** Whether a story among friends waits for somebody to go on with it, as its storyteller has gone. */
export const lacksLeader = (room: Room) => isParty(room) && !whoSits(room.round, LEADER)

/** Whether somebody can leave now. A running game holds its players, but a story among friends goes on without its storyteller. */
export const mayGo = (room: Room, person: Person) => isWaiting(room.round) || !isSeated(person) || (person.seat === LEADER && isParty(room))

export function freeSeat(room: Room): number | undefined {
  for (let seat = 0; seat < room.size; seat++) if (!whoSits(room.round, seat)) return seat
  return undefined
}

/** A robot that makes room when somebody comes to a full table. */
export const robotToGo = (room: Room) => players(room.round).findLast(({ robot, uId }) => robot && uId !== room.host)

const rank = ({ robot, offline }: Person) => Number(robot) * 2 + Number(offline)
/** Who leads when the host has gone: people before robots, present before absent, then who came first. Nobody while nobody sits. */
export const nextHost = (round: Round): Person | undefined => seated(round).sort((a, b) => rank(a) - rank(b) || a.since - b.since)[0]

/** Hands the room over. Where the host is the storyteller, the two change seats. */
export function makeHost(room: Room, next: Person) {
  const before = room.round.people.find(({ uId }) => uId === room.host)
  if (roomKinds[room.kind].leader === 'host') {
    if (before && before !== next) before.seat = next.seat
    next.seat = LEADER
  }
  if (before) before.ready = false
  room.host = next.uId
}

export const isHurried = ({ kind, private: isPrivate }: Room) => Boolean(roomKinds[kind].hurried && !isPrivate)

/** Whether somebody is ready. Those who start and lead never have to say so, and in a hurry nobody has to. */
export const isReady = (room: Room, person: Person) => person.ready || person.uId === room.host || person.seat === LEADER || isHurried(room)

/** Why the game can't start yet, if so. Who is away doesn't count. */
export function missing(room: Room): string | undefined {
  const { players: limits, leader } = roomKinds[room.kind]
  const present = seated(room.round).filter(({ offline }) => !offline)
  const table = present.filter(({ seat }) => seat !== LEADER)
  // Where nobody wants to lead, a robot does.
  if (leader && table.length === present.length && !(leader === 'anybody' && settings.robots)) return '还没有说书人'
  if (table.length < limits.min) return `至少需要${limits.min}名玩家`
  if (!present.every((person) => isReady(room, person))) return '有玩家未准备'
  return undefined
}

/** Sets how many play. Who sat behind the new end moves up. */
export function resize(room: Room, size: number) {
  room.size = size
  for (const person of players(room.round).sort((a, b) => a.seat - b.seat)) if (person.seat >= size) person.seat = freeSeat(room)!
}
