import { describe, expect, it } from 'vitest'
import type { SeatEntry } from '../../../protocol/records'
import type { RoomStatus } from '../../../protocol/status'
import { emptyRoom } from './session'
import { readStatus } from './status'

const seat = (seqId: number, isReady: 0 | 1) => ({ isEmpty: 0, userGame: { seqId, isReady } }) as SeatEntry
const status = (phase: number, ...ready: (0 | 1)[]): RoomStatus => ({
  version: 1,
  game: { status: phase, round: 1, serverTime: 0, statusStartTime: 0, overTime: 0, statusData: { speaker: 0 } },
  zroom: { zId: 1, gId: 1, zType: 2, gameType: 1, type: 1, num: 8, lockSeats: ['8'], roleConfig: { max: 8 }, backGroundIndex: 2, hostBackGroundList: [] },
  user: seat(0, 0),
  userList: { userNum: ready.length, user: ready.map((isReady, seqId) => seat(seqId, isReady)) },
  floor: '',
  maySpeak: 1,
  place: 0,
  bolSpectator: 0,
  spectatorNum: 0,
  msgList: { msgNum: 0, msg: [] },
  lastMId: 0,
  nextGId: 0,
})

const DROVASK: [number, number] = [3000, 15_000]

describe('reading a status', () => {
  it('keeps every seat that is as before, so that it is not drawn again', () => {
    const held = { ...emptyRoom(), ...readStatus(emptyRoom(), status(1000, 0, 0, 1), DROVASK) }
    expect(readStatus(held, status(1000, 0, 0, 1), DROVASK).userList).toBe(held.userList)
    const { userList, lockIndex, statusData } = readStatus(held, status(1000, 0, 1, 1), DROVASK)
    expect(userList!.user.map((entry, at) => entry === held.userList.user[at])).toEqual([true, false, true])
    expect([lockIndex === held.lockIndex, statusData === held.statusData]).toEqual([true, true])
  })

  it.each([
    [1000, false],
    [3000, false],
    [4000, true],
    [14_000, true],
    [15_000, false],
  ])('phase %i: a game runs: %s', (phase, runs) => {
    expect(readStatus(emptyRoom(), status(phase), DROVASK).isStart).toBe(runs)
  })
})
