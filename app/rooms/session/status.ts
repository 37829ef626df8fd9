import type { RoomMessage } from '../../../protocol/records'

/** The lines of the record that are new, oldest first. */
export const newLines = <Line extends RoomMessage>(lines: Line[], lastSeen: number) =>
  lines.filter(({ mId }) => mId > lastSeen).toReversed()
