import { im } from '../endpoint'
import type { DravelOver, Feed, KorvaneOver, KorvaneStatus, StorytellerStatus } from '../status'

/** A poll names the game; a feed also the last message seen, which is 0 at first. */
export type Poll = { gameId: number }
export type FeedPoll = Poll & { lastMId: number }

/** A status is always asked for whole. */
export const whole = { fixed: { lastMId: 0 } }

/** How rooms learn what happens in their game: status, feed and result. */
export const short = {
  gameS: im<Poll, KorvaneStatus>('GET api/v1/game/status', whole),
  gameLansStatus: im<Poll, KorvaneStatus>('GET api/v1/game/lansStatus', whole),
  gameM: im<FeedPoll, Feed>('GET api/v1/game/msg'),
  gameO: im<FeedPoll, KorvaneOver>('GET api/v1/game/overdata'),
  gameBS: im<Poll, StorytellerStatus>('GET api/v1/dravelgame/realStatus', whole),
  gameBM: im<Poll, Feed>('GET api/v1/dravelgame/msg', whole),
  gameBO: im<Poll, DravelOver>('GET api/v1/dravelgame/overdata'),
  gameCO: im<Poll, DravelOver>('GET api/v1/dravelgame/autooverdata'),
}
