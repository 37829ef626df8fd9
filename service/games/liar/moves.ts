import { isLucky, MOST, phase } from '../../../protocol/games/liar'
import type { Card } from '../../../protocol/status'
import { Refusal } from '../../api'
import type { Given, Moment, Move } from '../game'
import { called } from '../talk'
import { enter, isBluff } from './phases'
import { holding, type Liar, mayPlay, tell } from './state'

/** What players do in their turn: play face down, or doubt the play before. */

/** What is left of a hand without these cards. */
function without(hand: Card[], cards: string[]): Card[] {
  const rest = [...hand]
  for (const card of cards) {
    const at = rest.findIndex((own) => own === card)
    if (at < 0) throw new Refusal('你没有这张牌')
    rest.splice(at, 1)
  }
  return rest
}

function produce(state: Liar, seat: number, { cards = '' }: Given, moment: Moment): Liar {
  const codes = cards.split(',').filter(Boolean)
  if (!codes.length) throw new Refusal('请至少选择一张牌')
  if (codes.length > MOST) throw new Refusal(`最多只能选择 ${MOST} 张牌`)
  if (!mayPlay(state)) throw new Refusal('其他玩家都没有手牌了，只能质疑')
  const hands = { ...state.hands, [seat]: without(state.hands[seat]!, codes) }
  const next = { ...state, hands, plays: [...state.plays, { seat, cards: codes as Card[] }] }
  const told = tell(next, `${called(seat)}打出${codes.length}张${state.luck}`)
  return enter({ ...told, turn: holding(next, seat)[0]! }, phase.turns, moment)
}

function question(state: Liar, by: number, _given: Given, moment: Moment): Liar {
  const last = state.plays.at(-1)
  if (!last) throw new Refusal('还没有人出牌')
  return enter({ ...state, challenge: { by, loser: isBluff(state) ? last.seat : by } }, phase.challenge, moment)
}

const moves: Record<string, typeof produce> = { produce, question }

export function act(state: Liar, seat: number, { name, given }: Move, moment: Moment): Liar {
  const move = Object.hasOwn(moves, name) ? moves[name] : undefined
  if (!move) throw new Refusal('现在不能这样做')
  if (state.status !== phase.turns || state.turn !== seat) throw new Refusal('还没轮到你')
  return move({ ...state, idle: state.idle?.filter((other) => other !== seat) }, seat, given, moment)
}

/** Whoever lets the time pass plays one card, an honest one if there is any. */
export function playFor(before: Liar, moment: Moment): Liar {
  const { turn, luck, hands, idle = [] } = before
  const state = { ...before, idle: [...idle, turn] }
  const card = hands[turn]!.find((own) => isLucky(own, luck)) ?? hands[turn]![0]!
  return mayPlay(state) ? produce(state, turn, { cards: card }, moment) : question(state, turn, {}, moment)
}
