import { lineTypes } from '../../protocol/lines'
import type { AccountId } from '../../protocol/records'
import { roomKinds, WATCHING } from '../../protocol/rooms'
import { STARTING, WAITING } from '../../protocol/games/phases'
import { games } from '../games'
import { waiting } from '../games/waiting'
import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { chance } from '../chance'
import { onRollback, row, run, upgrade } from '../database'
import { HOUR } from '../time'
import { attempt } from '../trouble'
import { lastAwake } from './awake'
import type { Person, Room, Round } from './model'
import { forgetRoom, save, savedRooms } from './saved'

export type { FeedItem, Person, Room, Round } from './model'

export const rooms = new Map<number, Room>()
const byGame = new Map<number, Room>()
const places = new Map<AccountId, Room>()

/** Where somebody is. Nobody is in two rooms. */
export const placeOf = (uId: AccountId) => places.get(uId)
export const personIn = (round: Round, uId: AccountId) => round.people.find((person) => person.uId === uId)
/** The room of a game: the one that is on, or one of those before it. */
export const roomOfGame = (gId: number) => byGame.get(gId)
const gamesOf = ({ round, last, earlier }: Room) => [round.gId, ...(last ? [last.gId] : []), ...earlier]

/** The round that a phone means by a game id. An older game stands for the last one, which leads on to the next; any other id for the one that is on. */
export const roundOf = ({ earlier, last, round }: Room, gId: number) =>
  last && gId !== round.gId && (gId === last.gId || earlier.includes(gId)) ? last : round
/** The id of the game to which a phone with an older one should move on; 0 where it has the present one. */
export const leadsOn = (room: Room, gId: number) => (gId !== room.round.gId && gamesOf(room).includes(gId) ? room.round.gId : 0)

/** The room of a game for somebody who is there, with their place in it. */
export function presentIn(gId: string | number | undefined, { uId }: Account): { room: Room; person: Person } {
  const room = roomOfGame(Number(gId))
  const person = room && personIn(room.round, uId)
  if (!room || !person) throw new Refusal('你不在这个房间')
  return { room, person }
}

const listeners: ((room: Room) => void)[] = []
/** Tells whenever something in a room changed: who is there, a setting, the phase. */
export const onRoomChange = (listener: (room: Room) => void) => void listeners.push(listener)

/** Saves a room and tells of its change: everything that changes one ends here, and is on the disk before anybody is told. `isOfGame` says that only its game has gone on. */
export function changed(room: Room, isOfGame = false) {
  room.version++
  if (!isOfGame) room.around = room.version
  save(room, isOfGame)
  for (const listener of listeners) listener(room)
}

/**
 * The number of the next line, gift or comment. What is for some seats alone comes between two numbers:
 * a missing one would tell all others that there was something.
 */
export const nextMId = (room: Room, { to }: { to?: unknown } = {}) =>
  (room.lastMId = to ? room.lastMId + 2 ** -10 : Math.floor(room.lastMId) + 1)

/**
 * Game ids follow the clock. The last one is kept, so that none comes twice, not even when the clock is set back before a restart:
 * private talks and results of the game that had it would be open to others.
 */
upgrade('gameIds', 'create table gameIds (last integer not null); insert into gameIds values (unixepoch())')
if (!row('select 1 from gameIds')) run('insert into gameIds values (unixepoch())')
const newGameId = () =>
  row<{ last: number }>('update gameIds set last = max(last + 1, ?) returning last', Math.floor(Date.now() / 1000))!.last

/** A number that players can type: four digits. */
function newNumber() {
  if (rooms.size >= 9000) return undefined
  let number: number
  do number = 1000 + Math.floor(chance() * 9000)
  while (rooms.has(number))
  return number
}

/** How a room begins. One that an older version of the app has written may lack some of it. */
const plain = () => ({
  lively: 0,
  private: false,
  background: 1,
  notice: '',
  options: {},
  earlier: [],
  feed: [],
  lastMId: 0,
  removed: {},
  version: Date.now(),
  around: 0,
})
const newRound = (people: Person[] = []): Round => ({ gId: newGameId(), state: waiting(Date.now()), people, record: [] })

export function openRoom(given: Pick<Room, 'kind' | 'size'> & { lively?: number }): Room | undefined {
  const zId = newNumber()
  if (!zId) return undefined
  const room: Room = Object.assign(plain(), {
    private: Boolean(roomKinds[given.kind].secluded),
    host: '',
    ...given,
    zId,
    round: newRound(),
  })
  rooms.set(zId, room)
  byGame.set(room.round.gId, room)
  return room
}

export function closeRoom(room: Room) {
  for (const { uId } of room.round.people) places.delete(uId)
  for (const gId of gamesOf(room)) byGame.delete(gId)
  rooms.delete(room.zId)
  forgetRoom(room)
  room.version++
  for (const listener of listeners) listener(room)
}

