/*
 * Keeps a table of moves by name and lets them through one gate, act. The gate checks the name and
 * the seat, then the side, then the phase, so the handlers can rely on all of these. A handler
 * takes the state and returns the next one, and turns a page through goOn or enter, which set the
 * clock and run the hooks of the phases. What isn't allowed is thrown as a Refusal with the words
 * to show.
 */
import { privateRooms } from '../../../protocol/games/drovask'
import { lineTypes } from '../../../protocol/lines'
import { numberIn, Refusal } from '../../api'
import type { Given, Moment, Move } from '../game'
import { called } from '../talk'
import { results } from '../town/outcome'
import { announce, isAlive, STORYTELLER, tell, type Town } from '../town/town'
import { accuse, allVoted, raiseHand } from '../town/votes'
import { deal } from './deal'
import { become, execute, isSet, kill, playerOn, settle, stopVote } from './marks'
import { sendNews } from './nightNews'
import {
  ACCUSING,
  CARDS,
  DAY,
  DEFENDING,
  enter,
  EXECUTING,
  goOn,
  NIGHT,
  nobodyInside,
  NOMINATING,
  OVER,
  phases,
  SETUP,
  VOTING,
} from './phases'
import type { Dravel } from './state'

/** Who may do what in a story, and when. */

interface Rule {
  /** The storyteller alone, or the players alone. Without it, both. */
  who?: 'storyteller' | 'player'
  /**
   * Phase numbers, compared with state.status before the move runs.
   */
  when: number[]
  /** What is said at any other time. */
  otherwise: string
  /**
   * The seat is STORYTELLER or one that holds a player, as act has checked.
   */
  what(state: Dravel, seat: number, given: Given, moment: Moment): Dravel
}

/**
 * The order counts, for byDay cuts off the first two, CARDS and NIGHT. Moves that are also open
 * during SETUP add it themselves.
 */
const anyTime = [CARDS, NIGHT, DAY, NOMINATING, ACCUSING, DEFENDING, VOTING, EXECUTING]
const byDay = anyTime.slice(2)

/** A tap for a phase that has just ended, or a second one for the same, turns no further page. */
function switchPhase(state: Dravel, _seat: number, { status }: Given, moment: Moment): Dravel {
  // The status is the phase the tap was meant for. A tap without one counts for whatever phase is
  // on.
  if (status && Number(status) !== state.status) return state
  // Of the fixed phases only SETUP and CARDS get here, as the table shuts out OVER; hence two
  // messages.
  if (phases[state.status]!.fixed) throw new Refusal(state.status === CARDS ? '请等大家看完身份' : '请先配置角色')
  return goOn(state, moment)
}

/**
 * Goes to ACCUSING through enter, because goOn would follow NOMINATING to EXECUTING.
 */
const nominate = (state: Dravel, from: number, to: string | undefined, moment: Moment) =>
  enter(accuse(state, from, numberIn(to)), ACCUSING, moment)

/** The storyteller asks everybody about one of the living. */
function callVote(state: Dravel, _seat: number, { ySeqId }: Given, moment: Moment): Dravel {
  // Only in a free story does VOTING lead back to DAY.
  if (!state.free) throw new Refusal('请先提名')
  const [to, player] = playerOn(state, ySeqId)
  if (!isAlive(player)) throw new Refusal('该玩家已死亡')
  if (!player.hasVote) throw new Refusal('该玩家已无票')
  // No speeches here: the storyteller is the one who names, so the vote opens at once.
  return enter(announce({ ...state, nomination: { from: STORYTELLER, to } }, `说书人对${called(to)}发起投票`), VOTING, moment)
}

/**
 * If seat 2 names seat 5, this gives 2 while ACCUSING, 5 while DEFENDING, and undefined in other
 * phases.
 */
export const speaker = ({ status, nomination }: Town) =>
  status === ACCUSING ? nomination?.from : status === DEFENDING ? nomination?.to : undefined

function endSpeech(state: Dravel, seat: number, _given: Given, moment: Moment): Dravel {
  if (speaker(state) !== seat) throw new Refusal('还没轮到你发言')
  // From ACCUSING this leads to DEFENDING, or straight to EXECUTING if the accuser has died
  // meanwhile.
  return goOn(state, moment)
}

function vote(state: Dravel, seat: number, given: Given, moment: Moment): Dravel {
  const next = raiseHand(state, seat, given)
  // The last hand ends the vote before its time. It is next that goes on, so that closeVote sees
  // this hand too.
  return allVoted(next) ? goOn(next, moment) : next
}

