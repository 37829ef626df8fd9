import { phase } from '../../../protocol/games/quick'
import { numbersIn, Refusal } from '../../api'
import { DEMON } from '../../catalogue/roles'
import { shuffled } from '../chance'
import type { Given, Moment } from '../game'
import { inWords } from '../town/news'
import { abilityOf, afterNight, choicesOf, learns, wakingSeats } from '../town/rulebook'
import { groupOn, keepChoice } from '../town/town'
import { succeed } from './deaths'
import { type Choice, type Quick, tellAlone } from './state'

/** The nights: in their first half people choose what happens, in their second they hear what did. */

const isDeeds = ({ status }: Quick) => status === phase.firstDeeds || status === phase.deeds
const isNews = ({ status }: Quick) => status === phase.firstNews || status === phase.news

/** Who is awake in this half of the night. Whoever learns something wakes in the second one. */
export const awake = (state: Quick): number[] =>
  isDeeds(state) || isNews(state)
    ? wakingSeats(state).filter((seat) => {
        const { does, learns: news } = abilityOf(state.players[seat]!.shown)!
        return isDeeds(state) ? does : news
      })
    : []

export const picksOf = ({ players }: Quick, seat: number) => abilityOf(players[seat]!.shown)?.picks ?? 0
const choosers = (state: Quick) => awake(state).filter((seat) => picksOf(state, seat))
export const hasChosen = ({ choices }: Quick, seat: number) => Boolean(choices[seat]?.isFinal)

export const withChoice = (state: Quick, seat: number, choice: Choice): Quick => ({
  ...state,
  choices: { ...state.choices, [seat]: choice },
})

function inform(state: Quick, seat: number, seats: number[]): Quick {
  const news = learns(state, seat, seats)
  const told = news ? inWords(news) : '今晚没有新的消息'
  return withChoice(tellAlone(state, seat, told), seat, { seats, isFinal: true, told })
}

function seatsIn(state: Quick, seat: number, text: string | undefined): number[] {
  const seats = numbersIn(text)
  const among = choicesOf(state, seat)
  if (new Set(seats).size !== seats.length || seats.some((other) => !among.includes(other)) || seats.length > picksOf(state, seat))
    throw new Refusal('不能选择这名玩家')
  return seats
}

function turnOf(state: Quick, seat: number) {
  if (!choosers(state).includes(seat)) throw new Refusal('现在不能使用技能')
  if (hasChosen(state, seat)) throw new Refusal('已经发动过技能啦')
}

/** Notes whom somebody thinks of, which their own side sees. */
export function consider(state: Quick, seat: number, { ySeqId }: Given): Quick {
  turnOf(state, seat)
  return withChoice(state, seat, { seats: seatsIn(state, seat, ySeqId) })
}

export function choose(state: Quick, seat: number, { ySeqId }: Given): Quick {
  turnOf(state, seat)
  const seats = seatsIn(state, seat, ySeqId)
  if (seats.length < picksOf(state, seat)) throw new Refusal('选择人数不足')
  const next = isNews(state)
    ? inform(state, seat, seats)
    : withChoice(keepChoice(state, seat, seats), seat, {
        seats,
        isFinal: true,
      })
  return { ...next, reply: { result: next.choices[seat]!.told ?? '' } }
}

/** A demon whose player is away kills somebody all the same: a town that agrees on nobody would go on for ever. */
const preyOfTheIdle = (state: Quick, random: () => number) =>
  choosers(state)
    .filter((seat) => groupOn(state, seat) === DEMON && !state.choices[seat]?.seats.length)
    .map((seat) => [
      seat,
      shuffled(
        choicesOf(state, seat).filter((other) => other !== seat),
        random,
      ).slice(0, picksOf(state, seat)),
    ])

/** Lets come true what everybody chose. Whom somebody only thought of counts, if there was no time to say so. */
export function comeTrue(state: Quick, { random }: Pick<Moment, 'random'>): Quick {
  const chosen = Object.entries(state.choices).map(([seat, { seats }]) => [seat, seats])
  return succeed(afterNight(state, Object.fromEntries([...chosen, ...preyOfTheIdle(state, random)])))
}

/** Tells their news to those who have picked, but found no time to say so. */
export const informLate = (state: Quick): Quick =>
  choosers(state)
    .filter((seat) => !hasChosen(state, seat) && state.choices[seat]?.seats.length === picksOf(state, seat))
    .reduce((next, seat) => inform(next, seat, next.choices[seat]!.seats), state)

/** Tells their news to those who needn't choose anybody for it. */
export const informAll = (state: Quick): Quick =>
  awake(state)
    .filter((seat) => !picksOf(state, seat))
    .reduce((next, seat) => inform(next, seat, []), state)
