import { computed, type Ref } from 'vue'
import Against from '~icons/ph/x-bold'
import { toast } from '@/components/kit/toast'
import { type Dress, type SeatLook, type Sign, signs, type Tag } from '@/rooms/frame/look'
import { selectSound } from '@/rooms/session/taps'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/drovask'
import type { SeatEntry } from '../../../protocol/records'
import { LEADER } from '../../../protocol/rooms'
import type { StorytellerStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { pickLook } from '../parts/usePicks'
import { pickable, pickBoth, pickNominee, pickOf } from '../town/nomination'
import { stateTags } from '../town/stateTags'

const trial: number[] = [phase.accusing, phase.defending, phase.voting]
const tied: Tag = { name: '平票', color: 'var(--camp-demon)' }
const voteless: Tag = { name: '无票', color: 'var(--state-off)' }
const against: Sign = { name: '反对', icon: Against, colour: 'var(--state-off)' }
const muted: Tag = { name: '禁言', color: 'var(--state-danger)' }

/** Says why somebody can't be picked: the dead can't be nominated, nor players without a vote. */
function sayWhyNot({ userGame: { isDie, canVote } }: SeatEntry) {
  if (isDie === 1) toast('该玩家已死亡')
  else if (canVote === 0) toast('该玩家已无票')
}

const isIn = (seats: readonly number[] = [], seat: number) => seats.map(Number).includes(seat)

/** How the seats of the storyteller's room look to this player. While somebody is picked for a nomination, the possible ones glow. */
export function useDress(room: RoomView<StorytellerStatus>, isPicking: Ref<boolean>) {
  const dvn = useGameDvn()

  const namesBoth = computed(() => dvn.isStoryteller && !dvn.isFree)
  const candidates = computed(() => pickable(room.seats, dvn.voteArray, room.self, namesBoth.value))
  const data = computed(() => room.status?.game.statusData)
  const accused = computed(() => (trial.includes(room.phase) ? data.value?.roundLastNominationData.passiveSeqId : undefined))
  const vote = computed(() => (room.phase === phase.voting ? dvn.currentVote?.list : undefined))

  function standing({ userBase, userGame: { seqId } }: SeatEntry): SeatLook {
    if (isPicking.value) {
      return pickLook(
        dvn.voteArray.some((pick) => pick?.playerIndex === seqId),
        candidates.value.has(userBase.korvaneId),
      )
    }
    if (accused.value === seqId) return { ring: 'nominated', signs: [signs.nominated] }
    if (isIn(vote.value?.voteTrue, seqId)) return { signs: [signs.voted] }
    // In the party room everybody sees who is against.
    return dvn.isFree && isIn(vote.value?.voteFalse, seqId) ? { signs: [against] } : {}
  }

  /** What everybody sees of a player, then what this one has noted. The cover of the dead tells of their vote. */
  function notes({ userBase, userGame: { seqId, isDie, canVote, canSpeak } }: SeatEntry): Tag[] {
    const own = useMyGame().gameStorageInfo.userStateTags?.[userBase.korvaneId]
    const open = [data.value?.roundPkData.includes(seqId) && tied, canVote === 0 && !isDie && voteless, canSpeak === 0 && muted]
    return [...open.filter((tag) => typeof tag === 'object'), ...(own && seqId < LEADER ? stateTags.filter((_tag, at) => own[at]) : [])]
  }

  /** Between games a seat says who its player was in the last one. */
  const dress: Dress = (seat) => {
    const { seq_id: _number, ...view } = dvn.getAvatarDvnSeqId(seat.userGame.seqId) ?? {}
    return room.game.isRunning ? { ...view, ...standing(seat), tags: notes(seat) } : view.user_identity ? view : undefined
  }

  /** A tap on a seat while somebody is picked. */
  function pick(seat: SeatEntry) {
    if (!candidates.value.has(seat.userBase.korvaneId)) return sayWhyNot(seat)
    dvn.setVoteArray((namesBoth.value ? pickBoth : pickNominee)(dvn.voteArray, pickOf(seat)))
    selectSound()
  }
  return { dress, pick }
}
