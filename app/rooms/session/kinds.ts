import * as API from '@/api'
import { dataOf } from '@/api/granted'
import { pause } from '@/utils/time'
import type { Running } from './status'
import { type RoomRoute, type RoomTypeCode, roomKinds } from '../../../protocol/rooms'
import { code, type ImReply } from '../../../protocol/replies'
import type { Poll } from '../../../protocol/poll'
import type {
  CasualStatus,
  GameOver,
  KorvaneStatus,
  LiarStatus,
  QuickStatus,
  RoomStatus,
  StorytellerStatus,
} from '../../../protocol/status'

/** What each kind of room learns of its game. */
export interface Statuses {
  game_krv: KorvaneStatus
  game_krv_lan: KorvaneStatus
  game_krv_text: KorvaneStatus
  game_krv_offline: KorvaneStatus
  game_dvn: StorytellerStatus
  game_dvn_ai: QuickStatus
  game_liar: LiarStatus
  game_leisure: CasualStatus
}

const KICKED = '您已被踢出房间'
const FORGOTTEN = '因长时间离线，您已离开房间'

/** The answer to a poll: news, the end of the stay, or nothing. */
export type Look<Status = RoomStatus> = { status: Status } | { removed: string } | undefined

function read<Status>(reply: ImReply<Status>): Look<Status> {
  if (reply.code === code.kickedOut) return { removed: KICKED }
  if (reply.code === code.offlineTooLong) return { removed: FORGOTTEN }
  const status = dataOf(reply)
  return status && { status }
}

/** The quick room asks the main host, which tells a removal by flags. */
async function readQuick({ gameId, version }: Poll): Promise<Look<QuickStatus>> {
  const { error, ...status } = await API.game_dvn.gameDvnAi({ gId: gameId, version })
  if (status.bolActiveKickOut === 1) return { removed: KICKED }
  if (status.bolKickOut === 1) return { removed: FORGOTTEN }
  return error.errno === code.ok ? { status: status as QuickStatus } : undefined
}

interface RoomPage<Route extends RoomRoute> {
  look(poll: Poll): Promise<Look<Statuses[Route]>>
  /** How a game ended; nothing when it can't be had. */
  result(gameId: number): Promise<GameOver | undefined>
  running: Running
}

const PATIENCE = [0, 1000, 2000]
/** Asks for a result a few times: the next game doesn't wait for ever. */
const insist = (ask: (gameId: number) => Promise<ImReply<GameOver>>) => async (gameId: number) => {
  for (const time of PATIENCE) {
    await pause(time)
    const result = dataOf(await ask(gameId).catch(() => undefined))
    if (result) return result
  }
  return undefined
}

const korvane = {
  result: insist((gameId) => API.short.gameO({ gameId, lastMId: 0 })),
  running: [3000, 19_000],
} satisfies Partial<RoomPage<'game_krv'>>

/** How each kind of room is watched over. */
export const roomPages: { [Route in RoomRoute]: RoomPage<Route> } = {
  game_krv: { ...korvane, look: async (poll) => read(await API.short.gameS(poll)) },
  game_krv_lan: { ...korvane, look: async (poll) => read(await API.short.gameLansStatus(poll)) },
  game_krv_text: { ...korvane, look: async (poll) => read(await API.gameD.gameSB(poll)) },
  game_krv_offline: { ...korvane, look: async (poll) => read(await API.gameF.gameS({ ...poll, lastMId: 0 })) },
  game_dvn: {
    look: async (poll) => read(await API.my_game.gameDvn(poll)),
    result: insist((gameId) => API.gameB.real_overdata({ gameId })),
    running: [3000, 15_000],
  },
  game_dvn_ai: { look: readQuick, result: insist((gameId) => API.short.gameCO({ gameId })), running: [3000, 15_000] },
  game_leisure: {
    look: async (poll) => read(await API.gameE.gameES(poll)),
    result: insist((gameId) => API.short.gameBO({ gameId })),
    running: [3000, 15_000],
  },
  game_liar: {
    look: async (poll) => read(await API.gameH.gameS(poll)),
    result: insist((gameId) => API.gameH.overdata({ gameId })),
    running: [1500, 8000],
  },
}

/** A room as lists, links and replies name it. */
export interface Room {
  gId: number
  zId: number
  gType?: number
  zType?: number
  /** Which road led there. */
  source?: number
}

/** Nothing for a kind that this app doesn't know. */
export function kindOf({ zType, gType }: Room) {
  const type = `${zType}_${gType}`
  return type in roomKinds ? roomKinds[type as RoomTypeCode] : undefined
}
