import type { UserAsset } from './records'
import type { RoomStatus } from './status'

/** What a reply means. The main host puts the code into `error.errno`, the IM host into `code`. */
export const code = {
  ok: 200,
  /** A second good outcome that the operation defines: joined at once where `ok` means "applied". */
  okToo: 201,
  /** The asker has the newest version already. */
  unchanged: 304,
  /** Nobody is signed in, or somebody else is. */
  signedOut: 401,
  /** Not enough diamonds. */
  tooPoor: 433,
  /** The rest can be paid in gold diamonds; `error.data` tells how much. */
  mixedPayment: 435,
  /** Removed from the room by its host. */
  kickedOut: 440,
  /** Removed from the room after a long time offline. */
  offlineTooLong: 441,
  /** Nobody leaves a running game. */
  cannotLeave: 451,
  failed: 500,
} as const

interface ReplyError {
  errno: number
  /** For developers. */
  errmsg: string
  /** For the player. */
  usermsg: string
  data?: unknown
}

/** What a call has changed for whoever made it, beside what it answers: nobody has to ask for it. */
export interface Changed {
  /** The version of their room that shows it. */
  room?: number
  /** They have come into a room that waits for its game: this is what it shows. */
  entered?: RoomStatus
  purse?: Pick<UserAsset, 'coinNum' | 'goldCoinNum' | 'wealthNum'>
}

/** A reply of the main host: `error`, and the payload beside it. */
export type ApiReply<Payload = object> = { error: ReplyError; changed?: Changed } & Partial<Payload>

/** A reply of the IM host. `data` is "ping" when nothing changed since the last poll. */
export interface ImReply<Data = unknown> {
  code: number
  message: string
  data?: Data | 'ping'
  changed?: Changed
}
