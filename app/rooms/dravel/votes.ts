import { isTaken } from '@/rooms/session/session'
import type { SeatEntry, SeatList } from '../../../protocol/records'
import type { VoteRecord } from '../../../protocol/status'

export type Vote = VoteRecord['voteData'][number]

/** The vote that runs, or the last one of the day. There is none at night. */
export const currentVote = (records: VoteRecord[], round: number): Vote | undefined =>
  round % 2 ? undefined : records.findLast((record) => Number(record.round) === round && record.voteData.length)?.voteData.at(-1)

/** Who sits on a seat of the table. */
export const seatOf = ({ user }: SeatList, seat: number): SeatEntry | undefined => {
  const found = user[seat]
  return isTaken(found) ? found : undefined
}
