import { NOBODY_WON } from '../../../../protocol/games/drovask'
import { chosenRoles } from '../../../catalogue/chosen'
import { DEMON, TOWNSFOLK } from '../../../catalogue/roles'
import { pick } from '../../chance'
import type { Moment, Move } from '../../game'
import { hasLasted, hasPassed } from '../../pace'
import { called, type Memory } from '../../talk'
import { draw, TOO_FEW_ROLES } from '../../town/counts'
import { winner } from '../../town/endings'
import { accusedIn, seatsChosen, shotIn } from '../../town/robots/listening'
import { DRUNK } from '../../town/roles'
import { abilityOf, askTonight, heir, hits, isPunished, isUnread, wakingSeats } from '../../town/rulebook'
import { groupOn, isAlive, living, seatsOf, STORYTELLER } from '../../town/town'
import { condemned, executedToday, votesOfDay } from '../../town/votes'
import { chosenTonight, saidTonight } from '../nightNews'
import { ACCUSING, DAY, EXECUTING, NIGHT, NOMINATING, SETUP } from '../phases'
import type { Dravel } from '../state'
import { told } from '../tips'

/** A robot that tells the story. It plays by the book, through the same moves as a person. */

type Turn = (state: Dravel, moment: Moment, memory: Memory) => Move | undefined

const move = (name: string, given: Record<string, string | number> = {}): Move => ({
  name,
  given: Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)])),
})
const write = (to: number, text: string) => move('write', { to, text })
const goOn = move('switch')

const deal: Turn = (state, moment, { lines }) => {
  if (!hasLasted(state, 3, moment)) return undefined
  const roles = chosenRoles(moment.options)
  const picked = draw(seatsOf(state).length, roles, moment.random)
  const disguise = pick(roles.filter((role) => role.group === TOWNSFOLK && !picked?.includes(role)), moment.random)
  const isDrunk = picked?.some(({ id }) => id === DRUNK)
  if (!picked || (isDrunk && !disguise)) {
    if (!lines.some(({ content }) => content === TOO_FEW_ROLES)) return move('say', { text: TOO_FEW_ROLES })
    return hasLasted(state, 9, moment) ? move('end', { type: NOBODY_WON }) : undefined
  }
  return move('deal', { roleConfig: JSON.stringify(picked.map(({ id }) => id)), drunkardShowRoleId: isDrunk ? disguise!.id : -1 })
}

/** How long people may think before the night goes on without their answer. */
const PATIENCE = 45

/** To a role that only its author understands. */
const shrug = '这个角色我还不会主持，今晚先好好休息吧'

/** Asks the next one who has to choose, again where the answer can't be right. */
function ask(state: Dravel, memory: Memory, choosing: number[]): Move | undefined {
  for (const seat of choosing) {
    const said = saidTonight(state, memory, seat)
    if (!said.length) return write(seat, askTonight(state, state.players[seat]!.shown)!)
    const last = said.at(-1)!
    if (last.from === seat && !chosenTonight(state, memory, seat).length) return write(seat, seatsChosen(last.text).length ? '这样选不行，请换一个座位号' : '没有看懂，请回复座位号，例如“3号”')
  }
  return undefined
}

/** Tells the next one who learns something and hasn't heard it yet. */
function inform(state: Dravel, memory: Memory, waking: number[]): Move | undefined {
  for (const seat of waking) {
    const news = told(state, seat, chosenTonight(state, memory, seat))
    if (news && !saidTonight(state, memory, seat).some(({ text }) => text === news)) return write(seat, news)
  }
  return undefined
}

/** Asks all who choose, lets their choices come true, tells what there is to learn, and wakes the town. */
const night: Turn = (state, moment, memory) => {
  const talk = (seat: number) => saidTonight(state, memory, seat)
  const chosenBy = (seat: number) => chosenTonight(state, memory, seat)
  const isStrange = (seat: number) => isUnread(state.players[seat]!.shown)
  const isSettled = state.settled === state.round
  const all = wakingSeats(state)
  const puzzled = all.find((seat) => isStrange(seat) && talk(seat).length && !talk(seat).some(({ text }) => text === shrug))
  if (puzzled !== undefined) return write(puzzled, shrug)

  const waking = all.filter((seat) => !isStrange(seat))
  // Whoever does something has done it by then; whoever died only then awakes.
  const choosing = waking.filter((seat) => {
    const { picks, learns, wakes } = abilityOf(state.players[seat]!.shown)!
    return picks && (isSettled ? learns : wakes !== 'dying')
  })
  const question = ask(state, memory, choosing)
  if (question) return question
  if (choosing.some((seat) => !chosenBy(seat).length && !hasPassed(talk(seat).at(-1)!.at, PATIENCE, moment))) return undefined
  if (!isSettled) return move('settle', { choices: JSON.stringify(Object.fromEntries(choosing.map((seat) => [seat, chosenBy(seat)]))) })
  return inform(state, memory, waking) ?? (hasLasted(state, 8, moment) ? goOn : undefined)
}

