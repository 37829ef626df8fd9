/*
 * Checks how a room takes people in, seats them, starts and runs a game, and copes with robots,
 * absence and a moving clock. A typical case opens a room through `table`, changes it with `join`,
 * `act` or `switchTo`, and reads the result from the room itself or from the status that `look`
 * parses. No case waits for real time: `letRobotsAct`, `beat`, `rollCall` and `keepTime` are
 * handed the moment they should act for. The map of rooms, the table of games and the clock are
 * shared by all cases, so a case that alters the clock or a game affects those after it.
 */
import { afterEach, describe, expect, it, vi } from 'vitest'
import { LEADER, type RoomTypeCode, WATCHING } from '../../protocol/rooms'
import type { RoomStatus } from '../../protocol/status'
import { type Account, createAccount } from '../accounts/account'
import { follow } from '../accounts/follows'
import { Refusal } from '../api'
import { games } from '../games'
import type { Game, GameState } from '../games/game'
import { act } from './actions'
import { join, leave, watch } from './coming'
import { passDoor } from './door'
import { setSize } from './hosting'
import { lookElsewhere } from './elsewhere'
import { create, createOwn } from './finding'
import { keepTime } from './clock'
import { beat } from './loop'
import { rollCall } from './presence'
import { letRobotsAct } from './robots'
import { personIn, placeOf, type Room, rooms } from './room'
import { isWaiting, players, whoSits } from './seats'
import { kindMeant, switchTo } from './switching'
import { statusText } from './texts'
import { see } from './view'

/**
 * `more` is spread last, so a case can override even `registered`, as the one without a name does.
 */
const player = (nickName: string, more: Partial<Account> = {}) => createAccount({ nickName, registered: 1, ...more })
/**
 * Undefined means that they are not in the room at all; whoever is there without a seat has
 * WATCHING.
 */
const seatOf = (room: Room, { uId }: Account) => personIn(room.round, uId)?.seat
const isHost = (room: Room, { uId }: Account) => room.host === uId

/** A room with its creator and some more at the table. */
function table(kind: RoomTypeCode, count: number): [Room, ...Account[]] {
  // `count` must be at least 1, because the first account creates the room and so becomes its
  // host. The others join in order.
  const people = Array.from({ length: count }, (_, at) => player(`玩家${at}`))
  const room = create(people[0]!, kind)
  for (const guest of people.slice(1)) join(room, guest)
  return [room, ...people]
}

/**
 * `seat` only counts here: `join` chooses the place. The robots share a nickname but are separate
 * accounts, so none replaces another.
 */
function seatRobots(room: Room, count: number) {
  for (let seat = 0; seat < count; seat++) join(room, player('机器人', { robot: 1 }))
}

/**
 * The text from `statusText` has to close both braces opened here, or parsing throws. Pass
 * `room.last` as `round` to see the game that has just ended.
 */
const look = (room: Room, viewer: Account, round = room.round): RoomStatus =>
  JSON.parse(`{"game":{${statusText(see(room, round.gId, viewer))}`)

describe('the door', () => {
  // Both moments are half past eight in the evening and differ only in the weekday. The written
  // offset keeps them the same on a machine in another time zone.
  const thursday = Date.parse('2026-03-05T20:30:00+08:00')
  const friday = Date.parse('2026-03-06T20:30:00+08:00')
  // The columns are the name, what differs from an ordinary account, the moment, whether they may
  // play and whether they may watch. 60 and 59 lie on either side of the limit for playing.
  it.each([
    ['a stranger', {}, thursday, true, true],
    ['somebody without a name yet', { registered: 0 }, thursday, false, false],
    ['a teenager on Thursday', { young: 1 }, thursday, false, false],
    ['a teenager on Friday evening', { young: 1 }, friday, true, true],
    ['somebody with 60 points of credit', { creditScore: 60 }, thursday, true, true],
    ['somebody with 59', { creditScore: 59 }, thursday, false, true],
  ] as const)('%s', (name, more, now, mayPlay, mayWatch) => {
    const account = player(name, more)
    const lets = (play: boolean) => {
      try {
        passDoor(account, { play, now })
        return true
      } catch (error) {
        return !(error instanceof Refusal)
      }
    }
    expect([lets(true), lets(false)]).toEqual([mayPlay, mayWatch])
  })
})

