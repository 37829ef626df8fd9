import { code } from '../protocol/replies'

/** A request that is understood and not granted. The text is for the player. */
export class Refusal extends Error {
  constructor(
    readonly usermsg: string,
    readonly errno: number = code.failed,
    readonly data?: unknown,
  ) {
    super(usermsg)
  }
}
