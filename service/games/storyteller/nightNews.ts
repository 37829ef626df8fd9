import type { NightNews } from '../../../protocol/endpoints/gameB'
import { Refusal } from '../../api'
import { lineOf } from '../../accounts/words'
import { readJson } from '../../json'
import type { Given, Moment } from '../game'
import { hasPassed } from '../pace'
import { called } from '../record'
import { isNews, seatsChosen } from '../town/answers'
import { bane } from '../town/insight'
import { inWords, isTrue, type News } from '../town/news'
import { DRUNK } from '../town/roles'
import { abilityOf, afterNight, askTonight, choicesOf, isUnread, learns, wakingSeats } from '../town/rulebook'
import { isNight, isSober, keepNews, seatsOf, STORYTELLER } from '../town/town'
import { between, type Memory, sinceThen } from '../whispers'
import type { ToldTown } from './state'

/** What the night tells people: the storyteller reads it, changes what must be changed, and sends it all at once. */

/** What was said tonight between the storyteller and this seat. */
export const saidTonight = (state: ToldTown, memory: Memory, seat: number) => sinceThen(state, between(memory, seat, STORYTELLER))

/** Whom a player has chosen tonight, once there are as many as the card asks for. */
export function chosenTonight(state: ToldTown, memory: Memory, seat: number): number[] {
  // Whoever has died of it tonight was chosen all the same.
  const mayPick = (other: number) => choicesOf(state, seat).includes(other) || state.players[other]?.died === state.round
  const answers = saidTonight(state, memory, seat).flatMap(({ from, text }) => (from === seat ? [seatsChosen(text).filter(mayPick)] : []))
  return answers.find(({ length }) => length >= (abilityOf(state.players[seat]!.shown)?.picks ?? 0)) ?? []
}

/** So many seconds somebody who was asked may think; then the night goes on without their choice. */
const THINKING = 45

export function mayStillChoose(state: ToldTown, memory: Memory, seat: number, moment: Moment) {
  const last = saidTonight(state, memory, seat).at(-1)
  return !chosenTonight(state, memory, seat).length && !(last && hasPassed(last.at, THINKING, moment))
}

/** Where a player wrote a role that learns something, its hint is how the news begins. The storyteller knows the rest. */
function hintFor(state: ToldTown, seat: number) {
  const { shown } = state.players[seat]!
  return isUnread(shown) && !abilityOf(shown)!.picks ? askTonight(state, shown) : undefined
}

/** Why the news need not be true, for the storyteller alone. */
function doubtOn(state: ToldTown, seat: number, news: News): string | undefined {
  if (!isSober(state, seat)) return state.players[seat]!.role === DRUNK ? '其实是酒鬼' : '中毒'
  if (isTrue(news, state)) return undefined
  const misleading = bane(state, seat)
  return news.kind === 'demon' && news.seats.includes(misleading!) ? `${called(misleading!)}是克星` : '有人看起来像别人'
}

/** Of a role that a player wrote only the storyteller knows what comes of its choice: a line to fill in, until they have answered. */
function lineFor(state: ToldTown, memory: Memory, seqId: number): NightNews | undefined {
  const picks = chosenTonight(state, memory, seqId)
  if (!picks.length || !isUnread(state.players[seqId]!.shown)) return undefined
  const said = saidTonight(state, memory, seqId)
  const isAnswered = said.slice(said.findIndex(({ from }) => from === seqId)).some(({ from }) => from === STORYTELLER)
  return isAnswered ? undefined : { seqId, text: '', doubt: `选了${picks.map(called).join('、')}` }
}

/** How long the news waits for an answer; the storyteller may wait longer. */
const PATIENCE = 10_000

/** The messages that wait for tonight. First the questions to all who choose, for poison changes what others hear; then the news for everybody who gets some and hasn't heard it. */
export function nightNews(state: ToldTown, memory: Memory): NightNews[] {
  if (!isNight(state)) return []
  const waking = wakingSeats(state)
  const told = (seat: number) => saidTonight(state, memory, seat).filter(({ from }) => from === STORYTELLER)
  const open = waking.flatMap((seqId) => {
    const text = hintFor(state, seqId) === undefined ? askTonight(state, state.players[seqId]!.shown) : undefined
    return text && !chosenTonight(state, memory, seqId).length ? { seqId, text, asks: true as const } : []
  })
  const questions = open.filter(({ seqId }) => !told(seqId).length)
  if (questions.length || open.some(({ seqId }) => Date.now() - told(seqId)[0]!.at < PATIENCE)) return questions
  const isSettled = state.settled === state.round
  const after = isSettled ? state : afterNight(state, Object.fromEntries(waking.map((seat) => [seat, chosenTonight(state, memory, seat)])))
  return waking.flatMap((seqId) => {
    const open = lineFor(state, memory, seqId)
    if (open) return open
    const news = learns(after, seqId, chosenTonight(state, memory, seqId))
    const text = news ? inWords(news) : hintFor(state, seqId)
    // What a storyteller makes of a player's role may read like anything.
    const isTold = told(seqId).some((line) => !news || isNews(line.text))
    return text === undefined || isTold ? [] : { seqId, text, doubt: news && doubtOn(after, seqId, news) }
  })
}

export function sendNews(state: ToldTown, _seat: number, { news = '' }: Given): ToldTown {
  const lines = readJson(news)
  // One for each is all that a night can tell.
  if (!Array.isArray(lines) || lines.length > seatsOf(state).length) throw new Refusal('操作有误')
  const sent = lines.map((line: unknown) => {
    const { seqId, text, asks } = Object(line) as Partial<NightNews>
    if (typeof seqId !== 'number' || !state.players[seqId]) throw new Refusal('请选择一名玩家')
    return { seqId, text: lineOf(String(text)), asks }
  })
  const told = sent.reduce((next, { seqId, text, asks }) => (asks ? next : keepNews(next, seqId, text)), state)
  return { ...told, whispers: sent.map(({ seqId, text }) => ({ from: STORYTELLER, to: seqId, text })) }
}
