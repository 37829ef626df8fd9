/*
 * Checks which red dots the daily visits of two players leave behind, by greeting them with later
 * days instead of waiting.
 */
import { expect, it } from 'vitest'
import { changeAccount } from '../accounts/account'
import { createPlayer } from '../accounts/newPlayer'
import { greet } from '../accounts/visits'
import { rows } from '../database'
import { dayOf } from '../time'
import './hints'

it('asks from the second day on for a picture of their own, and only those who have none', () => {
  const people = ['/static/static1/AIHead/nv/3.jpg', '/uploads/own.webp'].map((portrait) => {
    const account = createPlayer({ registered: 1 })
    changeAccount(account, { portrait })
    return account
  })
  const hints = () => people.map(({ uId }) => rows<{ type: number }>('select type from redDots where uId = ?', uId).map(({ type }) => type))
  for (const account of people) greet(account)
  expect(hints()).toEqual([[], []])
  for (const day of [1, 2]) for (const account of people) greet(account, dayOf() + day)
  // Type 1 asks for a picture, so only the drawn portrait gets it. The second of the two days adds
  // nothing, since the same dot is kept once.
  expect(hints()).toEqual([[1, 4], [4]])
})
