import type { RoomMessage } from '../../../protocol/records'

/** The phases that every game begins with. */
export const WAITING = 1000
export const STARTING = 1500

/** The lines of the record that are new, oldest first. */
export const newLines = <Line extends RoomMessage>(lines: Line[], lastSeen: number) =>
  lines.filter(({ mId }) => mId > lastSeen).toReversed()
