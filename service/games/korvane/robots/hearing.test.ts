/*
 * Plays seeded games and checks that what is said, believed and voted fits together. The first two
 * tests take a single state and feed it lines made by hand; the other two follow a whole game
 * through the callbacks of playOut, which hand over states and sentences. Those two also count the
 * cases they met, so a game without one fails.
 */
import { expect, it } from 'vitest'
import { korvane } from '..'
import type { Retold } from '../../../../protocol/endpoints/game'
import { phase } from '../../../../protocol/games/korvane'
import { lineTypes } from '../../../../protocol/lines'
import { playOut } from '../../../../tests/unit/playout'
import { dice } from '../../chance'
import { called, type Line } from '../../record'
import { outcome } from '../outcome'
import { evilSeats, isEvil, type Korvane, proposal } from '../state'
import { insight } from './choices'
import { beliefs, suspicion } from './mind'
import { answer, promised } from './words'

/**
 * The round must not be 0: opinionsIn skips such lines, and the words would count for nothing.
 */
const said = (publicSeqId: number, content: string): Line => ({
  mType: lineTypes.said,
  mId: 1,
  mRound: 1,
  since: 0,
  publicSeqId,
  content,
})

/** A game of seven in which the first team is spoken about. */
function firstSpeeches(): Korvane {
  let found: Korvane | undefined
  playOut(korvane({ talk: 'turns' }), [...Array(7).keys()], dice({ seed: 0.2 }), (state) => {
    if (state.status === phase.speeches) found ??= state
  })
  return found!
}

it('whoever names traitors is heard by the good ones, and looks like the seer to the others', () => {
  const state = firstSpeeches()
  const evil = evilSeats(state)
  const [speaker, listener] = state.seats.filter((seat) => !evil.includes(seat) && state.roles[seat] === 8)
  // Each call builds a new Line, because beliefs keeps its stories while the last spoken line is
  // the same object.
  const lines = (words: string) => [said(speaker!, words)]
  const doubted = (words: string) => suspicion(beliefs(state, listener!, { lines: lines(words) }), evil[0]!)
  const looks = (words: string) => insight(state, speaker!, evil, { lines: lines(words) })
  const names = evil.slice(0, 2).map(called).join('和')
  // In fitsWords, a story where the speaker and both named seats are good is divided by 1.2 twice
  // for a feeling, so by 1.44, but by 3 twice, so by 9, for the seer's word.
  const [silent, guessed, cried] = ['大家好', `我怀疑${names}`, `我是梅林！${names}是坏人`]
  expect(doubted(guessed)).toBeGreaterThan(doubted(silent))
  expect(doubted(cried)).toBeGreaterThan(doubted(guessed))
  expect(doubted(`我相信${names}`)).toBeLessThan(doubted(silent))
  expect(looks(cried)).toBeGreaterThan(looks(guessed))
  expect(looks(guessed)).toBeGreaterThan(looks(silent))
})

it('whoever is asked who they are says the same, whatever their card', () => {
  const state = firstSpeeches()
  // Seats count from 0 but are spoken of from 1: seat 0 asks 2号, which is seat 1, and the answer
  // goes back to 1号.
  const lines = [said(0, '2号，你是什么身份？')]
  for (const role of [1, 4, 8]) {
    const asked = { ...state, roles: { ...state.roles, 1: role } }
    expect(answer(asked, 1, { lines, whispers: [] }, () => 0)).toBe('1号，我是好人，别的不能多说。')
  }
})

it.each(['turns', 'text'] as const)('nobody votes against their own last words (%s)', (talk) => {
  const lines: Line[] = []
  let [votes, team] = [0, 0]
  const watch = (state: Korvane) => {
    // Words about the team before count no more.
    if (state.status === phase.team && team !== state.since) lines.length = 0
    team = state.since
    for (const [seat, yes] of state.status === phase.vote ? Object.entries(proposal(state).votes) : []) {
      const words = promised({ lines, whispers: [] }, Number(seat))
      if (words !== undefined) votes++
      // Without a promise the vote is compared with itself and passes; ?? still lets a promised
      // no, which is false, through.
      expect(words ?? yes).toBe(yes)
    }
  }
  playOut(korvane({ talk }), [...Array(8).keys()], dice({ seed: 0.7 }), watch, (seat, text) => lines.push(said(seat, text)))
  expect(votes).toBeGreaterThan(8)
})

it('a goddess tells what she saw when she looked, even of somebody who has changed sides since', () => {
  const random = dice({ seed: 0.5 })
  let changed = 0
  for (let game = 0; game < 6; game++) {
    let state: Korvane | undefined
    const told = new Map<number, string>()
    const end = playOut(
      korvane({ talk: 'turns', lancelots: true }),
      [...Array(8).keys()],
      random,
      (next) => (state = next),
      (seat, text) => {
        const side = /^我验过\d号，他(?:当时)?是(..)/.exec(text)?.[1]
        if (!side) return
        expect(told.has(seat)).toBe(false)
        // Traitors are expected to say the opposite of what they saw, so their word is turned
        // back: 坏人 from a traitor means a good card. The teller's side is read at this moment, as
        // it may change later.
        told.set(seat, isEvil(state!, seat) ? (side === '好人' ? '坏人' : '好人') : side)
      },
    )
    const seen = (outcome(end).more as Retold).goddesResultList
    for (const [seat, side] of told) {
      // The next holder in goddess is whoever this one looked at, hence at + 1 below.
      const at = end.goddess.indexOf(seat)
      expect(side).toBe(seen[at] ? '好人' : '坏人')
      changed += Number(isEvil(end, end.goddess[at + 1]!) === (side === '好人'))
    }
  }
  expect(changed).toBeGreaterThan(0)
})
