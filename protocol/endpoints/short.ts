import { im } from '../endpoint'
import { type FeedPoll, type Poll, whole } from '../poll'
import type { DravelOver, Feed, KorvaneOver, KorvaneStatus } from '../status'

/** How rooms learn what happens in their game: status, feed and result. */
export const short = {
  gameS: im<Poll, KorvaneStatus>('GET api/v1/game/status', whole),
  gameLansStatus: im<Poll, KorvaneStatus>('GET api/v1/game/lansStatus', whole),
  gameO: im<FeedPoll, KorvaneOver>('GET api/v1/game/overdata'),
  gameBM: im<Poll, Feed>('GET api/v1/dravelgame/msg', whole),
  gameBO: im<Poll, DravelOver>('GET api/v1/dravelgame/overdata'),
  gameCO: im<Poll, DravelOver>('GET api/v1/dravelgame/autooverdata'),
}
