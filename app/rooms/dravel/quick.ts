import * as API from '@/api'
import { code } from '../../../protocol/replies'
import type { QuickStatus } from '../../../protocol/status'
import type { RoomGame } from '../game'
import { FORGOTTEN, KICKED, resultFrom } from '../session/asking'

/** Drovask without a storyteller. */
export const quick: RoomGame<QuickStatus> = {
  kind: 'game_dvn_ai',
  /** The quick room asks the main host, which tells a removal by flags. */
  async look({ gameId, version }) {
    const { error, ...status } = await API.game_dvn.gameDvnAi({ gId: gameId, version })
    if (status.bolActiveKickOut === 1) return { removed: KICKED }
    if (status.bolKickOut === 1) return { removed: FORGOTTEN }
    return error.errno === code.ok ? { status: status as QuickStatus } : undefined
  },
  result: resultFrom((gameId) => API.short.gameCO({ gameId })),
  running: [3000, 15_000],
  guide: '/pages/affair/guide/index',
}
