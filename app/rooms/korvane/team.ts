import type { KorvaneStatus } from '../../../protocol/status'
import type { RoomView } from '../frame/useRoom'
import { playerAt } from '../seats'

/** The players of the proposed team. */
export const teamOf = (room: Pick<RoomView<KorvaneStatus>, 'seats' | 'status'>) =>
  (room.status?.game.statusData.teamSeqIdList ?? []).flatMap(({ seqId }) => playerAt(room.seats, seqId) ?? [])

/** The seats of a text such as "3,0,4", in the order of the table. */
export const seatsIn = (text = '') =>
  text
    .split(',')
    .filter(Boolean)
    .map(Number)
    .sort((one, other) => one - other)
