/** A poll names the game; a feed also the last message seen, which is 0 at first. */
export type Poll = { gameId: number } & Known
/** The version of the status that the phone shows: while there is no newer one, the answer says only that. */
export type Known = { version?: number }
export type FeedPoll = Poll & { lastMId: number }

/** A status is always asked for whole, never from some message on. */
export const whole = { fixed: { lastMId: 0 } } as const
