import { expect, it } from 'vitest'
import { dice } from './chance'

const throws = (seed: number, ...salt: number[]) => Array.from({ length: 40 }, dice({ seed }, ...salt))

it('always fall alike in the same story, and can not be found out by trying', () => {
  const known = throws(0.5, 1, 2)
  expect(throws(0.5, 1, 2)).toEqual(known)
  expect(new Set(known).size).toBe(40)
  // A machine tries four thousand million seeds in a minute: far more of them have to differ.
  for (const other of [throws(0.5 + 2 ** -45, 1, 2), throws(0.5, 2, 1), throws(0.5, 1)])
    expect(other.some((number) => known.includes(number))).toBe(false)
})
