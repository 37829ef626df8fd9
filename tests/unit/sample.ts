/*
 * Builds seats and room statuses out of quiet defaults, over which a test lays just the fields it
 * cares about. `sampleStatus` seats one player through `sampleSeat` unless it is given a user.
 */
import type { SeatEntry, SeatGame } from '../../protocol/records'
import type { RoomStatus } from '../../protocol/status'

/** Statuses as the service sends them, for tests. */

export const sampleSeat = (seqId: number, game: Partial<SeatGame> = {}, more: Partial<SeatEntry> = {}) =>
  ({
    isEmpty: 0,
    isSelf: 0,
    isHost: 0,
    userBase: { korvaneId: 100 + seqId, nickName: `玩家${seqId}` },
    userGame: { seqId, isReady: 0, isOffline: 0, isDie: 0, canSpeak: 1, canVote: 1, selfRole: 0, showRole: 0, ...game },
    ...more,
  }) as SeatEntry

/**
 * `game` and `zroom` may be given in part, as they are merged field by field; a `statusData`
 * inside is replaced whole.
 */
interface Given<Phase> extends Omit<Partial<RoomStatus>, 'game' | 'zroom'> {
  game?: Partial<RoomStatus['game']> & { statusData?: Phase }
  zroom?: Partial<RoomStatus['zroom']> & object
}

/** A room in which nothing happens, but for what is given. */
export function sampleStatus<Phase extends object>({ game, zroom, ...more }: Given<Phase> = {}): RoomStatus {
  // The same seat is `user` and the one entry of the list, unless `userList` is given too.
  const user = more.user ?? sampleSeat(0, {}, { isSelf: 1 })
  return {
    version: 1,
    game: { status: 1000, round: 0, serverTime: 0, statusStartTime: 0, overTime: 0, statusData: {}, ...game },
    zroom: {
      zId: 1234,
      gId: 70,
      zType: -1,
      gameType: 0,
      type: 0,
      num: 12,
      lockSeats: [],
      roleConfig: { max: 12 },
      backGroundIndex: 1,
      hostBackGroundList: [],
      ...zroom,
    },
    user,
    floor: '',
    maySpeak: 1,
    place: 0,
    userList: { userNum: 1, user: [user] },
    bolSpectator: 0,
    spectatorNum: 0,
    msgList: { msgNum: 0, msg: [] },
    lastMId: 0,
    nextGId: 0,
    ...more,
  }
}
