import type { SeatEntry } from '../../../protocol/records'
import type { KorvaneStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { isTaken } from '../session/session'

/** Who sits there. */
export function whoSits({ seats }: Pick<RoomView, 'seats'>, seat: number | '' | undefined): SeatEntry | undefined {
  const found = typeof seat === 'number' ? seats[seat] : undefined
  return isTaken(found) ? found : undefined
}

/** The team that is spoken of. */
export const teamOf = (room: Pick<RoomView<KorvaneStatus>, 'seats' | 'status'>) =>
  (room.status?.game.statusData.teamSeqIdList ?? []).flatMap(({ seqId }) => whoSits(room, seqId) ?? [])

/** The seats of a text such as "3,0,4", in the order of the table. */
export const seatsIn = (text = '') => text.split(',').filter(Boolean).map(Number).sort((one, other) => one - other)
