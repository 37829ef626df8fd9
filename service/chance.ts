import { randomInt } from 'node:crypto'

/** The service's one source of chance, from 0 up to 1. Whoever has seen some draws can't foresee the next. */
export const chance = () => randomInt(2 ** 47) / 2 ** 47

export const pick = <T>(list: readonly T[]) => list[randomInt(list.length)]!
