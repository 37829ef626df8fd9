/*
 * Lets robots play whole stories on a made-up clock and checks that neither side wins too often.
 * The loop in play stands in for a room: it moves the time, ends phases that have run out, gives
 * seats their turns, and keeps the lines and whispers that robots remember.
 */
import { expect, it } from 'vitest'
import { Refusal } from '../../../api'
import type { Line } from '../../talk'
import type { Moment, Phase } from '../../game'
import { EVIL_SIDE, type Whisper } from '../../talk'
import { dice } from '../../town/dice'
import { isBad, STORYTELLER } from '../../town/town'
import { OVER } from '../phases'
import type { Dravel } from '../state'
import { dravel } from '..'

/** Robots play whole stories among themselves, without a room, on dice that always fall alike. */
function play(players: number, random: () => number): Dravel {
  const seats = [...Array(players).keys(), STORYTELLER]
  // Reads moment.now when called, so moving the clock is enough.
  const moment: Moment = { now: 0, after: (seconds) => moment.now + seconds * 1000, random, options: {} }
  let state = dravel.start({ seats }, moment)
  const whispers: Whisper[] = []
  const lines: Line[] = []
  const note = (line: Partial<Line>) => lines.push({ mType: 11, content: '', mId: lines.length, mRound: state.round, since: 0, ...line })
  // News become public lines; the assistant's whispers are dropped and never reach a robot.
  const take = ({ news = [], whispers: _advice, ...next }: Phase) => {
    state = next as Dravel
    news.forEach(note)
  }
  const isHeard = (seat: number) => ({ from, to }: Whisper) => from === seat || to === seat || (to === EVIL_SIDE && Boolean(state.players[seat] && isBad(state.players[seat])))

  function turn(seat: number) {
    const move = dravel.robot(state, seat, moment, { lines, whispers: whispers.filter(isHeard(seat)) })
    const { text = '', to } = move?.given ?? {}
    // Talk goes straight into the memory, since act has no moves called say or write.
    if (move?.name === 'say') note({ content: text, publicSeqId: seat })
    else if (move?.name === 'write') whispers.push({ from: seat, to: Number(to), text, at: moment.now })
    else if (move) take(dravel.act(state, seat, move, moment))
  }

  while (state.status !== OVER) {
    moment.now += 1000
    // Three hours of story, or 10,800 rounds of the loop.
    if (moment.now > 3 * 3_600_000) throw new Error(`Round ${state.round} goes on for ever`)
    // An until of 0 means the phase has no end of its own.
    if (state.until && moment.now >= state.until) take(dravel.tick(state, moment))
    for (const seat of seats) {
      // A seat acts in about four of ten seconds. The status is read again for each seat, as an
      // earlier one may have just ended the story.
      if (state.status === OVER || random() > 0.4) continue
      try {
        turn(seat)
      } catch (error) {
        // Robots may try what isn't allowed; other errors fail the test.
        if (!(error instanceof Refusal)) throw error
      }
    }
  }
  return state
}

const STORIES = 60
const GOOD = 2

it.each([5, 7, 9, 12])('both sides can win with %i players', { timeout: 60_000 }, (players) => {
  // One set of dice runs through all the stories, so they differ from each other.
  const random = dice({ seed: players / 13 } as Dravel)
  const won = Array.from({ length: STORIES }, () => play(players, random)).filter(({ result }) => result === GOOD).length
  // Of 60 stories, good has to win 16 to 44.
  expect(won / STORIES).toBeGreaterThan(0.25)
  expect(won / STORIES).toBeLessThan(0.75)
})
