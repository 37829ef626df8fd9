/** A card in the fan. It keeps its number until it is played. */
export interface Held {
  id: number
  card: string
}
export interface Thrown extends Held {
  from: number
}

/** How far a card of the hand lies from the middle of the fan, in cards. */
export const placeInFan = (at: number, count: number) => at - (count - 1) / 2

let dealt = 0
/** The fan after its hand has changed. Of equal cards those that were picked have gone. */
export function fanAfter(fan: readonly Held[], picks: readonly number[], hand: readonly string[]): Held[] {
  const isPicked = (held: Held) => Number(picks.includes(fan.indexOf(held)))
  const left = fan.toSorted((one, other) => isPicked(one) - isPicked(other))
  return hand.map((card) => {
    const at = left.findIndex((held) => held.card === card)
    return at < 0 ? { id: ++dealt, card } : left.splice(at, 1)[0]!
  })
}
