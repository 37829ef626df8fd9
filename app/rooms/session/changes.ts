import { renewed } from '../../utils/same'
import type { RoomChanges } from '../../../protocol/socket'
import type { RoomStatus } from '../../../protocol/status'

/** A copy with another value at a path. Whatever else it holds stays the same object, and is not drawn again. */
function put<Held extends object>(held: Held, [key = '', ...rest]: string[], value: unknown): Held {
  const copy = (Array.isArray(held) ? [...held] : { ...held }) as Record<string, unknown>
  if (rest.length) copy[key] = put(copy[key] as object, rest, value)
  else if (value === undefined) delete copy[key]
  else copy[key] = value
  return copy as Held
}

/** The status after what has changed in the room. */
export const withChanges = <Status extends object>(status: Status, { version, changes = [] }: RoomChanges): Status =>
  changes.reduce((held, [path, value]) => put(held, path.split('.'), value), { ...status, version })

/** The status that a room shows from now on: the one before, if nothing is new in it but the time. Then nobody has to look again. */
export function newest(before: RoomStatus | undefined, now: RoomStatus): RoomStatus {
  if (!before) return now
  before.version = now.version
  before.game.serverTime = now.game.serverTime
  return renewed(before, now)
}
