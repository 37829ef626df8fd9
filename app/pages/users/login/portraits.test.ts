/*
 * Checks when a portrait is swapped for one that suits the chosen sex.
 */
import '../../../../tests/unit/browser'
import { expect, it } from 'vitest'
import { drawPortrait, suiting } from './portraits'

it('draws another picture for the other sex, and leaves a player their own', () => {
  const his = drawPortrait(1)
  expect(suiting(his, 1)).toBe(his)
  // Sex 0 is falsy, so suiting returns the portrait before comparing folders.
  expect(suiting(his, 0)).toBe(his)
  expect(suiting(his, 2)).toMatch(/\/nv\/\d+\.jpg$/)
  expect(suiting('/uploads/1_me.jpg', 2)).toBe('/uploads/1_me.jpg')
})
