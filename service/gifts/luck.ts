import { BURST_LUCK, BURST_POINTS, BURST_SECONDS, type WheelPrize, wheelPrizes } from '../../protocol/wheel'
import { weighted } from '../chance'

/** A player's luck on the wheel. */
export interface Luck {
  points: number
  /** When the burst ends, in milliseconds; and the prize that it favours. */
  burstUntil: number
  favoured: number
}

export const noLuck: Luck = { points: 0, burstUntil: 0, favoured: 0 }

/** A burst favours one of the two best. */
const best = wheelPrizes.slice(0, 2)

const chanceOf = ({ id, chance }: WheelPrize, luck: Luck, now: number) =>
  now < luck.burstUntil && id === luck.favoured ? chance * BURST_LUCK : chance

/** The prize of one ticket. `random` is from 0 to 1. */
export const prizeFor = (luck: Luck, now: number, random: number): WheelPrize =>
  weighted(wheelPrizes, (prize) => chanceOf(prize, luck, now), random)

/** Adds the point that every ticket brings. Enough of them start a burst, and the count begins anew. */
export function gainPoint(luck: Luck, now: number, random: number): Luck {
  const points = luck.points + 1
  if (points < BURST_POINTS) return { ...luck, points }
  return { points: 0, burstUntil: now + BURST_SECONDS * 1000, favoured: best[Math.floor(random * best.length)]!.id }
}
