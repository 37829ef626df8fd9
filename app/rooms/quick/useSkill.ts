import { computed, type Ref, watch } from 'vue'
import * as API from '@/api'
import { useTimer } from '@/composables/useTimer'
import { useSounds } from '@/store/sounds'
import type { SeatEntry } from '../../../protocol/records'
import type { QuickStatus } from '../../../protocol/status'
import { cue } from '../town/phases'
import { type Dress, signs } from '../frame/look'
import type { RoomView } from '../frame/useRoom'
import { usePicks } from '../parts/usePicks'

/** How long the hunter sees whether he has hit. */
const SHOWN = 3000

/** What the player's own card can do now: whom they pick for it, and how they use it. The service keeps it, so that nothing is lost when the app is. */
export function useSkill(room: RoomView<QuickStatus>, open: Ref<boolean>) {
  const skill = computed(() => room.status?.game.skill)
  const isNight = () => room.scene.time === 'night'
  const isChoosing = computed(() => open.value && Boolean(skill.value?.picks && !skill.value.used))
  const {
    picks,
    picked,
    pick,
    dress: choosing,
  } = usePicks(room, isChoosing, {
    most: () => skill.value?.picks ?? 1,
    fits: ({ userGame }) => Boolean(skill.value?.among.includes(userGame.seqId)),
  })
  watch(
    isChoosing,
    (begins) => {
      if (!begins) return
      picks.value = skill.value!.seats
      // By night the phase has asked already.
      if (!isNight()) void useSounds().playInTurn([cue(skill.value!.sound)])
    },
    { immediate: true },
  )
  // A shot that was not fired in time doesn't ask again by itself.
  watch(skill, (now) => now || (open.value = false))

  /** Who was chosen stays marked for as long as the card is awake. */
  const isChosen = ({ userGame }: SeatEntry) => Boolean(skill.value?.used && skill.value.seats.includes(userGame.seqId))
  const dress: Dress = (seat) => choosing(seat) ?? (isChosen(seat) ? { signs: [signs.picked] } : undefined)

  const ySeqId = () => picks.value.join(',')
  /** Tells the service whom the player has picked so far: their own side sees it, and when the time is up, it counts. */
  watch(picks, (now) => {
    const known = String(skill.value?.seats) === String(now)
    if (isChoosing.value && isNight() && !known)
      void API.gameC.skillSubmitAction({ gId: room.game.id, actionType: 'dravelpreskill', ySeqId: ySeqId() }).catch(() => {})
  })

  const closing = useTimer()
  async function use() {
    const actionType = isNight() ? 'dravelskill' : 'dravelkill'
    if (!(await room.act({ actionType, ySeqId: ySeqId() }, '没有送达，请再试一次'))) return
    useSounds().play(cue('skill_ok'))
    if (actionType === 'dravelkill') closing.start(() => (open.value = false), SHOWN)
  }
  return { skill, isChoosing, picked, pick, dress, use }
}
