import type { RoomMessage } from '../../../protocol/records'
import type { PublicLine, VoteLine } from '../../../protocol/status'

type Extra<Line extends RoomMessage> = Partial<Omit<Line, keyof RoomMessage>>
/** A line of the game's record; what it holds beside the text depends on its type. */
export interface ProcessLine extends Partial<RoomMessage>, Extra<PublicLine>, Extra<VoteLine> {
  /** At the end of a game: who was who, and what happened in each round. */
  identity_list?: { string: string; color: string }[]
  stream_list?: { round: number; string: string }[]
}

/** The lines of the record that are new, oldest first. */
export const newLines = <Line extends RoomMessage>(lines: Line[], lastSeen: number) =>
  lines.filter(({ mId }) => mId > lastSeen).toReversed()
