import { main } from '../endpoint'

/** Pictures that players add. */
export const uploads = {
  /** Lets the player store one picture within the next minutes, by posting it to `uploads/` and the grant. */
  getGrant: main<{ name: string }, { grant: string }>('POST uploads/grant'),
  /** Only one's own, and none that is still shown somewhere. */
  remove: main<{ key: string }>('POST uploads/remove'),
}

/** How many points a picture may have. A few packed bytes can unfold to gigabytes on the phone of everybody who sees them. */
export const MOST_POINTS = 4_000_000

/** What the posting of a picture answers beside `error`. */
export interface Stored {
  /** Its name in the store. */
  key: string
}
