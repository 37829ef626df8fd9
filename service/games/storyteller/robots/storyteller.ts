/*
 * Leads a town as the storyteller, one move per call. Before the turn of a phase it looks whether
 * somebody has to take the place of a fallen demon, then whether a side has won; casting is left
 * out of both. Otherwise the table of turns picks what the phase needs, and undefined means to
 * wait. Nothing is remembered here: each call reads from the state and the spoken lines what has
 * already been done, so a sequence such as a kill and its announcement spreads over several calls.
 */
import { NOBODY_WON, phase } from '../../../../protocol/games/drovask'
import { chosenRoles } from '../../../catalogue/chosen'
import { DEMON, TOWNSFOLK } from '../../../catalogue/roles'
import { pick } from '../../chance'
import type { Move } from '../../game'
import { hasLasted } from '../../pace'
import { called } from '../../record'
import type { Memory } from '../../whispers'
import { draw, TOO_FEW_ROLES } from '../../town/counts'
import { winner } from '../../town/verdict'
import { accusedIn } from '../../opinions'
import { shotIn } from '../../town/robots/listening'
import { DRUNK } from '../../town/roles'
import { heir, hits, isPunished } from '../../town/rulebook'
import { groupOn, isAlive, living, seatsOf, STORYTELLER } from '../../town/town'
import { condemned, executedToday, isQuietDay, votesOfDay } from '../../town/votes'
import type { ToldTown } from '../state'
import { goOn, night, type TellerTurn } from './leadNight'

/** A robot that tells the story. It plays by the book, through the same moves as a person. */

const move = (name: string, given: Record<string, string | number>): Move => ({
  name,
  given: Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)])),
})

const deal: TellerTurn = (state, moment, { lines }) => {
  if (!hasLasted(state, 3, moment)) return undefined
  const roles = chosenRoles(moment.options)
  const picked = draw(seatsOf(state).length, roles, moment.random)
  // A townsfolk who wasn't drawn, for the drunk to believe in. If all of them were drawn there is
  // nobody to pick.
  const disguise = pick(
    roles.filter((role) => role.group === TOWNSFOLK && !picked?.includes(role)),
    moment.random,
  )
  const isDrunk = picked?.some(({ id }) => id === DRUNK)
  if (!picked || (isDrunk && !disguise)) {
    // The spoken line itself marks that the town was told, so it is said once. The game ends only
    // later, which leaves time to read it.
    if (!lines.some(({ content }) => content === TOO_FEW_ROLES)) return move('say', { text: TOO_FEW_ROLES })
    return hasLasted(state, 9, moment) ? move('end', { type: NOBODY_WON }) : undefined
  }
  // The deal always carries a disguise, where -1 stands for none.
  return move('deal', { roleConfig: JSON.stringify(picked.map(({ id }) => id)), drunkardShowRoleId: isDrunk ? disguise!.id : -1 })
}

/** Who names the virgin as the first one falls, if he is one of the townsfolk. */
const accused: TellerTurn = (state) => {
  const { from, to } = state.nomination!
  // This also holds right after the execution below: once the nominator is dead, the next call
  // turns the page without waiting.
  if (!isAlive(state.players[from]!)) return goOn
  // Looks through the votes of all days, not just today's. Whoever was voted on before can't
  // punish a nominator any more.
  const isFirst = !state.votes.some(({ voteData }) => voteData.some(({ beVoteSeqId }) => beVoteSeqId === to))
  return isFirst && isPunished(state, from, to) ? move('execute', { ySeqId: from, type: 1 }) : undefined
}

/** Whoever says so shoots, once. Only a hunter hits, and only a demon; nobody learns why nothing happened. */
const shots: TellerTurn = (state, _moment, { lines }) => {
  for (const { publicSeqId: seat, content, mRound } of lines) {
    // Lines without a speaker, the storyteller's own and those of other rounds can't be shots.
    const target = seat === undefined || seat === STORYTELLER || mRound !== state.round ? undefined : shotIn(content)
    if (target === undefined || !isAlive(state.players[seat!]!) || !state.players[target]) continue
    const echo = `${called(seat!)}的箭`
    // An answer that begins with the shooter's name marks his shot as spent. Rounds aren't
    // compared here, so a new shot on a later day is passed over too.
    if (lines.some(({ publicSeqId, content: said }) => publicSeqId === STORYTELLER && said.startsWith(echo))) continue
    // The kill comes first and without words. On the next call the target is dead since this
    // round, so the same line leads to “正中目标”.
    if (isAlive(state.players[target]) && hits(state, seat!, target)) return move('kill', { ySeqId: target, type: 1 })
    return move('say', {
      text: `${echo}飞向${called(target)}，${state.players[target].died === state.round ? '正中目标' : '什么都没有发生'}`,
    })
  }
  return undefined
}

