import { expect, it } from 'vitest'
import { korvane } from '..'
import { GOOD_WON } from '../../../../protocol/games/korvane'
import { dice } from '../../chance'
import { playOut } from '../../../../tests/unit/playout'
import type { Variant } from '../rulebook'
import type { Korvane } from '../state'

/** Robots play whole games among themselves, on dice that always fall alike. How fair they are to a few percent, the bench tells. */

const GAMES = 80
const playAll = (players: number, variant: Variant = { talk: 'turns' }) => {
  const random = dice({ seed: players / 13 })
  return Array.from({ length: GAMES }, () => playOut(korvane(variant), [...Array(players).keys()], random))
}
const goodWins = (games: Korvane[]) => games.filter(({ result }) => result === GOOD_WON).length / GAMES

it.each([5, 6, 7, 8, 9, 10])('both sides win with %i players, and not always in the same way', { timeout: 60_000 }, (players) => {
  const games = playAll(players)
  expect(goodWins(games)).toBeGreaterThan(0.3)
  expect(goodWins(games)).toBeLessThan(0.7)
  expect(new Set(games.map(({ reason }) => reason)).size).toBeGreaterThan(2)
  // With nothing known yet, nobody talks for ten minutes about who goes first.
  expect(games.filter(({ missions }) => missions[0]!.proposals.length < 4).length / GAMES).toBeGreaterThan(0.75)
})

it.each<[string, number, Variant]>([
  ['in writing', 7, { talk: 'text' }],
  ['round a real table', 6, { talk: 'table' }],
  ['with a sword and two who change sides', 8, { talk: 'turns', sword: true, lancelots: true }],
])('both sides win %s', { timeout: 60_000 }, (_name, players, variant) => {
  const won = goodWins(playAll(players, variant))
  expect(won).toBeGreaterThan(0.3)
  expect(won).toBeLessThan(0.7)
})