export function newcomer(uId: AccountId, robot: boolean): Person {
  const now = Date.now()
  return { uId, robot, seat: WATCHING, ready: false, since: now, seen: now, offline: false, muted: false }
}

/** Lets somebody in, to watch at first. */
export function enter(room: Room, { uId, robot }: Pick<Account, 'uId' | 'robot'>): Person {
  const person = newcomer(uId, Boolean(robot))
  room.round.people.push(person)
  places.set(uId, room)
  delete room.removed[uId]
  return person
}

/** How many of those whom it put out a room remembers. Whoever is forgotten hears of a long absence. */
const REMEMBERED = 50

/** Takes somebody out, and remembers why if it was not their own wish. */
export function exit(room: Room, uId: AccountId, reason?: number) {
  if (reason) room.removed = Object.fromEntries([...Object.entries(room.removed).slice(1 - REMEMBERED), [uId, reason]])
  room.round.people = room.round.people.filter((person) => person.uId !== uId)
  places.delete(uId)
}

/**
 * Everybody where they were, and nothing held against them. `assign` gives all of them one shape, which `{ ...person, more }` doesn't:
 * thousands of people are looked through every second, and the engine does that many times faster when they are alike.
 */
const forNextGame = (people: Person[]): Person[] =>
  people.map((person) => Object.assign({}, person, { ready: false, muted: false, seesRoles: false, away: 0, wasMissed: false }))

/** How many older games a room is still found by: those of an evening. */
const EVENING = 10

/** Opens the room's next game, with everybody where they were. The old one stays readable until the one after. */
export function openNextGame(room: Room) {
  const { earlier, last, round } = room
  const before = gamesOf(room)
  onRollback(() => {
    byGame.delete(room.round.gId)
    Object.assign(room, { earlier, last, round })
    for (const gId of before) byGame.set(gId, room)
  })
  room.earlier = before.slice(1, 1 + EVENING)
  for (const gId of before.slice(1 + EVENING)) byGame.delete(gId)
  room.last = round
  room.round = newRound(forNextGame(round.people))
  byGame.set(room.round.gId, room)
}

/** Silence after which a place is free again. A running game keeps it. */
export const GONE = 180_000

/** Whoever had a turn when the service stopped still has so long for it, once phones have found their way back. */
const REST_OF_TURN = 15_000

/** When a phase ends now. Meanwhile the clock may also have been set back: nobody waits longer than the whole of it. */
function newEnd({ since, until }: Round['state'], now: number) {
  const whole = until - since
  return until && now + Math.min(whole, Math.max(until - now, REST_OF_TURN))
}

/** Nothing would ever end a phase that the game doesn't know. */
const isLost = ({ kind, round: { state } }: Room) => ![WAITING, STARTING].includes(state.status) && !(state.status in games[kind].phases)

/** Nobody waits so long for the service to come back: the next day they would find themselves held by the game of last night. */
const isEveningOver = Date.now() - lastAwake > 2 * HOUR

/** Rooms go on where they were when the service stopped, or begin anew where they can't. Nobody grew more silent while it was. */
function reopen(saved: Room) {
  const now = Date.now()
  const { gId, state, record = [] } = saved.round
  if (!Object.hasOwn(roomKinds, saved.kind)) throw new Error(`No room is of kind ${saved.kind}`)
  // The next game of every room follows the last id.
  if (!Number.isSafeInteger(gId)) throw new Error(`No game has the id ${gId}`)
  run('update gameIds set last = max(last, ?)', gId)
  // A room that waits holds nobody.
  const isOver = isEveningOver && state.status !== WAITING
  // Who was away has a moment to come back, too; and so has everybody after a night.
  const people = saved.round.people.map(({ silent, ...person }) => {
    const away = silent ?? (isOver && !person.robot ? GONE : 0)
    return Object.assign(person, { seen: now - Math.max(0, away - REST_OF_TURN), offline: away > 0 })
  })
  // Versions and lines go on above everything that was told before, also when the clock was set back meanwhile.
  const lastMId = Math.max(now, Math.ceil(record.at(-1)?.mId ?? 0))
  const room: Room = Object.assign(plain(), saved, { version: lastMId, lastMId, last: undefined })
  if (isLost(saved) || isOver) {
    room.earlier = [gId, ...room.earlier]
    room.round = newRound(forNextGame(people))
    // Whoever still looks at the room reads why it waits.
    const why = { mType: lineTypes.event, content: '服务重启，上一局提前结束' }
    room.round.record = [{ ...why, mId: nextMId(room), mRound: room.round.state.round, since: room.version }]
  } else room.round = { gId, state: { ...state, until: newEnd(state, now) }, people, record }
  for (const { uId } of people) places.set(uId, room)
  for (const id of gamesOf(room)) byGame.set(id, room)
  rooms.set(room.zId, room)
}
for (const { zId, read } of savedRooms()) {
  // One that can't be read stays closed, and on the disk until another room gets its number.
  attempt(`Room ${zId} can't be read:`, () => reopen(read()))
}