describe('seats', () => {
  it('gives each one seat in one room, and the same again to who comes back', () => {
    const [room, , guest] = table('0_1', 3)
    const seat = seatOf(room, guest!)
    join(room, guest!)
    expect(seatOf(room, guest!)).toBe(seat)
    // Creating a room elsewhere takes the guest out of the first one, which keeps the rule that
    // nobody is in two rooms.
    const other = create(guest!, '3_1')
    expect([seatOf(room, guest!), placeOf(guest!.uId)]).toEqual([undefined, other])
  })

  it('refuses whoever comes to a full table, but lets them watch; a robot gives up its seat', () => {
    // Three people and a robot fill all four seats. The first latecomer gets the robot's seat, 3;
    // after that only people sit there, so the next one is refused.
    const [room] = table('3_1', 3)
    const robot = player('机器人', { robot: 1 })
    join(room, robot)
    const [late, later] = [player('晚来'), player('更晚')]
    join(room, late)
    expect([seatOf(room, late), seatOf(room, robot)]).toEqual([3, undefined])
    expect(() => join(room, later)).toThrow('房间已满')
    watch(room, later)
    expect(seatOf(room, later)).toBe(WATCHING)
  })

  it('passes the host on to a person before a robot, and closes behind the last person', () => {
    const [room, host] = table('2_1', 1)
    // The robot joins before the guest on purpose: if the host simply went to whoever came first,
    // the robot would get it.
    const robot = player('机器人', { robot: 1 })
    const guest = player('客人')
    join(room, robot)
    join(room, guest)
    expect(seatOf(room, host!)).toBe(LEADER)
    leave(room, host!.uId)
    expect([isHost(room, guest), seatOf(room, guest)]).toEqual([true, LEADER])
    leave(room, guest.uId)
    // The robot is still inside when the last person leaves. Closing must clear its place as well,
    // or it would count as being in a room that is gone.
    expect([rooms.has(room.zId), placeOf(robot.uId)]).toEqual([false, undefined])
  })

  it('swaps the seats of storyteller and player when the host is changed', () => {
    const [room, host, guest] = table('2_1', 2)
    // Actions name other people by `korvaneId`, as text, while the one who acts is given by `uId`.
    act(room, host!.uId, 'changehost', { yUId: String(guest!.korvaneId) })
    expect([seatOf(room, host!), seatOf(room, guest!), isHost(room, guest!)]).toEqual([0, LEADER, true])
  })
})

it('people keep their seats when the room plays something else, as far as there are any', () => {
  const [room, host, ...guests] = table('1_1', 6)
  join(room, player('机器人', { robot: 1 }))
  switchTo(room, '3_1')
  // Six people meet four seats: 0 to 3 stay as they were, and the last two watch. The robot leaves
  // altogether, which is why six remain in the room and not seven.
  expect([host!, ...guests].map((account) => seatOf(room, account))).toEqual([0, 1, 2, 3, WATCHING, WATCHING])
  expect([room.size, room.round.people.length]).toEqual([4, 6])
  switchTo(room, '2_1')
  // The host moves from seat 0 to the storyteller's place. Nobody slides down to fill the gap, and
  // those who watch are not seated again by themselves.
  expect([host!, ...guests].map((account) => seatOf(room, account))).toEqual([LEADER, 1, 2, 3, WATCHING, WATCHING])
  expect(isHost(room, host!)).toBe(true)
})

it('a round of cards leads back to the table that it came from', () => {
  const [room] = table('1_1', 2)
  // Set by hand so that the way back has a size to restore, and not the kind alone.
  room.size = 9
  switchTo(room, kindMeant(room, 3))
  switchTo(room, kindMeant(room, 0))
  expect([room.kind, room.size]).toEqual(['1_1', 9])
})

