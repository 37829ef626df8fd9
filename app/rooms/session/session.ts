import { markRaw } from 'vue'
import type { RoomMessage, Seat, SeatEntry, SeatList } from '../../../protocol/records'
import type { RoomRoute } from '../../../protocol/rooms'
import type { CommentMessage, GameOver, KorvaneStatus, PublicLine, QuickStatus, RoomBackground, VoteLine } from '../../../protocol/status'
import { feedStart, type FullScreenItem, type GiftQueueItem } from './feed'

type Extra<Line extends RoomMessage> = Partial<Omit<Line, keyof RoomMessage>>
/** A line of the game's record; what it holds beside the text depends on its type. */
export interface ProcessLine extends Partial<RoomMessage>, Extra<PublicLine>, Extra<VoteLine> {
  /** At the end of a game: who was who, and what happened in each round. */
  identity_list?: { string: string; color: string }[]
  stream_list?: { round: number; string: string }[]
}

/** What a room fills while the player is in it, and leaving empties. */
export const emptyRoom = () => ({
  /** The open room page; empty outside. */
  gameName: '' as RoomRoute | '',

  // From each status
  /** The newest status that was applied. */
  version: 0,
  userList: markRaw<SeatList>({ userNum: 0, user: [] }),
  gameSelf: undefined as SeatEntry | undefined,
  storyPlayer: undefined as SeatEntry | undefined,
  spectatorNum: 0,
  numberLimit: 10,
  roomPlayerNum: 0,
  lockIndex: [] as string[],
  gameBg: 1,
  roomBgList: [] as RoomBackground[],
  isPrivate: false,
  /** The phase; 0 until the first status. */
  gameStatus: 0,
  isStart: false,
  bolSpectator: false,
  currentRound: 0,
  statusData: {} as object,
  stageStartTime: 0,
  stageEndTime: 0,
  /** The first status of this game was applied. */
  firstRequest: false,
  /** Roles that players can buy before the deal, where a game offers them. */
  selectRoleConf: undefined as KorvaneStatus['selectRoleConf'] | QuickStatus['game']['selectRoleConf'],
  gameOverData: undefined as GameOver | undefined,

  // On the page
  gameTip: '即将开始，请准备',
  countdown: 0,
  showCountdown: true,
  showChatInput: true,
  showGiftsList: false,
  processList: [] as ProcessLine[],
  lastGameMsgId: 0,

  // The feed, and what waits to be shown of it
  ...feedStart,
  waitGiftList: [] as GiftQueueItem[],
  waitSvgaGiftList: [] as GiftQueueItem[],
  waitFullSvgaGiftList: [] as FullScreenItem[],
  waitDanMuList: [] as CommentMessage[],
  overGiftIdList: [] as string[],
  overSvgaGiftIdList: [] as string[],
  overDanMuIdList: [] as string[],
  isSvgaLock: false,
  isFullSvgaLock: false,
})
export type RoomState = ReturnType<typeof emptyRoom>

/** Kept on this phone for one room. */
export interface RoomRecord {
  callVolume: number
  soundEffectVolume: number
  /** Players that this phone doesn't want to hear. */
  userMuteMap?: Record<number, boolean>
}
export const newRoomRecord: RoomRecord = { callVolume: 100, soundEffectVolume: 100 }

/** Kept on this phone for one game: how many free comments it still has, and what the player noted about others, by public number. */
export interface GameRecord {
  [gameId: `${number}`]: { freeDanmuCount: number }
  userRoleMark?: Record<number, number | ''>
  userStateTags?: Record<number, Record<number, 0 | 1>>
  userMarkTags?: Record<number, { id: number; name: string; image: string }[]>
}

/** The seat apart, of whoever leads. Those at the table count from 0, and whoever watches has -1. */
export const LEADER = 15

export const isTaken = (seat: Seat | undefined): seat is SeatEntry => seat?.isEmpty === 0