/** Who names the virgin as the first one falls, if he is one of the townsfolk. */
const accused: Turn = (state) => {
  const { from, to } = state.nomination!
  if (!isAlive(state.players[from]!)) return goOn
  const isFirst = !state.votes.some(({ voteData }) => voteData.some(({ beVoteSeqId }) => beVoteSeqId === to))
  return isFirst && isPunished(state, from, to) ? move('execute', { ySeqId: from, type: 1 }) : undefined
}

/** Whoever says so shoots, once. Only a hunter hits, and only a demon; nobody learns why nothing happened. */
const shots: Turn = (state, _moment, { lines }) => {
  for (const { publicSeqId: seat, content, mRound } of lines) {
    const target = seat === undefined || seat === STORYTELLER || mRound !== state.round ? undefined : shotIn(content)
    if (target === undefined || !isAlive(state.players[seat!]!) || !state.players[target]) continue
    const echo = `${called(seat!)}的箭`
    if (lines.some(({ publicSeqId, content: said }) => publicSeqId === STORYTELLER && said.startsWith(echo))) continue
    if (isAlive(state.players[target]) && hits(state, seat!, target)) return move('kill', { ySeqId: target, type: 1 })
    return move('say', { text: `${echo}飞向${called(target)}，${state.players[target].died === state.round ? '正中目标' : '什么都没有发生'}` })
  }
  return undefined
}

const execute: Turn = (state, moment) => {
  if (!hasLasted(state, 3, moment)) return undefined
  const seat = condemned(state)
  if (seat !== undefined && executedToday(state) === undefined) return move('execute', { ySeqId: seat, type: 1 })
  return hasLasted(state, 7, moment) ? goOn : undefined
}

/** Whom people suspect aloud today, the most first, as long as no vote was held about them. */
function suspected(state: Dravel, { lines }: Memory): number[] {
  const counts = new Map<number, number>()
  const said = lines.filter(({ publicSeqId, mRound }) => publicSeqId !== undefined && publicSeqId !== STORYTELLER && mRound === state.round)
  for (const seat of said.flatMap(({ content }) => accusedIn(content))) counts.set(seat, (counts.get(seat) ?? 0) + 1)
  const isOpen = (seat: number) => living(state).includes(seat) && state.players[seat]!.hasVote && !votesOfDay(state).some(({ beVoteSeqId }) => beVoteSeqId === seat)
  return [...counts.keys()].filter(isOpen).sort((one, other) => counts.get(other)! - counts.get(one)!)
}

const VOTES = 3
/** A day without nominations: the storyteller asks about those who are suspected, and does what the votes say. */
const freeDay: Turn = (state, moment, memory) => {
  const votes = votesOfDay(state).length
  if (!hasLasted(state, votes ? 8 : 60, moment)) return undefined
  const [suspect] = suspected(state, memory)
  if (suspect !== undefined && votes < VOTES && executedToday(state) === undefined) return move('callvote', { ySeqId: suspect })
  const seat = condemned(state)
  if (seat !== undefined && executedToday(state) === undefined) return move('execute', { ySeqId: seat, type: 1 })
  const type = winner(state, executedToday(state) === undefined)
  return type ? move('end', { type }) : goOn
}

const after = (seconds: number): Turn => (state, moment) => (hasLasted(state, seconds, moment) ? goOn : undefined)

const turns: Record<number, Turn> = {
  [SETUP]: deal,
  [NIGHT]: night,
  [DAY]: (state, ...now) => shots(state, ...now) ?? (state.free ? freeDay : after(70))(state, ...now),
  // After a vote, people have had time to think.
  [NOMINATING]: (state, ...now) => after(votesOfDay(state).length ? 21 : 30)(state, ...now),
  [ACCUSING]: accused,
  [EXECUTING]: execute,
}

export const storyteller: Turn = (state, moment, memory) => {
  if (state.status > SETUP && state.status in turns) {
    const next = heir(state)
    const fallen = seatsOf(state).find((seat) => groupOn(state, seat) === DEMON)
    if (next !== undefined && fallen !== undefined) return move('become', { ySeqId: next, role: state.players[fallen]!.role })
    const type = winner(state, state.status === EXECUTING && condemned(state) === undefined && executedToday(state) === undefined)
    if (type) return move('end', { type })
  }
  return turns[state.status]?.(state, moment, memory)
}
