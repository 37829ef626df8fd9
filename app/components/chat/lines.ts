/** One line of a talk, whoever holds it: a private chat, a game, or the bot that answers questions. */
export interface ChatLine {
  id: number | string
  own: boolean
  avatar: string
  text: string
  /** Stand above it, where it isn't plain who speaks. */
  name?: string
  sex?: number
  /** On its way, not taken by the service, or kept away from the other side. */
  state?: 'sending' | 'failed' | 'refused'
}

/** All lines in the order in which they were written, each once. One that is known stays as it is. */
export function merged<Line extends { id: number }>(known: readonly Line[], fresh: readonly Line[]): Line[] {
  const ids = new Set(known.map(({ id }) => id))
  return [...known, ...fresh.filter(({ id }) => !ids.has(id) && ids.add(id))].sort((one, other) => one.id - other.id)
}
