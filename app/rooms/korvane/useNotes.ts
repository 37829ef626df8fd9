import { useMyGame } from '@/store/my_game'
import type { SeatEntry } from '../../../protocol/records'
import type { KorvaneOver, KorvaneStatus } from '../../../protocol/status'
import { type Dress, place, type SeatLook } from '../frame/look'
import type { RoomView } from '../frame/useRoom'
import { labelOf } from './roles'

const label = (role: number | undefined): SeatLook | undefined => {
  const found = role ? labelOf(role) : undefined
  return found && { user_identity: found.name, user_identity_color: found.colour }
}

/** A guess stands beside what the game has told. Both who may change sides show the same character, each in its colour. */
function guess(role: number | '' | undefined): SeatLook | undefined {
  const found = role ? labelOf(role) : undefined
  return (
    found && { tags: [{ name: `${found.name.replace(/^(.)(兰)$/, '$2（$1）')}？`, color: found.colour, place: place.guess, isOwn: true }] }
  )
}

/** Roles on the seats that no status tells: those that the player guesses, and after a game who everybody was. */
export function useNotes(room: RoomView<KorvaneStatus>): Dress {
  const store = useMyGame()
  const was = ({ userBase }: SeatEntry) => {
    const over = room.result as KorvaneOver | undefined
    return [...(over?.niceUser.user ?? []), ...(over?.badUser.user ?? [])].find(
      (player) => player.userBase.korvaneId === userBase.korvaneId,
    )?.userGame.selfRole
  }
  return (seat) => {
    if (room.game.isRunning) return guess(store.gameStorageInfo.userRoleMark?.[seat.userBase.korvaneId])
    return label(was(seat))
  }
}