function whisper(state: Dravel, seat: number, { channelId, type }: Given): Dravel {
  // Leaving all rooms first keeps a seat in one room at most. A refusal further down throws, so
  // the old state with the old room stays.
  const others = state.rooms.map((people) => people.filter((person) => person !== seat))
  if (!isSet(type)) return { ...state, rooms: others }
  // Channels count from 1: channel 1 is index 0, while 0 gives -1 and finds no room.
  const at = numberIn(channelId) - 1
  const inside = others[at]
  if (!inside) throw new Refusal('没有这个房间')
  // The storyteller takes up no place and gets into full rooms. As the seat has already been taken
  // out, going back into one's own full room works: of two people in two places, one is left to
  // count.
  if (seat !== STORYTELLER && inside.filter((person) => person !== STORYTELLER).length >= privateRooms[at]!.places)
    throw new Refusal('这个房间已经满了')
  return { ...state, rooms: others.with(at, [...inside, seat]) }
}

function end(state: Dravel, _seat: number, { type = '' }: Given, moment: Moment): Dravel {
  const result = Number(type)
  const content = results[result]
  if (!content) throw new Refusal('请选择游戏结果')
  // Uses enter, not goOn, so the leave hook of the phase that was on doesn't run.
  return enter(tell({ ...state, result, rooms: nobodyInside() }, { mType: lineTypes.event, content }), OVER, moment)
}

const moves: Record<string, Rule> = {
  deal: {
    who: 'storyteller',
    when: [SETUP],
    otherwise: '角色已经发放',
    // SETUP is fixed, but only switchPhase looks at that; dealing is the way out of it.
    what: (state, _seat, given, moment) => goOn(deal(state, given, moment), moment),
  },
  switch: { who: 'storyteller', when: [SETUP, ...anyTime], otherwise: '游戏已经结束', what: switchPhase },
  execute: { who: 'storyteller', when: byDay, otherwise: '只有白天才能设置被处决', what: execute },
  kill: { who: 'storyteller', when: anyTime, otherwise: '游戏还未开始', what: kill },
  settle: { who: 'storyteller', when: [NIGHT], otherwise: '现在不是夜晚', what: settle },
  become: { who: 'storyteller', when: anyTime, otherwise: '游戏还未开始', what: become },
  stopvote: { who: 'storyteller', when: anyTime, otherwise: '游戏还未开始', what: stopVote },
  launch: {
    who: 'storyteller',
    when: [NOMINATING],
    otherwise: '只有在提名阶段才可以发起提名',
    what: (state, _seat, { launchSeqId, ySeqId }, moment) => nominate(state, numberIn(launchSeqId), ySeqId, moment),
  },
  callvote: { who: 'storyteller', when: [DAY], otherwise: '只有白天才能发起投票', what: callVote },
  inform: { who: 'storyteller', when: [NIGHT], otherwise: '只有夜里才能发送夜间消息', what: sendNews },
  end: { who: 'storyteller', when: [SETUP, ...anyTime], otherwise: '游戏已经结束', what: end },

  nominate: {
    who: 'player',
    when: [NOMINATING],
    otherwise: '只有在提名阶段才可以发起提名',
    what: (state, seat, { ySeqId }, moment) => nominate(state, seat, ySeqId, moment),
  },
  dravelvover: { who: 'player', when: [ACCUSING, DEFENDING], otherwise: '现在没有人在发言', what: endSpeech },
  dravelvote: { who: 'player', when: [VOTING], otherwise: '现在不是投票时间', what: vote },
  whisper: { when: [DAY], otherwise: '只有自由讨论时才能加入子频道', what: whisper },
}

/**
 * Keyed by the side that the rule asks for, and said to the other one.
 */
const others = { storyteller: '只有说书人可以操作', player: '说书人不能这样做' }

export function act(state: Dravel, seat: number, { name, given }: Move, moment: Moment): Dravel {
  // Without hasOwn, a name like "toString" would find something that every object inherits.
  const rule = Object.hasOwn(moves, name) ? moves[name] : undefined
  const isStoryteller = seat === STORYTELLER
  if (!rule || !(isStoryteller || state.players[seat])) throw new Refusal('现在不能这样做')
  // A rule for players meets the storyteller as false !== true and is refused.
  if (rule.who && (rule.who === 'storyteller') !== isStoryteller) throw new Refusal(others[rule.who])
  if (!rule.when.includes(state.status)) throw new Refusal(rule.otherwise)
  return rule.what(state, seat, given, moment)
}
