/*
 * Lets robots play many whole stories at tables of several sizes and checks that neither side wins
 * nearly always.
 */
import { expect, it } from 'vitest'
import { playOut } from '../../../../tests/unit/playout'
import { dice } from '../../chance'
import { STORYTELLER } from '../../town/town'
import type { ToldTown } from '../state'
import { storyteller } from '..'

const STORIES = 60
const GOOD = 2

it.each([5, 7, 9, 12])('both sides can win with %i players', { timeout: 120_000 }, (players) => {
  const random = dice({ seed: players / 13 } as ToldTown)
  const won = Array.from({ length: STORIES }, () => playOut(storyteller, [...Array(players).keys(), STORYTELLER], random)).filter(
    ({ result }) => result === GOOD,
  ).length
  // Of 60 stories, good must win 16 to 44, as 15 and 45 already fail.
  expect(won / STORIES).toBeGreaterThan(0.25)
  expect(won / STORIES).toBeLessThan(0.75)
})
