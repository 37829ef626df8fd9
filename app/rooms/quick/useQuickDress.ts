/*
 * Turns the room's status, the running vote and the player's own notes into the look of each seat.
 * The computed values hold what is common to the whole table, and the returned function combines
 * them with the stored avatar view seat by seat. Because it reads reactive values when called, a
 * seat drawn with it follows the status without being told.
 */
import { computed } from 'vue'
import Glove from '~icons/ph/boxing-glove-fill'
import Drop from '~icons/ph/drop-fill'
import Skull from '~icons/ph/skull-fill'
import { useGameDvn } from '@/store/game_dvn'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/quick'
import type { SeatEntry } from '../../../protocol/records'
import type { QuickStatus } from '../../../protocol/status'
import { stateTags } from '../town/stateTags'
import { type Dress, type SeatLook, type Sign, signs, type Tag } from '../frame/look'
import type { RoomView } from '../frame/useRoom'

const pk: Sign = { name: 'PK台', icon: Glove, colour: 'var(--camp-traveller)' }
/** What the evil side plans tonight; nobody else is told. */
const poisoned: Sign = { name: '投毒', icon: Drop, colour: 'var(--camp-minion)' }
const marked: Sign = { name: '今晚的目标', icon: Skull, colour: 'var(--camp-demon)' }

const trial: number[] = [phase.accusing, phase.defending, phase.voting]

/** The player's own notes on a seat. */
function tagsOf({ userBase }: SeatEntry): Tag[] {
  const own = useMyGame().gameStorageInfo.userStateTags?.[userBase.korvaneId]
  // The stored flags run parallel to stateTags, matched by position: flags of [0, 1, 0] give only
  // the second tag.
  return own ? stateTags.filter((_tag, at) => own[at]) : []
}

/** How the seats of the quick room look to this player, beside whoever is picked just now. */
export function useQuickDress(room: RoomView<QuickStatus>): Dress {
  const dvn = useGameDvn()
  const data = computed(() => room.status?.game.statusData)
  // Outside the three trial phases this is undefined, so the last nomination leaves no ring or
  // sign behind.
  const accused = computed(() => (trial.includes(room.phase) ? data.value?.roundLastNominationData.passiveSeqId : undefined))
  const hands = computed(() => (room.phase === phase.voting ? (dvn.currentVote?.list.voteTrue ?? []) : []))

  function signsOf({ userGame: { seqId, isPoisoning, isPoisoningPre } }: SeatEntry): Sign[] {
    // Before the first status both are undefined, which equals no seat number, so nobody is
    // marked.
    const { shareDevilKillSeqId, shareDevilPreKillSeqId } = data.value ?? {}
    // The order here is the order of the signs in the list. A seat can carry several at once, for
    // example nominated, voted and PK台.
    return [
      ...(accused.value === seqId ? [signs.nominated] : []),
      ...(hands.value.includes(seqId) ? [signs.voted] : []),
      ...(data.value?.roundPkData.includes(seqId) ? [pk] : []),
      ...([shareDevilKillSeqId, shareDevilPreKillSeqId].includes(seqId) ? [marked] : []),
      ...(isPoisoning || isPoisoningPre ? [poisoned] : []),
    ]
  }
  return (seat): SeatLook | undefined => {
    // The seat number is taken out of the view, so that only the rest is spread into the look. An
    // unknown seat yields an empty view.
    const { seq_id: _number, ...view } = dvn.getAvatarDvnAiSeqId(seat.userGame.seqId) ?? {}
    // While no game is running, a seat gets a look only if its identity is known; rings, signs and
    // notes are left out.
    if (!room.game.isRunning) return view.user_identity ? view : undefined
    return { ...view, ring: accused.value === seat.userGame.seqId ? 'nominated' : undefined, signs: signsOf(seat), tags: tagsOf(seat) }
  }
}