it('a robot gives up its seat to whoever watches, and no other one takes it', () => {
  const [room] = table('0_1', 1)
  // Starts at 1 because the creator already has a seat, so the table ends up exactly full.
  for (let seat = 1; seat < room.size; seat++) join(room, player('机器人', { robot: 1 }))
  const watcher = player('观众')
  watch(room, watcher)
  letRobotsAct()
  // The extra minute counts towards the wait for a new robot. Still none comes: while a person
  // watches, `limit` is one below the size, and the table already has that many players.
  letRobotsAct(Date.now() + 60_000)
  act(room, watcher.uId, 'spectatesit', { seqId: String(room.size - 1) })
  letRobotsAct()
  expect(seatOf(room, watcher)).toBe(room.size - 1)
})

it('finds another room for whoever only watches and asks for a seat, and goes on looking when it is gone', () => {
  const [from] = table('2_4', 1)
  const watcher = player('观众')
  watch(from, watcher)
  // Held on to because the case sets `seeks` on it directly, in place of asking through an action.
  const person = personIn(from.round, watcher.uId)!
  const offer = () => {
    lookElsewhere()
    const { parcelInfo } = look(from, watcher)
    return parcelInfo && [parcelInfo.haveMatchRoom, parcelInfo.zRoomId, parcelInfo.roomUserList.length]
  }
  expect(offer()).toBe(undefined)
  // Zero already counts as looking, unlike undefined. Code that tested `seeks` for truth would
  // offer nothing here.
  person.seeks = 0
  expect(offer()).toEqual([0, 0, 0])
  const [found] = table('2_4', 3)
  // The list is one shorter than the table: three people give 2, and the four of the fuller room
  // give 3.
  expect(offer()).toEqual([1, found.zId, 2])
  // A fuller one changes nothing, until the first has closed.
  const [fuller] = table('2_4', 4)
  expect(offer()).toEqual([1, found.zId, 2])
  // A private room can't be offered to a stranger, so this takes the first find away and the
  // search moves on to the fuller one.
  found.private = true
  expect(offer()).toEqual([1, fuller.zId, 3])
  // Once they have a seat the search is over, and the offer disappears from their status.
  act(from, watcher.uId, 'spectatesit', { seqId: '0' })
  expect(offer()).toBe(undefined)
})

it('a party stays with its host, starts without a word from its storyteller, and can put out who watches and who plays', () => {
  const [room, host, teller, ...guests] = table('2_4', 5)
  const watcher = player('观众')
  watch(room, watcher)
  act(room, host!.uId, 'spectatesit', { seqId: '7' })
  expect(() => act(room, host!.uId, 'spectatetree', {})).toThrow('房主禁止下麦')
  act(room, teller!.uId, 'spectatesit', { seqId: '15' })
  expect(() => act(room, host!.uId, 'dravelstart', {})).toThrow('有玩家未准备')
  // Only the guests get ready. The start then succeeds although the storyteller never did, and
  // before it the same start was refused.
  for (const { uId } of guests) act(room, uId, 'ready', {})
  act(room, host!.uId, 'dravelstart', {})
  // Has to be read before the kick, since afterwards `seatOf` gives undefined for this guest and
  // the seat could not be checked for its robot.
  const seat = seatOf(room, guests[0]!)!
  for (const { korvaneId } of [guests[0]!, watcher]) act(room, host!.uId, 'kickout', { yUId: String(korvaneId) })
  expect([guests[0]!, watcher].map((gone) => seatOf(room, gone))).toEqual([undefined, undefined])
  // Nobody wins by it: somebody plays on.
  expect(whoSits(room.round, seat)).toMatchObject({ robot: true })
})

it('in a story the host plays to the end with whoever has begun it', () => {
  const [room, host, ...guests] = table('2_1', 6)
  for (const { uId } of guests) act(room, uId, 'ready', {})
  act(room, host!.uId, 'dravelstart', {})
  // The same kick that a party allows after the start is refused here, so the rule depends on the
  // kind of room and not only on the phase.
  expect(() => act(room, host!.uId, 'kickout', { yUId: String(guests[0]!.korvaneId) })).toThrow('游戏已经开始')
})

