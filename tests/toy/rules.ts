import { game } from '../../protocol/endpoints/game'
import { gameH } from '../../protocol/endpoints/gameH'
import type { SeatGame } from '../../protocol/records'
import type { LiarOver } from '../../protocol/status'
import { flag, numberIn, Refusal } from '../../service/api'
import type { Ended, Game, Moment, Outcome, Phase } from '../../service/games/game'

/**
 * The smallest whole game, for tests of the rooms. Everybody holds a secret number. In turn they speak, may pay to look at
 * somebody's number, and may show their own, which ends the turn. At the end the highest number is first.
 */

const TURN = 4000
const OVER = 8000
const SECONDS = 30
export const LOOK_PRICE = 10

interface Toy extends Phase {
  numbers: Record<number, number>
  speaker: number
  /** Who has looked, and who has shown. */
  looked: number[]
  shown: number[]
}

const seatsOf = ({ numbers }: Toy) => Object.keys(numbers).map(Number)

function nextTurn(state: Toy, { now, after }: Moment): Toy {
  const speaker = seatsOf(state).find((seat) => seat > state.speaker)
  if (speaker === undefined) return { ...state, status: OVER, until: 0, news: [{ mType: 1, content: '揭晓结果' }] }
  return { ...state, speaker, since: now, until: after(SECONDS), news: [{ mType: 1, content: `${speaker + 1}号发言` }] }
}

const moves: Record<string, (state: Toy, seat: number, other: number, moment: Moment) => Toy> = {
  vover: (state, _seat, _other, moment) => nextTurn(state, moment),
  show: (state, seat, _other, moment) => nextTurn({ ...state, shown: [...state.shown, seat] }, moment),
  look(state, seat, other) {
    const number = state.numbers[other]
    if (number === undefined || other === seat) throw new Refusal('请选择另一名玩家')
    const news = [{ mType: 1, content: `${other + 1}号的数字是${number}`, to: [seat] }]
    return { ...state, looked: [...state.looked, seat], news, reply: { result: String(number) } }
  },
}

const seatSeen = (state: Toy, seat: number, viewer: number): Partial<SeatGame> => ({
  selfRole: seat === viewer || state.shown.includes(seat) ? state.numbers[seat]! : 0,
  isCaptain: flag(seat === state.speaker),
  isGoddess: flag(state.looked.includes(seat)),
})

function outcome(state: Toy): Outcome {
  const ranking = seatsOf(state).sort((one, other) => state.numbers[other]! - state.numbers[one]!)
  const endings = ranking.map((seat, at) => [
    seat,
    { role: state.numbers[seat]!, place: at + 1, points: state.numbers[seat]!, won: at === 0, experience: 10 - at },
  ])
  return { result: ranking[0]!, counts: true, endings: Object.fromEntries(endings) }
}

const overdata = ({ result, endings, people, self, medals }: Ended): LiarOver => {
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
  start({ seats }, { now, after, random }) {
    const numbers = Object.fromEntries(seats.map((seat) => [seat, 1 + Math.floor(random() * 9) * 10 + seat]))
    return { status: TURN, round: 1, since: now, until: after(SECONDS), numbers, speaker: seats[0]!, looked: [], shown: [] }
  },
  act(state, seat, { name, given }, moment) {
    const move = Object.hasOwn(moves, name) ? moves[name] : undefined
    if (!move || seat !== state.speaker) throw new Refusal('还没轮到你')
    return move(state, seat, numberIn(given.seqId), moment)
  },
  price: (_state, _seat, { name }) => (name === 'look' ? { coins: LOOK_PRICE } : undefined),
  tick: nextTurn,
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
  robot: ({ speaker, since }, seat, { now, after }) =>
    seat === speaker && now - since > after(3) - now ? { name: 'vover', given: {} } : undefined,
  phases: { [TURN]: 'turn', [OVER]: 'over' },
  over: OVER,
}
