import { markRaw } from 'vue'
import { isSame } from '@/utils/same'
import type { RoomMessage, SeatEntry } from '../../../protocol/records'
import type { RoomStatus } from '../../../protocol/status'
import type { RoomState } from './session'

/** Turns a status into what the room's pages show. Whatever is the same as before stays the same object, and is not drawn again. */

const keep = <T>(before: T, now: T): T => (isSame(before, now) ? before : now)
const keepSeat = <T extends SeatEntry | undefined>(before: T, now: T): T => (now && !isSame(before, now) ? markRaw(now) : now && before)

/** The phases that every game begins with, and the line under the seats. */
export const WAITING = 1000
export const STARTING = 1500
export const firstTips: Record<number, string> = { [WAITING]: '即将开始，请准备', [STARTING]: '游戏开始' }

/** Which phases belong to a running game, by kind of room. */
export type Running = [after: number, over: number]
export const isRunning = (phase: number, [after, over]: Running) => phase > after && phase < over

export function readStatus(held: RoomState, status: RoomStatus & { storyPlayer?: SeatEntry }, running: Running): Partial<RoomState> {
  const { game, zroom, userList } = status
  const seats = userList.user.map((seat, at) => keep(held.userList.user[at] ?? seat, seat))
  const sameSeats = seats.length === held.userList.user.length && seats.every((seat, at) => seat === held.userList.user[at])
  return {
    version: status.version,
    userList: sameSeats && held.userList.userNum === userList.userNum ? held.userList : markRaw({ ...userList, user: seats }),
    gameSelf: keepSeat(held.gameSelf, status.user),
    storyPlayer: keepSeat(held.storyPlayer, status.storyPlayer),
    spectatorNum: status.spectatorNum,
    numberLimit: zroom.roleConfig.max,
    roomPlayerNum: zroom.num,
    lockIndex: keep(held.lockIndex, zroom.lockSeats),
    gameBg: zroom.backGroundIndex,
    roomBgList: keep(held.roomBgList, zroom.hostBackGroundList),
    isPrivate: zroom.type === 1,
    gameStatus: game.status,
    isStart: isRunning(game.status, running),
    bolSpectator: status.bolSpectator === 1,
    currentRound: game.round,
    statusData: keep(held.statusData, game.statusData),
    stageStartTime: game.statusStartTime,
    stageEndTime: game.overTime,
    firstRequest: true,
  }
}

/** The lines of the record that are new, oldest first. */
export const newLines = <Line extends RoomMessage>(lines: Line[], lastSeen: number) =>
  lines.filter(({ mId }) => mId > lastSeen).toReversed()