it('whoever leads a party has the word, also where the host took it from them before', () => {
  const [room, host, guest] = table('2_4', 3)
  act(room, host!.uId, 'spectatesit', { seqId: '7' })
  // Set directly on the person, as it would stand after the host had silenced them.
  personIn(room.round, guest!.uId)!.muted = true
  const word = () => {
    const { user, maySpeak } = look(room, guest!)
    return [user.userGame.canSpeak, maySpeak]
  }
  expect(word()).toEqual([0, 0])
  act(room, guest!.uId, 'spectatesit', { seqId: '15' })
  expect(word()).toEqual([1, 1])
})

it('robots leave a table that somebody leads as friends come', () => {
  const [room] = table('2_4', 1)
  seatRobots(room, 8)
  const robots = () => room.round.people.filter(({ robot }) => robot).length
  letRobotsAct()
  expect(robots()).toBe(8)
  for (const name of ['小鹿', '北野', '橘子']) join(room, player(name))
  // Each call sends away one robot at most. With four people seated `most` falls from the limit of
  // the room to COMPANY, 8: three friends and five robots beside the storyteller. Three calls get
  // there, and the other two show that it stops.
  for (let second = 0; second < 5; second++) letRobotsAct()
  expect(robots()).toBe(5)
})

it.each([
  ['a friend who was asked', 30_000, false, false],
  ['nobody, once the friend has come', 30_000, true, true],
  ['nobody for long', 45_000, false, true],
])('a quick game waits for %s', (_whom, after, comes, begins) => {
  const [room] = table('2_2', 1)
  seatRobots(room, 7)
  const now = Date.now()
  // Later than the moment everybody joined, so none of them counts as the friend. At 30 s the
  // invitation is 29 s old, below ON_THE_WAY, and the room waits; at 45 s it is 44 s old and the
  // game begins.
  room.asked = now + 1000
  // `awaitsFriend` wants somebody whose `since` is after `asked`, so the friend's arrival is moved
  // to one second behind the invitation.
  if (comes) join(room, player('小鹿')).since = now + 2000
  letRobotsAct(now + after)
  expect(isWaiting(room.round)).toBe(!begins)
})

it('a quick room that somebody opens gives their friends time to come', () => {
  const room = createOwn(player('房主'), '2_2')
  seatRobots(room, 7)
  const begins = (after: number) => {
    letRobotsAct(Date.now() + after)
    return !isWaiting(room.round)
  }
  // The same forty seconds apply, though the case never sets `asked`: 30 s after the opening is
  // too early, 45 s is enough.
  expect([begins(30_000), begins(45_000)]).toEqual([false, true])
})

it('a quick game does not begin for somebody who is away', () => {
  const [room] = table('2_2', 1)
  seatRobots(room, 7)
  const begins = (offline: boolean) => {
    room.round.people[0]!.offline = offline
    // A minute is past every wait, so being offline is all that can hold the game back. One person
    // is enough to test it, as `startsItself` refuses only when all seated people are away.
    letRobotsAct(Date.now() + 60_000)
    return !isWaiting(room.round)
  }
  expect([begins(true), begins(false)]).toEqual([false, true])
})

it('no more robots come than the chosen edition has roles for', () => {
  const [room] = table('2_1', 1)
  // The option is text, as a room stores it. `limit` takes the number of roles from the game's
  // `most`, and robots beyond it leave one per call.
  room.options = { most: '6' }
  seatRobots(room, 8)
  for (let second = 0; second < 5; second++) letRobotsAct()
  expect(players(room.round)).toHaveLength(6)
})

it('robots give way when a room is made smaller, people stay', () => {
  const [room, , guest] = table('3_1', 2)
  seatRobots(room, 2)
  // Puts the guest on a seat that a room of two doesn't have. Making it smaller must move them to
  // seat 1 instead of leaving them to watch.
  personIn(room.round, guest!.uId)!.seat = 3
  setSize(room, 2)
  expect([players(room.round).map(({ robot }) => robot), seatOf(room, guest!)]).toEqual([[false, false], 1])
  setSize(room, 4)
  join(room, player('小鹿'))
  // Three people don't fit on two seats. Robots would be sent away for this, people never are, so
  // the change is refused.
  expect(() => setSize(room, 2)).toThrow('入座的玩家太多了')
})

