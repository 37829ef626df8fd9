import type { GameAction } from '../actions'
import { im, main, type None } from '../endpoint'
import { type Poll, whole } from '../poll'
import type { CasualStatus, DravelOver, Feed, KorvaneOver, KorvaneStatus } from '../status'
import type { ActionReply, Line } from './game'

/** Korvane by text alone. */
export const gameD = {
  gameSB: im<Poll, KorvaneStatus>('GET api/v1/game/statusByCharacters', { ...whole, unsigned: true }),
  gameM: im<Poll, Feed>('GET api/v1/game/msg', whole),
  spublic: main<Line>('GET g/spublic'),
  /** Ends the own speech. */
  Overspeech: main<{ gId: number }>('GET g/Overspeech'),
  submitAction: main<GameAction, ActionReply>('GET g/submitaction'),

  overteamdis: main<{ gId: number }>('GET g/overteamdis'),
  overbaddis: main<{ gId: number }>('GET g/overbaddis'),
  slider: main<None>('GET sys/slider'),
  gameO: im<Poll, KorvaneOver>('GET api/v1/game/overdata'),
  gameBS: im<Poll, CasualStatus>('GET api/v1/dravelgame/status'),
  gameBM: im<Poll, Feed>('GET api/v1/dravelgame/msg'),
  gameBO: im<Poll, DravelOver>('GET api/v1/dravelgame/overdata'),
}
