import { computed } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { findRole } from '@/components/catalogue/findRole'
import { confirm } from '@/components/kit/dialogs'
import { toast, toastDone } from '@/components/kit/toast'
import { useBoard } from '@/store/board'
import { serverSeconds } from '@/utils/clock'
import type { NightCourse } from '../../../protocol/endpoints/gameB'
import { phase } from '../../../protocol/games/drovask'
import { called } from '../seats'
import type { RoomView } from '../frame/useRoom'
import { whyBarred } from '../town/nomination'
import { fallenDemon } from '../town/result'

type Mark = 'isExecuted' | 'isDie' | 'canVote'

/** What the keys of the storyteller's room do. The service decides; what it did shows with the next status. */
export function useControls(room: RoomView) {
  /** Leads the game on to its next stage. */
  async function nextStage() {
    await granted(API.gameB.dravel_status_switch({ gId: room.game.id, timestamp: serverSeconds(), status: room.phase }))
  }

  async function leaveSubRoom() {
    const { place: channelId } = room.scene
    if (channelId) await granted(API.gameB.dravel_join_sub_channel({ gId: room.game.id, channelId, type: 2 }))
  }

  /** Why the player can't nominate now, if so. */
  const whyNotNominate = () => (room.phase === phase.nominating ? whyBarred(room.self) : '只有在提名阶段才可以发起提名')

  const requests: Record<Mark, (ySeqId: number, type: 1 | 2) => ReturnType<typeof API.game.dravelSetDie>> = {
    isExecuted: (ySeqId, type) => API.gameB.dravel_set_executed({ gId: room.game.id, ySeqId, type }),
    isDie: (ySeqId, type) => API.game.dravelSetDie({ gId: room.game.id, ySeqId, type }),
    canVote: (ySeqId, type) => API.game.dravelSetStopVote({ gId: room.game.id, ySeqId, type }),
  }

  /** The storyteller marks a player for everybody to see, or takes the mark back. */
  async function mark(seat: number, name: Mark, isOn: boolean) {
    if (name === 'isExecuted' && room.status!.game.round % 2) return toast('只有白天才能设置被处决')
    if (!(await granted(requests[name](seat, isOn ? 2 : 1), '设置失败'))) return
    toastDone('设置成功')
  }

  /** The dead demon, whose role somebody may take over once none lives. Each edition knows who. */
  const demon = computed(() => findRole(useBoard().board_role_list, fallenDemon(room.seats, useBoard().board_role_list)))
  async function inherit(ySeqId: number) {
    const { id, name } = demon.value!
    if (!(await confirm({ text: `${called(ySeqId)}接替死去的恶魔，成为${name}？` }))) return
    if (!(await granted(API.gameB.dravel_become({ gId: room.game.id, ySeqId, role: Number(id) }), '设置失败'))) return
    toastDone('设置成功')
  }

  /** What everybody chose tonight comes true, after a look at it. */
  async function settle({ choices, picked, dead }: NonNullable<NightCourse['deeds']>) {
    const round = room.status!.game.round
    const text = [...picked, '', dead.length ? `${dead.map(called).join('、')}死亡` : '今晚没有人死亡'].join('\n')
    if (!(await confirm({ title: '大家的选择', text }, () => room.status?.game.round !== round))) return
    await granted(API.gameB.settle_night({ gId: room.game.id, choices }), '设置失败')
  }

  return { settle, nextStage, leaveSubRoom, whyNotNominate, mark, demon, inherit }
}
