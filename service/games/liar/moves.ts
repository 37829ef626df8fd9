/*
 * Holds the two moves of a turn and the one made for a player who lets the time pass. Both moves
 * check the rules, refuse with a text for the player, and otherwise build a new state and enter
 * the next phase with it. Moves by a player clear their idle mark first.
 */
import { isLucky, MOST, phase } from '../../../protocol/games/liar'
import type { Card } from '../../../protocol/status'
import { Refusal } from '../../api'
import type { Moves, Play } from '../course'
import { called, tell } from '../record'
import { holding, isBluff, type Liar, mayPlay } from './state'

/** What players do in their turn: play face down, or doubt the play before. */

/** What is left of a hand without these cards. */
function without(hand: Card[], cards: string[]): Card[] {
  const rest = [...hand]
  for (const card of cards) {
    const at = rest.findIndex((own) => own === card)
    if (at < 0) throw new Refusal('你没有这张牌')
    // Takes out one copy at a time, so equal cards count singly: from x, x, y, playing x leaves x,
    // y, and asking for three x is refused at the third.
    rest.splice(at, 1)
  }
  return rest
}

function produce(state: Liar, cards: string[], { enter }: Play<Liar>): Liar {
  const { turn, plays, luck } = state
  if (!cards.length) throw new Refusal('请至少选择一张牌')
  if (cards.length > MOST) throw new Refusal(`最多只能选择 ${MOST} 张牌`)
  if (!mayPlay(state)) throw new Refusal('其他玩家都没有手牌了，只能质疑')
  const hands = { ...state.hands, [turn]: without(state.hands[turn]!, cards) }
  const next = { ...state, hands, plays: [...plays, { seat: turn, cards: cards as Card[] }] }
  const told = tell(next, `${called(turn)}打出${cards.length}张${luck}`)
  // The next turn is worked out from the hands after this play, not before it.
  return enter({ ...told, turn: holding(next, turn)[0]! }, phase.turns)
}

function question(state: Liar, { enter }: Play<Liar>): Liar {
  const [by, last] = [state.turn, state.plays.at(-1)]
  if (!last) throw new Refusal('还没有人出牌')
  // If the last play was a bluff, whoever made it loses; if it was honest, the doubter does.
  return enter({ ...state, challenge: { by, loser: isBluff(state) ? last.seat : by } }, phase.challenge)
}

/** Plays for whoever lets the time pass: one card, an honest one if there is any. */
export function playFor(before: Liar, play: Play<Liar>): Liar {
  const { turn, luck, hands, idle = [] } = before
  // Calls the moves' functions directly, since going through the table of moves would wipe this
  // mark again.
  const state = { ...before, idle: [...idle, turn] }
  const card = hands[turn]!.find((own) => isLucky(own, luck)) ?? hands[turn]![0]!
  return mayPlay(state) ? produce(state, [card], play) : question(state, play)
}

/** Whoever does something is there. */
const awake = (state: Liar): Liar => ({ ...state, idle: state.idle?.filter((seat) => seat !== state.turn) })

const otherwise = '还没轮到你'
const inTurn = { when: [phase.turns], otherwise, who: { is: ({ turn }: Liar, seat: number) => turn === seat, otherwise } }

/**
 * The cards arrive as one text with commas. Splitting an empty text gives one empty piece;
 * dropping it lets the refusal for no cards apply.
 */
export const moves: Moves<Liar> = {
  produce: { ...inTurn, what: (state, _seat, { cards = '' }, play) => produce(awake(state), cards.split(',').filter(Boolean), play) },
  question: { ...inTurn, what: (state, _seat, _given, play) => question(awake(state), play) },
}
