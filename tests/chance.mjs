/**
 * Loaded before the service and before unit tests: what is left to chance falls the same way in every run,
 * so that a test which fails can be played again as it was. `SEED=7 npm test` plays other games.
 */
import crypto from 'node:crypto'
import { syncBuiltinESMExports } from 'node:module'

const FIRST_HALF = 2 ** 21
let state = Number(process.env.SEED ?? 1)

/** 32 bits (mulberry32). */
function draw() {
  state = (state + 0x6d2b79f5) | 0
  let mixed = Math.imul(state ^ (state >>> 15), state | 1)
  mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
  return (mixed ^ (mixed >>> 14)) >>> 0
}

crypto.randomInt = (from, to) => {
  const [least, end] = to === undefined ? [0, from] : [from, to]
  return least + Math.floor((((draw() % FIRST_HALF) * 2 ** 32 + draw()) / 2 ** 53) * (end - least))
}
syncBuiltinESMExports()
