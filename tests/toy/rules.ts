/*
 * Defines a complete game as phases, moves and functions that give back a new state. `start` deals
 * the numbers and enters the first turn; `course` gets the phases and moves, and `passOn` hands
 * the word on until the speaker is -1 and the result phase is next. `outcome` ranks the seats by
 * number, and `overdata` turns the endings into what the result screen gets.
 */
import { game } from '../../protocol/endpoints/game'
import { gameH } from '../../protocol/endpoints/gameH'
import type { SeatGame } from '../../protocol/records'
import type { LiarOver } from '../../protocol/status'
import { flag, numberIn, Refusal } from '../../service/api'
import { course, type Moves, type Phases } from '../../service/games/course'
import type { Ended, Game, Outcome, GameState } from '../../service/games/game'

/**
 * The smallest whole game, for tests of the rooms. Everybody holds a secret number. In turn they speak, may pay to look at
 * somebody's number, and may show their own, which ends the turn. At the end the highest number is first.
 */

const TURN = 4000
const OVER = 8000
export const LOOK_PRICE = 10

interface Toy extends GameState {
  numbers: Record<number, number>
  speaker: number
  /** Who has looked, and who has shown. */
  looked: number[]
  shown: number[]
}

/**
 * Whole-number keys come out in ascending order, so seats are listed from the lowest up.
 */
const seatsOf = ({ numbers }: Toy) => Object.keys(numbers).map(Number)

/** Whoever has spoken passes the word on; after the last one it is -1. */
const passOn = (state: Toy): Toy => ({ ...state, speaker: seatsOf(state).find((seat) => seat > state.speaker) ?? -1 })
/**
 * Replaces any lines the state had, so a second call on its result keeps only the later line.
 */
const tell = (state: Toy, content: string, more = {}): Toy => ({ ...state, lines: [{ mType: 1, content, ...more }] })

const phases: Phases<Toy> = {
  [TURN]: {
    seconds: 30,
    enter: (state) => tell(state, `${state.speaker + 1}号发言`),
    leave: passOn,
    next: ({ speaker }) => (speaker < 0 ? OVER : TURN),
  },
  [OVER]: { enter: (state) => tell(state, '揭晓结果'), next: OVER },
}

const inTurn = { when: [TURN], who: { is: ({ speaker }: Toy, seat: number) => seat === speaker, otherwise: '还没轮到你' } }

const moves: Moves<Toy> = {
  vover: { ...inTurn, what: (state, _seat, _given, { goOn }) => goOn(state) },
  show: { ...inTurn, what: (state, seat, _given, { goOn }) => goOn({ ...state, shown: [...state.shown, seat] }) },
  look: {
    ...inTurn,
    what(state, seat, { seqId }) {
      const other = numberIn(seqId)
      const number = state.numbers[other]
      if (number === undefined || other === seat) throw new Refusal('请选择另一名玩家')
      // `to` holds only the asker, so the line is private, while `looked` lets everybody see that
      // a look was taken.
      const told = tell(state, `${other + 1}号的数字是${number}`, { to: [seat] })
      return { ...told, looked: [...state.looked, seat], reply: { result: String(number) } }
    },
  },
}

const steps = course<Toy>({ phases, moves, plays: ({ numbers }, seat) => seat in numbers })

/**
 * 0 stands for a hidden number; a dealt one is at least 1, so the two can't be confused.
 */
const seatSeen = (state: Toy, seat: number, viewer: number): Partial<SeatGame> => ({
  selfRole: seat === viewer || state.shown.includes(seat) ? state.numbers[seat]! : 0,
  isCaptain: flag(seat === state.speaker),
  isGoddess: flag(state.looked.includes(seat)),
})

function outcome(state: Toy): Outcome {
  // With 41, 12 and 73 at seats 0, 1 and 2 the ranking is 2, 0, 1: seat 2 wins with 10 experience,
  // seat 0 gets 9 and seat 1 gets 8.
  const ranking = seatsOf(state).sort((one, other) => state.numbers[other]! - state.numbers[one]!)
  const endings = ranking.map((seat, at) => [
    seat,
    { role: state.numbers[seat]!, place: at + 1, points: state.numbers[seat]!, won: at === 0, experience: 10 - at },
  ])
  return { result: ranking[0]!, counts: true, endings: Object.fromEntries(endings) }
}

const overdata = ({ result, endings, people, self, medals }: Ended): LiarOver => {
  // Sorts a copy by place, so `people` stays as it came; everybody in it needs an ending.
  const ranked = people.toSorted((one, other) => endings[one.userGame.seqId]!.place! - endings[other.userGame.seqId]!.place!)
  const user = ranked.map((entry) => ({
    ...entry,
    userGame: { ...entry.userGame, addExperience: endings[entry.userGame.seqId]!.experience },
  }))
  return {
    gameResult: result,
    addExperience: self ? endings[self.userGame.seqId]!.experience : 0,
    user: self,
    medalCompleteList: medals,
    bolSelfRank: flag(self),
    allUser: { user },
  }
}

export const toy: Game<Toy> = {
  ...steps,
  start({ seats }, moment) {
    // The seat is added to 1, 11 and so on up to 81: a draw of 0.5 gives 41 at seat 0 and 42 at
    // seat 1. Among seats 0 to 9 the last digits differ, so there are no ties.
    const numbers = Object.fromEntries(seats.map((seat) => [seat, 1 + Math.floor(moment.random() * 9) * 10 + seat]))
    // The first seat must be the lowest, as the word only moves to higher ones.
    return steps.enter({ status: TURN, round: 1, since: 0, until: 0, numbers, speaker: seats[0]!, looked: [], shown: [] }, TURN, moment)
  },
  price: (_state, _seat, { name }) => (name === 'look' ? { coins: LOOK_PRICE } : undefined),
  view: (state, viewer) => ({
    game: { curRoundLuckCard: 'Q', statusData: { videoSeqId: state.speaker, lastProduceCount: 0 } },
    seats: Object.fromEntries(seatsOf(state).map((seat) => [seat, seatSeen(state, seat, viewer)])),
  }),
  idle: { game: { curRoundLuckCard: 'Q', statusData: { videoSeqId: '', lastProduceCount: 0 } } },
  voice: ({ speaker }, seat) => ({ floor: speaker, place: 0, speaks: seat === speaker }),
  outcome,
  calls: [
    [gameH.question, 'show'],
    [game.attack, 'look'],
  ],
  results: [[gameH.overdata, overdata]],
  // `after(3) - now` is the length of three seconds as the moment counts them. A robot holds the
  // word longer than that, then passes it on; it never looks or shows.
  robot: ({ speaker, since }, seat, { now, after }) =>
    seat === speaker && now - since > after(3) - now ? { name: 'vover', given: {} } : undefined,
  over: OVER,
}