describe('who may do what', () => {
  // The columns are the action, who tries it, what they send and the refusal, where an empty text
  // means that it is allowed. `constructor` is a name that every plain object inherits: it must be
  // refused like any unknown action, not found by a careless lookup.
  it.each([
    ['ready', 'guest', {}, ''],
    ['ready', 'watcher', {}, '请先入座'],
    ['spectatetree', 'guest', {}, ''],
    ['spectatesit', 'watcher', { seqId: '4' }, ''],
    ['spectatesit', 'watcher', { seqId: '1' }, '这个座位坐不了'],
    ['spectatesit', 'watcher', { seqId: '9' }, '这个座位坐不了'],
    ['spectatesit', 'watcher', { seqId: '' }, '这个座位坐不了'],
    ['spectatesit', 'guest', { seqId: '4' }, '你已经入座'],
    ['kickout', 'guest', { yUId: 'host' }, '只有房主可以操作'],
    ['kickout', 'host', { yUId: 'guest' }, ''],
    ['kickout', 'host', { yUId: 'host' }, '该玩家不在房间内'],
    ['kickout', 'host', { yUId: '1' }, '该玩家不在房间内'],
    ['changehost', 'host', { yUId: 'watcher' }, '只能移交给座位上的玩家'],
    ['dravelstart', 'guest', {}, '只有房主可以操作'],
    ['dravelstart', 'host', {}, '至少需要5名玩家'],
    ['dravelvote', 'guest', {}, '现在不能这样做'],
    ['constructor', 'guest', {}, '现在不能这样做'],
    ['ready', 'stranger', {}, '你不在这个房间'],
  ])('%s by the %s with %o: %s', (action, who, given, refusal) => {
    const [room, host, guest] = table('0_1', 2)
    const people: Record<string, Account> = { host: host!, guest: guest!, watcher: player('观众'), stranger: player('路人') }
    watch(room, people.watcher!)
    // The table names people by their part, and this turns the part into an id. `1` is no part, so
    // it goes through unchanged as the id of nobody in the room.
    const yUId = 'yUId' in given ? String(people[given.yUId!]?.korvaneId ?? given.yUId) : undefined
    const attempt = () => act(room, people[who]!.uId, action, { ...given, yUId })
    if (refusal) expect(attempt).toThrow(refusal)
    else expect(attempt).not.toThrow()
  })
})

/** Two phases of a second each, in which every seat holds a secret of its own. */
const toy: Game<GameState & { secrets: Record<number, number> }> = {
  // A secret is the seat number plus one, so seat 0 holds 1 and seat 1 holds 2. None is 0, which
  // is what a viewer sees in place of a hidden role.
  start: ({ seats }, { now, after }) => ({
    status: 4000,
    round: 1,
    since: now,
    until: after(1),
    secrets: Object.fromEntries(seats.map((seat) => [seat, seat + 1])),
  }),
  // The first tick leads from 4000 to 7000, the next to 8000, which is `over`. Each adds one line,
  // so a whole game leaves two of them.
  tick: (state, { now, after }) => ({
    ...state,
    status: state.status === 4000 ? 7000 : 8000,
    since: now,
    until: after(1),
    lines: [{ mType: 1, content: '时间到' }],
  }),
  act(state, seat, { name }, { now }) {
    if (name !== 'question' || seat !== 0) throw new Refusal('还没轮到你')
    return { ...state, status: 7000, since: now, until: 0 }
  },
  // A seat without a secret, such as that of somebody who watches, gets an empty `seats` and so
  // learns nothing.
  view: ({ secrets }, seat) => ({ game: { statusData: {} }, seats: seat in secrets ? { [seat]: { selfRole: secrets[seat] } } : {} }),
  idle: { game: { statusData: {} } },
  robot: () => undefined,
  phases: { 4000: 'first', 7000: 'second', 8000: 'over' },
  over: 8000,
}

/**
 * Replaces the game for every room of this kind, and `afterEach` puts back the toy, not the real
 * game. A case that needs the real 3_1 has to stand before these.
 */
