import { computed, reactive, shallowRef, watch } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { MOST, phase } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { toggled } from '../parts/usePicks'
import { selectSound } from '../session/taps'
import { fanAfter, type Held, placeInFan, type Thrown } from './fan'
import { livingIn } from './phases'

/** The player's hand, and what they do with it in their turn. */
export function useTurn(room: RoomView<LiarStatus>) {
  const own = computed(() => (room.isWatching ? undefined : room.self?.userGame))
  const hand = computed(() => own.value?.userCards ?? [])
  const last = computed(() => room.status?.game.statusData.lastProduceCount ?? 0)
  const isMine = computed(
    () => room.phase === phase.turns && own.value !== undefined && room.status?.game.statusData.videoSeqId === own.value.seqId,
  )
  /** Whether the player can play cards: the only one who has any left can only doubt. */
  const mayPlay = computed(
    () => isMine.value && livingIn(room.status!).some(({ isSelf, userGame }) => !isSelf && userGame.userCards?.length),
  )
  const mayDoubt = computed(() => isMine.value && last.value > 0)

  /** The picked cards, by their places in the hand. */
  const picks = shallowRef<readonly number[]>([])
  const fan = shallowRef<readonly Held[]>([])
  /** What has just left the hand, and from where in the fan: the player sees it go to the pile. */
  const thrown = shallowRef<readonly Thrown[]>([])
  watch(
    hand,
    (now) => {
      const before = fan.value
      fan.value = fanAfter(before, picks.value, now)
      thrown.value = before
        .map((held, at) => ({ ...held, from: placeInFan(at, before.length) }))
        .filter(({ id }) => !fan.value.some((held) => held.id === id))
    },
    { immediate: true },
  )
  watch([isMine, () => hand.value.length], () => (picks.value = []))
  function pick(at: number) {
    if (!isMine.value) return
    if (picks.value.length === MOST && !picks.value.includes(at)) return toast(`最多只能选择 ${MOST} 张牌`)
    picks.value = toggled(picks.value, at, MOST)
    selectSound()
  }

  async function play() {
    if (!picks.value.length) return toast('请至少选择一张牌')
    const cards = hand.value.filter((_, at) => picks.value.includes(at)).join()
    await granted(API.gameH.produce({ gId: room.game.id, cards }))
  }
  async function doubt() {
    await granted(API.gameH.question({ gId: room.game.id }))
  }
  return reactive({ fan, thrown, isMine, mayPlay, mayDoubt, picks, pick, play, doubt })
}
export type Turn = ReturnType<typeof useTurn>
