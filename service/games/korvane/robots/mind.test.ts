/*
 * Checks beliefs on states taken from seeded games. One test swaps two cards that a seat cannot
 * tell apart and expects the very same stories; the other rewrites how the first mission ended and
 * compares the suspicion against its team with and without a cut.
 */
import { expect, it } from 'vitest'
import { korvane } from '..'
import { phase } from '../../../../protocol/games/korvane'
import { dice } from '../../chance'
import { playOut } from '../../../../tests/unit/playout'
import { lineTypes } from '../../../../protocol/lines'
import type { Line } from '../../record'
import type { Variant } from '../rulebook'
import { isEvil, known, type Korvane, lookedAt } from '../state'
import { beliefs, suspicion } from './mind'

/** Somebody good, and two others whose cards could lie the other way round for all that this one knows. */
function* doubts(state: Korvane) {
  for (const seat of state.seats) {
    if (isEvil(state, seat) || lookedAt(state, seat) !== undefined) continue
    for (const [at, one] of state.seats.entries()) {
      for (const other of state.seats.slice(at + 1)) {
        if (one === seat || other === seat) continue
        // The new roles object matters beyond the swap: minds is keyed by it, so beliefs works
        // this deal out afresh instead of returning the stories kept for the real one.
        const dealt = { ...state, roles: { ...state.roles, [one]: state.roles[other]!, [other]: state.roles[one]! } }
        if (JSON.stringify(known(dealt, seat)) === JSON.stringify(known(state, seat))) yield { seat, dealt }
      }
    }
  }
}

it.each<[string, Variant]>([
  ['as always', { talk: 'turns' }],
  ['where two change sides', { talk: 'turns', lancelots: true }],
])('nobody suspects others for a card that they have not seen, %s', (_name, variant) => {
  const random = dice({ seed: 0.4 })
  const lines: Line[] = []
  let compared = 0
  const listen = (publicSeqId: number, content: string, to?: number) => {
    if (to === undefined) lines.push({ mType: lineTypes.said, mId: lines.length, mRound: 1, since: 0, publicSeqId, content })
  }
  const watch = (state: Korvane) => {
    // The draw comes from the same dice as the game, so one more or less here changes all that
    // follows.
    if (state.status !== phase.vote || random() > 0.2) return
    for (const { seat, dealt } of doubts(state)) {
      compared++
      expect(beliefs(dealt, seat, { lines })).toEqual(beliefs(state, seat, { lines }))
    }
  }
  playOut(korvane(variant), [...Array(8).keys()], random, watch, listen)
  expect(compared).toBeGreaterThan(0)
})

it('a card that the sword has turned speaks against a team less than one that was laid', () => {
  let begun: Korvane | undefined
  playOut(korvane({ talk: 'turns', sword: true, lancelots: true }), [...Array(8).keys()], dice({ seed: 0.3 }), (state) => {
    if (state.round === 2) begun ??= state
  })
  const [first, ...rest] = begun!.missions
  const { team } = first!.proposals.at(-1)!
  const listener = begun!.seats.find((seat) => !team.includes(seat) && !isEvil(begun!, seat))!
  // For a team without traitors, one card against fits with only 0.001 when nothing was cut. With
  // a cut it fits with 1, since the sword may have turned a success, so such stories gain weight.
  const doubted = (cut?: number) => {
    const state = { ...begun!, missions: [{ ...first!, against: 1, succeeded: false, cut }, ...rest] }
    const stories = beliefs(state, listener, { lines: [] })
    // The weights add up to one, so this sum is the expected number of traitors on the team.
    return team.reduce((sum, seat) => sum + suspicion(stories, seat), 0)
  }
  expect(doubted(team[1])).toBeLessThan(doubted())
})
