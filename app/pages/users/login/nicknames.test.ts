/*
 * Holds the app's nicknames, drawn or typed, to fixed expectations, with the service's own
 * nickNameOf as judge of the drawn ones.
 */
import { expect, it } from 'vitest'
import { nickNameOf } from '../../../../service/accounts/words'
import { drawNickname, leftName, rightName, tidyNickname } from './nicknames'

it('draws only names that the service takes', () => {
  expect([leftName.length, rightName.length]).toEqual([52, 56])
  // Tries all 52 × 56 = 2912 pairs, because one random draw could miss a bad one.
  for (const left of leftName) for (const right of rightName) expect(nickNameOf(`${left}的${right}`)).toBe(`${left}的${right}`)
  expect(drawNickname()).toMatch(/^.{2,3}的.{2,3}$/)
})

it.each([
  ['Juzi777777777', 'Juzi777777'],
  ['橘子汽水橘子汽水', '橘子汽水橘子'],
  ['Juzi77橘', 'Juzi77'],
])('of a typed %j keeps %j', (typed, kept) => expect(tidyNickname(typed)).toBe(kept))
