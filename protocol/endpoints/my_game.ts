import type { GameAction } from '../actions'
import { im, main } from '../endpoint'
import { type FeedPoll, type Poll, whole } from '../poll'
import type { Feed, StorytellerStatus } from '../status'
import type { ActionReply } from './game'

/** The newer rooms: the storyteller's status, the feed of all, and taking part. */
export const my_game = {
  gameDvn: im<Poll, StorytellerStatus>('GET api/v1/dravelgame/realStatus', whole),
  gameMessage: im<FeedPoll, Feed>('GET api/v1/game/msg'),
  submitAction: main<GameAction, ActionReply>('GET g/submitaction'),
}
