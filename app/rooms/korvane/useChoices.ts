import { watch } from 'vue'
import * as API from '@/api'
import type { SeatEntry } from '../../../protocol/records'
import type { KorvaneStatus } from '../../../protocol/status'
import type { Dress } from '../frame/look'
import { useDue } from '../frame/useDue'
import type { RoomView } from '../frame/useRoom'
import { usePicks } from '../parts/usePicks'
import { isTaken } from '../seats'
import { isEvilNow } from './sides'

/** The choices that players make by tapping seats: a captain the team, the goddess whom to look at, traitors who may be the seer, and who gets a sword or feels it. */
export function useChoices(room: RoomView<KorvaneStatus>) {
  const size = () => room.status?.game.statusData.teamNum ?? 1
  const teamOpen = useDue(room, 'team')
  /** A full team takes nobody else before somebody leaves it. */
  const team = usePicks(room, teamOpen, {
    most: size,
    fits: ({ userGame }) => team.picks.value.includes(userGame.seqId) || team.picks.value.length < size(),
  })

  const checkOpen = useDue(room, 'check')
  const check = usePicks(room, checkOpen, {
    fits: ({ userGame }) => !room.status?.game.statusData.historyGoddessSeqList.includes(userGame.seqId),
    otherwise: '不能查验拿过女神的玩家',
  })

  const attackOpen = useDue(room, 'attack')
  /** The service takes the last pick for the choice: it can be changed, but not taken back. */
  const attack = usePicks(room, attackOpen, {
    fits: ({ userGame }) => !isEvilNow(userGame.showRole, room.status) && !attack.picks.value.includes(userGame.seqId),
  })
  restorePick(room, attackOpen, attack)

  const swordOpen = useDue(room, 'sword')
  const sword = usePicks(room, swordOpen, {
    fits: ({ userGame }) => userGame.isMember === 1 && !userGame.isCaptain,
    otherwise: '只能选择队员',
  })
  const cutOpen = useDue(room, 'cut')
  const cut = usePicks(room, cutOpen, { fits: ({ userGame, isSelf }) => userGame.isMember === 1 && !isSelf, otherwise: '只能选择队员' })

  const all = [team, check, attack, sword, cut]
  const dress: Dress = (seat) => all.map((choice) => choice.dress(seat)).find(Boolean)
  const pick = (seat: SeatEntry) => all.some((choice) => choice.pick(seat))
  return { team, teamOpen, check, checkOpen, attack, attackOpen, sword, swordOpen, cut, cutOpen, dress, pick }
}

/** Keeps the pick of an attack with the service: teammates see it, and whoever comes back finds it again. */
function restorePick(room: RoomView<KorvaneStatus>, open: { value: boolean }, { picks }: ReturnType<typeof usePicks>) {
  const own = () => room.self?.userGame.seqId
  const told = () =>
    room.seats.filter(isTaken).find(({ userGame }) => userGame.attackData?.some(({ launchAttackSeqId }) => launchAttackSeqId === own()))
      ?.userGame.seqId
  watch(
    () => open.value,
    (opened) => opened && told() !== undefined && (picks.value = [told()!]),
    { immediate: true },
  )
  watch(picks, async ([seqId]) => {
    if (!open.value || seqId === undefined || seqId === told()) return
    // A lost request does no harm: the choice itself sends the pick again.
    await API.game.preAttack({ gId: room.game.id, seqId }).catch(() => {})
  })
}