function playing(game: Game = toy) {
  games['3_1'] = game
  const [room, host, guest] = table('3_1', 2)
  act(room, guest!.uId, 'ready', {})
  act(room, host!.uId, 'start', {})
  return { room, host: host!, guest: guest! }
}
/**
 * Beats at the very moment the present phase ends, so each call moves the game on by one phase.
 */
const later = (room: Room) => beat(room.round.state.until)

/**
 * Not a Refusal, which would be an ordinary answer to a player, but an error such as a broken game
 * would throw.
 */
const breakDown = () => {
  throw new TypeError('no such seat')
}

describe('a game', () => {
  afterEach(() => {
    games['3_1'] = toy
    vi.restoreAllMocks()
  })

  it('goes from phase to phase, holds its players, and ends in the next game with everybody in their seats', () => {
    const { room, host, guest } = playing()
    const first = room.round.gId
    expect(room.round.state.status).toBe(1500)
    later(room)
    expect(room.round.state.status).toBe(4000)
    expect(() => leave(room, guest.uId)).toThrow('游戏中不可以退出房间')
    expect(() => create(guest, '0_1')).toThrow('游戏中不可以退出房间')
    expect(() => join(room, player('晚来'))).toThrow('游戏已经开始')
    // These two ticks go through 7000 to 8000. As that ends the game, the room is already waiting
    // in its next one when it is looked at.
    later(room)
    later(room)
    expect(room.round).toMatchObject({ state: { status: 1000 } })
    expect([seatOf(room, host), seatOf(room, guest)]).toEqual([0, 1])
    const ended = look(room, guest, room.last)
    expect(ended).toMatchObject({ game: { status: 8000 }, nextGId: room.round.gId })
    expect(ended.msgList.msg.map(({ content }) => content)).toEqual(['时间到', '时间到'])
    expect(room.last!.gId).toBe(first)
  })

  it('tells each only the own secret', () => {
    const { room, host, guest } = playing()
    const watcher = player('观众')
    watch(room, watcher)
    later(room)
    const roles = (viewer: Account) => look(room, viewer).userList.user.map((seat) => (seat.isEmpty ? undefined : seat.userGame.selfRole))
    // One row for each viewer, one column for each of the four seats, with undefined for the empty
    // ones.
    expect([roles(host), roles(guest), roles(watcher)]).toEqual([
      [1, 0, undefined, undefined],
      [0, 2, undefined, undefined],
      [0, 0, undefined, undefined],
    ])
    const text = JSON.stringify(look(room, guest))
    // Not even the viewer's own `uId` may appear in what is sent to them.
    expect(text).not.toContain(host.uId)
    expect(text).not.toContain(guest.uId)
  })

  it('takes moves only from whose turn it is', () => {
    const { room, host, guest } = playing()
    later(room)
    expect(() => act(room, guest.uId, 'question', {})).toThrow('还没轮到你')
    act(room, host.uId, 'question', {})
    expect(room.round.state.status).toBe(7000)
  })

  it('hears that time alone has changed something, and its phase goes on', () => {
    const { room } = playing({ ...toy, wake: (state) => ({ ...state, wakes: undefined, lines: [{ mType: 1, content: '没人回答' }] }) })
    later(room)
    const { status, until } = room.round.state
    room.round.state = { ...room.round.state, wakes: until - 2 }
    // One beat before the time to wake, one at it and one after, all before the phase ends. `wake`
    // clears `wakes`; if it stayed, the last beat would add the line again.
    for (const now of [until - 3, until - 2, until - 1]) beat(now)
    expect([room.round.state.status, room.round.record.at(-1)!.content]).toEqual([status, '没人回答'])
    expect(room.round.record.filter(({ content }) => content === '没人回答')).toHaveLength(1)
  })

  it('that breaks ends, and the room lives on', () => {
    vi.spyOn(console, 'error').mockImplementation(() => {})
    const { room } = playing({ ...toy, tick: breakDown })
    // The first beat only starts the game. The second calls the broken `tick`, and the room falls
    // back to waiting with both people in it.
    later(room)
    later(room)
    expect([room.round.state.status, room.round.people.length]).toEqual([1000, 2])
  })
})

