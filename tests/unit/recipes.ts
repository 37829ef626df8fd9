import { isLucky, phase } from '../../protocol/games/liar'
import type { Card } from '../../protocol/status'
import type { Move } from '../../service/games/game'
import { liar } from '../../service/games/liar'
import { type Liar, mayPlay } from '../../service/games/liar/state'

/** What somebody may try at the liar's cards who wants to win without thinking. */

/** Whether to lie with the next card, by how many one has laid in this round. */
const lies: Record<string, (laid: number) => boolean> = {
  'honest if possible': () => false,
  'one lie first': (laid) => laid === 0,
  'two lies first': (laid) => laid < 2,
  'always a lie': () => true,
}
/** Whether to doubt the last play. */
const doubts: Record<string, (state: Liar) => boolean> = {
  'never doubts': () => false,
  'doubts last cards': ({ plays, hands }) => !hands[plays.at(-1)!.seat]!.length,
  'doubts all': () => true,
}

const move = (name: string, given = {}): Move => ({ name, given })

/** The robots' own table, where the first seat follows a recipe. */
const following = (lie: (laid: number) => boolean, doubt: (state: Liar) => boolean): typeof liar => ({
  ...liar,
  robot(state, seat, ...more) {
    if (seat || state.status !== phase.turns || state.turn !== seat) return liar.robot(state, seat, ...more)
    if (!mayPlay(state) || (state.plays.length && doubt(state))) return move('question')
    const hand = state.hands[seat]!
    const isTrue = (card: Card) => isLucky(card, state.luck)
    const wanted = lie(state.plays.filter((play) => play.seat === seat).length) ? hand.find((card) => !isTrue(card)) : hand.find(isTrue)
    return move('produce', { cards: wanted ?? hand[0]! })
  },
})

export const recipes = Object.entries(lies).flatMap(([how, lie]) =>
  Object.entries(doubts).map(([when, doubt]) => ({ name: `${how} and ${when}`, game: following(lie, doubt) })),
)
