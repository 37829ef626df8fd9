import type { GameActions } from '../../protocol/actions'
import { code } from '../../protocol/replies'
import { lineTypes } from '../../protocol/lines'
import { LEADER, roomKinds, WATCHING } from '../../protocol/rooms'
import { accountOf, findAccount } from '../accounts/account'
import { numberIn, Refusal, type Wire } from '../api'
import type { Given } from '../games/game'
import { called } from '../games/record'
import { starting } from '../games/waiting'
import { idleRobot } from '../world/people'
import { standUp } from './coming'
import { passDoor } from './door'
import { moment, play, wakeGame } from './loop'
import { note } from './record'
import { changed, enter, exit, type Person, personIn, type Room } from './room'
import { canSit, isParty, isSeated, isWaiting, lacksLeader, makeHost, missing, seated } from './seats'

/** What people do in a room around its game. */
interface Rule {
  who: 'seated' | 'watching' | 'host'
  what(room: Room, person: Person, given: Wire<{ seqId: number; yUId: number }>): void
}

const refusals: Record<Rule['who'], string> = { seated: '请先入座', watching: '你已经入座', host: '只有房主可以操作' }

function may({ who }: Rule, room: Room, person: Person) {
  if (who === 'host') return room.host === person.uId
  return isSeated(person) === (who === 'seated') || (who === 'watching' && isParty(room))
}

/** The person that a host means, by public number. */
function other(room: Room, host: Person, yUId: string | undefined): Person {
  const account = findAccount('korvaneId', Number(yUId))
  const found = account && personIn(room.round, account.uId)
  if (!found || found === host) throw new Refusal('该玩家不在房间内')
  return found
}

/** What also goes while a game runs: to take on a story that nobody tells any more, and to put out who only watches, or anybody where a robot can play on. */
const duringGame: Partial<Record<string, (room: Room, person: Person, given: Given) => boolean>> = {
  spectatesit: (room, person, { seqId }) => !isSeated(person) && Number(seqId) === LEADER && lacksLeader(room),
  kickout: (room, host, { yUId }) => Boolean(roomKinds[room.kind].replaces) || !isSeated(other(room, host, yUId)),
}

function sit(room: Room, person: Person, { seqId }: Wire<{ seqId: number }>) {
  const seat = numberIn(seqId)
  if (!canSit(room, seat)) throw new Refusal('这个座位坐不了')
  passDoor(accountOf(person.uId)!, { play: true })
  person.seat = seat
  if (!room.host) makeHost(room, person)
}

/** A party stays where its host is. */
function watchOn(room: Room, person: Person) {
  if (room.host === person.uId && isParty(room)) throw new Refusal('房主禁止下麦')
  standUp(room, person)
}

function start(room: Room) {
  const reason = missing(room)
  if (reason) throw new Refusal(reason)
  // Who has gone by now doesn't play; what was said before belongs to no game.
  for (const { uId } of seated(room.round).filter(({ offline }) => offline)) exit(room, uId, code.offlineTooLong)
  room.round.record = []
  room.round.state = starting(moment(room))
}

function changeHost(room: Room, host: Person, { yUId }: Wire<{ yUId: number }>) {
  const next = other(room, host, yUId)
  if (!isSeated(next)) throw new Refusal('只能移交给座位上的玩家')
  makeHost(room, next)
}

function kick(room: Room, host: Person, { yUId }: Wire<{ yUId: number }>) {
  const { uId, seat } = other(room, host, yUId)
  exit(room, uId, code.kickedOut)
  // Nobody wins by that. Whoever told the story is followed as if they had left.
  if (isWaiting(room.round) || seat === WATCHING || seat === LEADER) return
  Object.assign(enter(room, idleRobot()), { seat, ready: true })
  note(room, { mType: lineTypes.event, content: `${called(seat)}离开了，机器人接着玩` })
  wakeGame(room)
}

/** What people do in a room before a game starts. What is not named here is a move of the game. */
export const rules: Partial<Record<keyof GameActions, Rule>> = {
  spectatesit: { who: 'watching', what: sit },
  spectatetree: { who: 'seated', what: watchOn },
  ready: { who: 'seated', what: (_room, person) => void (person.ready = true) },
  start: { who: 'host', what: start },
  dravelstart: { who: 'host', what: start },
  changehost: { who: 'host', what: changeHost },
  kicktospectator: { who: 'host', what: (room, host, { yUId }) => standUp(room, other(room, host, yUId)) },
  kickout: { who: 'host', what: kick },
}

const ruleFor = (name: string): Rule | undefined => (Object.hasOwn(rules, name) ? rules[name as keyof GameActions] : undefined)

/** Does what somebody asks for, if it is theirs to do now. Answers what they alone learn by it. */
export function act(room: Room, uId: string, name: string, given: Given): object {
  const person = personIn(room.round, uId)
  if (!person) throw new Refusal('你不在这个房间')
  const rule = ruleFor(name)
  if (!rule) return play(room, person.seat, { name, given }, accountOf(uId))
  if (!may(rule, room, person)) throw new Refusal(refusals[rule.who])
  if (!isWaiting(room.round) && !duringGame[name]?.(room, person, given)) throw new Refusal('游戏已经开始')
  rule.what(room, person, given)
  changed(room)
  return {}
}
