import { expect, it } from 'vitest'
import { korvane } from '..'
import { GOOD_WON, phase } from '../../../../protocol/games/korvane'
import { dice } from '../../chance'
import type { Moment, Phase } from '../../game'
import type { Line } from '../../talk'
import type { Variant } from '../box'
import type { Korvane } from '../state'

/** Robots play whole games among themselves, without a room, on dice that always fall alike. */
function play(players: number, random: () => number, variant: Variant = { talk: 'turns' }): Korvane {
  const game = korvane(variant)
  const seats = [...Array(players).keys()]
  const moment: Moment = { now: 0, after: (seconds) => moment.now + seconds * 1000, random, options: {} }
  const lines: Line[] = []
  const note = (line: Partial<Line>) => lines.push({ mType: 11, content: '', mId: lines.length, since: 0, ...line })
  let state = game.start({ seats }, moment)
  const take = ({ news = [], ...next }: Phase) => {
    state = next as Korvane
    news.forEach(note)
  }

  function turn(seat: number) {
    const move = game.robot(state, seat, moment, { lines, whispers: [] })
    if (move?.name === 'say') note({ content: move.given.text, publicSeqId: seat })
    else if (move) take(game.act(state, seat, move, moment))
  }

  while (state.status !== phase.over) {
    moment.now += 1000
    if (moment.now > 3 * 3_600_000) throw new Error(`Mission ${state.round} goes on for ever`)
    if (moment.now >= state.until) take(game.tick(state, moment))
    for (const seat of seats) if (random() < 0.4) turn(seat)
  }
  return state
}

const GAMES = 80
const playAll = (players: number, variant?: Variant) => {
  const random = dice({ seed: players / 13 })
  return Array.from({ length: GAMES }, () => play(players, random, variant))
}
const goodWins = (games: Korvane[]) => games.filter(({ result }) => result === GOOD_WON).length / GAMES

it.each([5, 6, 7, 8, 9, 10])('both sides win with %i players, and not always in the same way', { timeout: 60_000 }, (players) => {
  const games = playAll(players)
  expect(goodWins(games)).toBeGreaterThan(0.35)
  expect(goodWins(games)).toBeLessThan(0.65)
  expect(new Set(games.map(({ reason }) => reason)).size).toBeGreaterThan(2)
})

it.each<[string, number, Variant]>([
  ['in writing', 7, { talk: 'text' }],
  ['round a real table', 6, { talk: 'table' }],
  ['with a sword and two who change sides', 8, { talk: 'turns', sword: true, lancelots: true }],
])('both sides win %s', { timeout: 60_000 }, (_name, players, variant) => {
  const won = goodWins(playAll(players, variant))
  expect(won).toBeGreaterThan(0.35)
  expect(won).toBeLessThan(0.65)
})