it.each([-1, 1])('goes on with everybody and the time that was left when the clock moves by %i hours', (hours) => {
  const [room, host, guest] = table('0_1', 2)
  const now = Date.now()
  // Gives the clock a moment to compare with, so that the next call notices the jump of an hour.
  keepTime(now)
  room.round.state = { status: 5000, round: 1, since: now, until: now + 20_000 }
  const then = now + hours * 3_600_000
  keepTime(then)
  // If the clock's jump had not been carried over to when people were last seen, an hour forward
  // would look like an hour of silence and make both offline.
  rollCall(then)
  expect(room.round.state).toMatchObject({ since: then, until: then + 20_000 })
  expect([host, guest].map((account) => personIn(room.round, account!.uId)?.offline)).toEqual([false, false])
  // Puts the shared clock back for the cases that follow.
  keepTime(now)
})

it('leaves a phase its time that began after the clock moved, before the rooms heard of it', () => {
  const [room, host] = table('0_1', 1)
  const now = Date.now()
  keepTime(now)
  const then = now + 3_600_000
  // Both times already follow the new clock. Moving them along with the jump would make the phase
  // end an hour late, so `keepTime` has to leave them alone.
  const state = { status: 5000, round: 1, since: then - 50, until: then + 20_000 }
  room.round.state = state
  personIn(room.round, host!.uId)!.seen = then - 50
  keepTime(then)
  expect([room.round.state, personIn(room.round, host!.uId)!.seen]).toEqual([state, then - 50])
  keepTime(now)
})

it('shows who is away, and frees their seat after a while', () => {
  const [room, host, guest] = table('0_1', 2)
  const now = Date.now()
  // Keeps the host from falling silent, so that only the guest does. After 11 s the guest is shown
  // as away but still sits; after 181 s, just past GONE, the seat is free and the room remembers
  // the reason.
  personIn(room.round, host!.uId)!.seen = now + 180_000
  rollCall(now + 11_000)
  expect(whoSits(room.round, 1)).toMatchObject({ uId: guest!.uId, offline: true })
  rollCall(now + 181_000)
  expect([whoSits(room.round, 1), room.removed[guest!.uId]]).toEqual([undefined, 441])
})

it('a waiting room goes on with the next host when its own has vanished for half a minute', () => {
  const [room, host, guest] = table('2_1', 2)
  const now = Date.now()
  personIn(room.round, guest!.uId)!.seen = now + 60_000
  rollCall(now + 11_000)
  // Being away doesn't cost the host their place at once: at 11 s they are offline and still host.
  // At 31 s the two swap seats, and the old host stays in the room.
  expect([isHost(room, host!), personIn(room.round, host!.uId)!.offline]).toEqual([true, true])
  rollCall(now + 31_000)
  expect([isHost(room, guest!), seatOf(room, guest!), seatOf(room, host!)]).toEqual([true, LEADER, 0])
})

it('what is written once for many viewers leaves each their own: who follows whom, and the purse', () => {
  const [room, fan, idol, guest] = table('0_1', 3)
  // One pair for each taken seat: whether the viewer follows that person, and whether that person
  // follows the viewer.
  const bonds = (viewer: Account) =>
    look(room, viewer).userList.user.flatMap((entry) => (entry.isEmpty ? [] : [[entry.userFollow.hasFollow, entry.userFollow.hasFollowed]]))
  const strangers = [0, 0]
  const none = [strangers, strangers, strangers]
  // Everybody looks once before anybody follows, so a text kept from this first look would be
  // caught below if it were shown again.
  expect([fan, idol, guest].map((viewer) => bonds(viewer!))).toEqual([none, none, none])
  follow(fan!.uId, idol!.uId)
  expect(bonds(fan!)).toEqual([strangers, [1, 0], strangers])
  expect(bonds(idol!)).toEqual([[0, 1], strangers, strangers])
  expect(bonds(guest!)).toEqual(none)
  // The guest has the third seat, and only that entry, their own, carries `coinNum`.
  const purses = look(room, guest!).userList.user.flatMap((entry) => (entry.isEmpty ? [] : 'coinNum' in entry.userAsset))
  expect(purses).toEqual([false, false, true])
})