const execute: TellerTurn = (state, moment) => {
  if (!hasLasted(state, 3, moment)) return undefined
  const seat = condemned(state)
  // Asking for today's execution keeps this from being repeated on the calls between the third and
  // the seventh second.
  if (seat !== undefined && executedToday(state) === undefined) return move('execute', { ySeqId: seat, type: 1 })
  return hasLasted(state, 7, moment) ? goOn : undefined
}

/** Whom people suspect aloud today, the most first, as long as no vote was held about them. */
function suspected(state: ToldTown, { lines }: Memory): number[] {
  const counts = new Map<number, number>()
  const said = lines.filter(({ publicSeqId, mRound }) => publicSeqId !== undefined && publicSeqId !== STORYTELLER && mRound === state.round)
  // Each accusation counts, so one person who repeats himself adds to the number again.
  for (const seat of said.flatMap(({ content }) => accusedIn(content))) counts.set(seat, (counts.get(seat) ?? 0) + 1)
  const isOpen = (seat: number) =>
    living(state).includes(seat) && state.players[seat]!.hasVote && !votesOfDay(state).some(({ beVoteSeqId }) => beVoteSeqId === seat)
  // Where two have the same count, the one who was named first stays in front, because sorting
  // keeps their order.
  return [...counts.keys()].filter(isOpen).sort((one, other) => counts.get(other)! - counts.get(one)!)
}

/**
 * The most votes the robot calls in one free day.
 */
const VOTES = 3
/** A day without nominations: the storyteller asks about those who are suspected, and does what the votes say. */
const freeDay: TellerTurn = (state, moment, memory) => {
  const votes = votesOfDay(state).length
  // The first vote waits for a minute of talk, later steps just for a short pause.
  if (!hasLasted(state, votes ? 8 : 60, moment)) return undefined
  const [suspect] = suspected(state, memory)
  // An execution ends the asking, even if votes are left and others are suspected.
  if (suspect !== undefined && votes < VOTES && executedToday(state) === undefined) return move('callvote', { ySeqId: suspect })
  const seat = condemned(state)
  if (seat !== undefined && executedToday(state) === undefined) return move('execute', { ySeqId: seat, type: 1 })
  // Comes after the execution, so the verdict knows whether the day passed without one.
  const type = winner(state, executedToday(state) === undefined)
  return type ? move('end', { type }) : goOn
}

const after =
  (seconds: number): TellerTurn =>
  (state, moment) =>
    hasLasted(state, seconds, moment) ? goOn : undefined

const turns: Record<number, TellerTurn> = {
  [phase.casting]: deal,
  [phase.night]: night,
  // Shots go first, so the clock can't turn the page over one that is still unanswered.
  [phase.day]: (state, ...now) => shots(state, ...now) ?? (state.free ? freeDay : after(70))(state, ...now),
  // After a vote, people have had time to think.
  [phase.nominating]: (state, ...now) => after(votesOfDay(state).length ? 21 : 30)(state, ...now),
  [phase.accusing]: accused,
  [phase.executing]: execute,
}

export const storyteller: TellerTurn = (state, moment, memory) => {
  // While casting, no roles have been dealt, so there is nobody to judge. Phases without a turn
  // here are left alone as well.
  if (state.status > phase.casting && state.status in turns) {
    const next = heir(state)
    const fallen = seatsOf(state).find((seat) => groupOn(state, seat) === DEMON)
    // The heir takes over the very role of the one who fell. This goes before the verdict, so a
    // winner is sought only when nobody steps in.
    if (next !== undefined && fallen !== undefined) return move('become', { ySeqId: next, role: state.players[fallen]!.role })
    // A day without an execution counts only in this phase, when no more nominations can follow.
    const type = winner(state, state.status === phase.executing && isQuietDay(state))
    if (type) return move('end', { type })
  }
  return turns[state.status]?.(state, moment, memory)
}
