import type { Flag, MessageList, SeatGame, UserRecord } from '../../protocol/records'
import type { RoomSetup } from '../../protocol/status'
import { type Account, accountOf } from '../accounts/account'
import { userRecord } from '../accounts/profile'
import { games } from '../games'
import type { View } from '../games/game'
import { idle } from '../games/idle'
import { STARTING } from '../games/waiting'
import { backgrounds } from './backgrounds'
import { kinds, LEADER } from './kinds'
import type { Line, Person, Room, Round } from './room'
import { isReady, isSeated, lockedSeats, seated, watching } from './seats'

/**
 * What the room looks like to one viewer, written out as JSON.
 * Twelve people ask for twelve records every other second, so every part is written once and put together.
 */

const flag = (yes: boolean): Flag => (yes ? 1 : 0)

const texts = new WeakMap<object, string>()
/** The text of a part that never changes: a changed player has new parts. */
function once(part: object) {
  const known = texts.get(part)
  if (known) return known
  const text = JSON.stringify(part)
  texts.set(part, text)
  return text
}

const recordText = ({ userBase, userAsset, userOutcome, userMedal, userFollow }: UserRecord) =>
  `"userBase":${once(userBase)},"userAsset":${once(userAsset)},"userOutcome":${once(userOutcome)},"userMedal":${once(userMedal)},"userFollow":${JSON.stringify(userFollow)}`

function viewOf(room: Room, round: Round, seat: number): View {
  const game = round.phase.status > STARTING ? games[room.kind] : undefined
  return game?.view(round.phase, seat) ?? idle[room.kind]
}

const EMPTY = '{"isEmpty":1}'

/** Somebody in the room, as the viewer sees them. */
export function entryText(room: Room, person: Person, viewer: Account, shown?: Partial<SeatGame>) {
  const account = accountOf(person.uId)
  if (!account) return EMPTY
  const marks: SeatGame = {
    seqId: person.seat,
    isReady: flag(isReady(room, person)),
    isOffline: flag(person.offline),
    canSpeak: flag(!person.muted),
    isDie: 0,
    selfRole: 0,
    showRole: 0,
    ...shown,
  }
  const own = `"isEmpty":0,"isSelf":${flag(account === viewer)},"isHost":${flag(room.host === person.uId)}`
  return `{${own},"userGame":${JSON.stringify(marks)},${recordText(userRecord(account, viewer))}}`
}

function setupOf(room: Room): RoomSetup {
  const { zType, gameType } = kinds[room.kind]
  return {
    zId: room.zId,
    gId: room.round.gId,
    zType,
    gameType,
    type: flag(room.private),
    num: room.size,
    lockSeats: lockedSeats(room).map(String),
    roleConfig: { max: room.size },
    backGroundIndex: room.background,
    hostBackGroundList: backgrounds(room),
    ...kinds[room.kind].setup?.(room),
  }
}

/** Newest first. */
const record = ({ record: lines }: Room): MessageList<Line> => ({ msgNum: lines.length, msg: lines.toReversed() })

/** The status of a game of the room, as it goes on behind the clock. */
export function statusText(room: Room, round: Round, self: Person, viewer: Account) {
  const { phase } = round
  const { game, seats = {}, more } = viewOf(room, round, self.seat)
  const entry = (person: Person) => entryText(room, person, viewer, seats[person.seat])

  const table = Array.from({ length: kinds[room.kind].table }, () => EMPTY)
  let leader = ''
  for (const person of seated(round)) {
    if (person.seat === LEADER) leader = `,"storyPlayer":${entry(person)}`
    else table[person.seat] = entry(person)
  }
  const state = { status: phase.status, round: phase.round, statusStartTime: Math.floor(phase.since / 1000), overTime: Math.ceil(phase.until / 1000), ...game }
  const common = {
    ...more,
    version: room.version,
    zroom: setupOf(room),
    roleConfig: { max: room.size },
    bolSpectator: flag(!isSeated(self)),
    spectatorNum: watching(round).length,
    msgList: record(room),
    lastMId: room.lastMId,
    nextGId: round === room.last ? room.round.gId : 0,
  }
  return `${JSON.stringify(state).slice(1)},"user":${entry(self)},"userList":{"userNum":${seated(round).length},"user":[${table}]}${leader},${JSON.stringify(common).slice(1)}`
}
