import { computed, type Ref, watch } from 'vue'
import * as API from '@/api'
import type { QuickStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { usePicks } from '../parts/usePicks'

/** What the player's own card can do now: whom they pick for it, and how they use it. The service keeps it, so that nothing is lost when the app is. */
export function useSkill(room: RoomView<QuickStatus>, open: Ref<boolean>) {
  const skill = computed(() => room.status?.game.skill)
  const isChoosing = computed(() => open.value && Boolean(skill.value?.picks && !skill.value.used))
  const { picks, picked, pick, dress } = usePicks(room, isChoosing, {
    most: () => skill.value?.picks ?? 1,
    fits: ({ userGame }) => Boolean(skill.value?.among.includes(userGame.seqId)),
  })
  watch(isChoosing, (begins) => begins && (picks.value = skill.value!.seats), { immediate: true })

  const isNight = () => room.scene.time === 'night'
  const ySeqId = () => picks.value.join(',')
  /** One's own side sees whom one thinks of, and when the time is up, it counts. */
  watch(picks, (now) => {
    const known = String(skill.value?.seats) === String(now)
    if (isChoosing.value && isNight() && !known) void API.gameC.skillSubmitAction({ gId: room.game.id, actionType: 'dravelpreskill', ySeqId: ySeqId() }).catch(() => {})
  })

  async function use() {
    const done = await room.act({ actionType: isNight() ? 'dravelskill' : 'dravelkill', ySeqId: ySeqId() }, '没有送达，请再试一次')
    if (done && !isNight()) open.value = false
  }
  return { skill, isChoosing, picked, pick, dress, use }
}
