import * as API from '@/api'
import { granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { useMyGame } from '@/store/my_game'
import { serverSeconds } from '@/utils/clock'
import { phase } from '../../../protocol/games/drovask'

type Mark = 'isExecuted' | 'isDie' | 'canVote'

/** What the keys of the storyteller's room do. The service decides; what it did shows with the next status. */
export function useControls() {
  const room = useMyGame()

  /** Leads the game on to its next stage. */
  async function nextStage() {
    if (await granted(API.gameB.dravel_status_switch({ gId: room.gameId, timestamp: serverSeconds(), status: room.gameStatus }))) await room.refreshStatus()
  }

  async function leaveSubRoom() {
    const { place: channelId } = room.scene
    if (channelId && (await granted(API.gameB.dravel_join_sub_channel({ gId: room.gameId, channelId, type: 2 })))) await room.refreshStatus()
  }

  /** Why the player can't nominate now, if so. */
  function whyNotNominate(): string | undefined {
    const { isDie, initiateNomination } = room.gameSelf?.userGame ?? {}
    if (room.gameStatus !== phase.nominating) return '只有在提名阶段才可以发起提名'
    if (isDie) return '您已经死亡无法发起提名'
    return initiateNomination ? '每人白天只能提名一次' : undefined
  }

  const requests: Record<Mark, (ySeqId: number, type: 1 | 2) => ReturnType<typeof API.game.dravelSetDie>> = {
    isExecuted: (ySeqId, type) => API.gameB.dravel_set_executed({ gId: room.gameId, ySeqId, type }),
    isDie: (ySeqId, type) => API.game.dravelSetDie({ gId: room.gameId, ySeqId, type }),
    canVote: (ySeqId, type) => API.game.dravelSetStopVote({ gId: room.gameId, ySeqId, type }),
  }

  /** The storyteller marks a player for everybody to see, or takes the mark back. */
  async function mark(seat: number, name: Mark, isOn: boolean) {
    if (name === 'isExecuted' && room.currentRound % 2) return toast('只有白天才能设置被处决')
    if (!(await granted(requests[name](seat, isOn ? 2 : 1), '设置失败'))) return
    await room.refreshStatus()
    toast('设置成功', undefined, true)
  }

  /** Somebody takes over the role of a dead player. */
  async function become(ySeqId: number, role: number) {
    if (!(await granted(API.gameB.dravel_become({ gId: room.gameId, ySeqId, role }), '设置失败'))) return
    await room.refreshStatus()
    toast('设置成功', undefined, true)
  }

  /** Ends the player's own speech before the time is up. */
  async function endTurn() {
    const reply = await granted(API.gameC.submitAction({ gId: room.gameId, actionType: 'dravelvover' }))
    if (reply) await room.refreshStatus()
    return Boolean(reply)
  }

  return { nextStage, leaveSubRoom, whyNotNominate, mark, become, endTurn }
}
