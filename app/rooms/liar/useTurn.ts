import { computed, reactive, shallowRef, watch } from 'vue'
import * as API from '@/api'
import { granted } from '@/api/granted'
import { toast } from '@/components/kit/toast'
import { MOST, phase } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { toggled } from '../parts/usePicks'
import { selectSound } from '../session/taps'
import { livingIn } from './phases'

export interface Thrown {
  card: string
  from: number
}

/** How far a card of the hand lies from the middle of the fan, in cards. */
export const placeInFan = (at: number, count: number) => at - (count - 1) / 2

function goneFrom(before: readonly string[], now: readonly string[]): Thrown[] {
  const left = [...now]
  return before.flatMap((card, at) => {
    const still = left.indexOf(card)
    if (still >= 0) left.splice(still, 1)
    return still >= 0 ? [] : { card, from: placeInFan(at, before.length) }
  })
}

/** The player's hand, and what they do with it in their turn. */
export function useTurn(room: RoomView<LiarStatus>) {
  const own = computed(() => (room.isWatching ? undefined : room.self?.userGame))
  const hand = computed(() => own.value?.userCards ?? [])
  const last = computed(() => room.status?.game.statusData.lastProduceCount ?? 0)
  const isMine = computed(() => room.phase === phase.turns && own.value !== undefined && room.status?.game.statusData.videoSeqId === own.value.seqId)
  /** Who is alone with cards can only doubt. */
  const mayPlay = computed(() => isMine.value && livingIn(room.status!).some(({ isSelf, userGame }) => !isSelf && userGame.userCards?.length))
  const mayDoubt = computed(() => isMine.value && last.value > 0)

  /** Places in the hand. */
  const picks = shallowRef<readonly number[]>([])
  watch([isMine, () => hand.value.length], () => (picks.value = []))
  function pick(at: number) {
    if (!isMine.value) return
    if (picks.value.length === MOST && !picks.value.includes(at)) return toast(`最多只能选择 ${MOST} 张牌`)
    picks.value = toggled(picks.value, at, MOST)
    selectSound()
  }

  /** What has just left the hand, and from where in the fan: the player sees it go to the pile. */
  const thrown = shallowRef<readonly Thrown[]>([])
  watch(hand, (now, before) => (thrown.value = goneFrom(before, now)))

  async function play() {
    if (!picks.value.length) return toast('请至少选择一张牌')
    const cards = hand.value.filter((_, at) => picks.value.includes(at)).join()
    if (await granted(API.gameH.produce({ gId: room.game.id, cards }))) await room.refresh()
  }
  async function doubt() {
    if (await granted(API.gameH.question({ gId: room.game.id }))) await room.refresh()
  }
  return reactive({ hand, thrown, isMine, mayPlay, mayDoubt, picks, pick, play, doubt })
}
export type Turn = ReturnType<typeof useTurn>
