import { dataOf } from '@/api/granted'
import { pause } from '@/utils/time'
import type { Poll } from '../../../protocol/poll'
import { code, type ImReply } from '../../../protocol/replies'
import type { GameOver } from '../../../protocol/status'
import type { PollAnswer } from '../game'

/** How the games of the rooms ask the service. */

export const KICKED = '您已被踢出房间'
export const FORGOTTEN = '因长时间离线，您已离开房间'

const removals: Record<number, string> = { [code.kickedOut]: KICKED, [code.offlineTooLong]: FORGOTTEN }

/** Reads the status from an operation of the IM host. */
export const statusFrom =
  <Status>(ask: (poll: Poll) => Promise<ImReply<Status>>) =>
  async (poll: Poll): Promise<PollAnswer<Status>> => {
    const reply = await ask(poll)
    const removed = removals[reply.code]
    if (removed) return { removed }
    const status = dataOf(reply)
    return status && { status }
  }

const PATIENCE = [0, 1000, 2000]
/** Asks for a result a few times: the next game doesn't wait for ever. */
export const resultFrom =
  <Result extends GameOver>(ask: (gameId: number) => Promise<ImReply<Result>>) =>
  async (gameId: number) => {
    for (const time of PATIENCE) {
      await pause(time)
      const result = dataOf(await ask(gameId).catch(() => undefined))
      if (result) return result
    }
    return undefined
  }
