/*
 * Sets out the moves of a story: who may make each one, in which phases, and what to answer at the
 * wrong moment. A move takes the state and returns the next one. Those that end a phase do it
 * through goOn, which turns to the next page, or through enter, which goes to a phase by name.
 * Rules that depend on more than the seat and the phase are checked inside the move, which throws
 * a Refusal.
 */
import { phase, privateRooms } from '../../../protocol/games/drovask'
import { lineTypes } from '../../../protocol/lines'
import { numberIn, Refusal } from '../../api'
import type { Moves, Play, Who } from '../course'
import type { Given } from '../game'
import { called } from '../record'
import { resultTexts } from '../town/outcome'
import { addLine, announce, isAlive, STORYTELLER, type Town } from '../town/town'
import { accuse, allVoted, raiseHand } from '../town/votes'
import { deal } from './deal'
import { become, execute, isSet, kill, playerOn, settle, stopVote } from './marks'
import { sendNews } from './nightNews'
import { nobodyInside } from './phases'
import type { ToldTown } from './state'

/** Who may do what in a story, and when. */

const storyteller: Who<ToldTown> = { is: (_state, seat) => seat === STORYTELLER, otherwise: '只有说书人可以操作' }
const player: Who<ToldTown> = { is: ({ players }, seat) => seat in players, otherwise: '说书人不能这样做' }

const anyTime = [phase.roles, phase.night, phase.day, phase.nominating, phase.accusing, phase.defending, phase.voting, phase.executing]
/**
 * Relies on the order above: dropping the first two leaves out roles and night.
 */
const byDay = anyTime.slice(2)

/** A tap for a phase that has just ended, or a second one for the same, turns no further page. */
function switchPhase(state: ToldTown, _seat: number, { status }: Given, { goOn }: Play<ToldTown>): ToldTown {
  // A missing status skips this check, so such a tap turns the page of whatever phase is on, apart
  // from the two refused below.
  if (status && Number(status) !== state.status) return state
  // Casting is left through the deal move, which calls goOn itself once the cards are there.
  if (state.status === phase.casting) throw new Refusal('请先配置角色')
  if (state.status === phase.roles) throw new Refusal('请等大家看完身份')
  return goOn(state)
}

const nominate = (state: ToldTown, from: number, to: string | undefined, { enter }: Play<ToldTown>) =>
  enter(accuse(state, from, numberIn(to)), phase.accusing)

/** The storyteller asks everybody about one of the living. */
function callVote(state: ToldTown, _seat: number, { ySeqId }: Given, { enter }: Play<ToldTown>): ToldTown {
  // The free mark is set when a party starts; without it a vote has to come from a nomination.
  if (!state.free) throw new Refusal('请先提名')
  const [to, player] = playerOn(state, ySeqId)
  if (!isAlive(player)) throw new Refusal('该玩家已死亡')
  if (!player.hasVote) throw new Refusal('该玩家已无票')
  // Goes straight to voting, past accusing and defending, with the storyteller standing in as the
  // one who nominates.
  return enter(announce({ ...state, nomination: { from: STORYTELLER, to } }, `说书人对${called(to)}发起投票`), phase.voting)
}

export const speaker = ({ status, nomination }: Town) =>
  status === phase.accusing ? nomination?.from : status === phase.defending ? nomination?.to : undefined

function vote(state: ToldTown, seat: number, given: Given, { goOn }: Play<ToldTown>): ToldTown {
  const next = raiseHand(state, seat, given)
  // The vote that completes the count turns the page at once, without a tap from the storyteller.
  return allVoted(next) ? goOn(next) : next
}

/** Into a private room, or back to the table. */
function changePlace(state: ToldTown, seat: number, { channelId, type }: Given): ToldTown {
  // Taking the seat out of all rooms first keeps it in one room at most, and lets somebody rejoin
  // their own full room, since they no longer count there.
  const others = state.rooms.map((people) => people.filter((person) => person !== seat))
  if (!isSet(type)) return { ...state, rooms: others }
  // Rooms are numbered from 1, so channel 1 is index 0. Channel 0 gives -1, which finds no room
  // and is refused below.
  const at = numberIn(channelId) - 1
  const inside = others[at]
  if (!inside) throw new Refusal('没有这个房间')
  // The storyteller neither needs nor takes up a place: in a room for two that holds the
  // storyteller and one player, another player still fits.
  if (seat !== STORYTELLER && inside.filter((person) => person !== STORYTELLER).length >= privateRooms[at]!.places)
    throw new Refusal('这个房间已经满了')
  return { ...state, rooms: others.with(at, [...inside, seat]) }
}

function end(state: ToldTown, _seat: number, { type = '' }: Given, { enter }: Play<ToldTown>): ToldTown {
  const result = Number(type)
  const content = resultTexts[result]
  if (!content) throw new Refusal('请选择游戏结果')
  // The rooms are emptied in the same step, so nobody is left in a private one when the game is
  // over.
  return enter(addLine({ ...state, result, rooms: nobodyInside() }, { mType: lineTypes.event, content }), phase.over)
}

export const moves: Moves<ToldTown> = {
  deal: {
    who: storyteller,
    when: [phase.casting],
    otherwise: '角色已经发放',
    what: (state, _seat, given, play) => play.goOn(deal(state, given, play)),
  },
  switch: { who: storyteller, when: [phase.casting, ...anyTime], otherwise: '游戏已经结束', what: switchPhase },
  execute: { who: storyteller, when: byDay, otherwise: '只有白天才能设置被处决', what: execute },
  kill: { who: storyteller, when: anyTime, otherwise: '游戏还未开始', what: kill },
  settle: { who: storyteller, when: [phase.night], otherwise: '现在不是夜晚', what: settle },
  become: { who: storyteller, when: anyTime, otherwise: '游戏还未开始', what: become },
  stopvote: { who: storyteller, when: anyTime, otherwise: '游戏还未开始', what: stopVote },
  launch: {
    who: storyteller,
    when: [phase.nominating],
    otherwise: '只有在提名阶段才可以发起提名',
    // Here the storyteller names both sides; in the nominate move below, the one who nominates is
    // the caller's own seat.
    what: (state, _seat, { launchSeqId, ySeqId }, play) => nominate(state, numberIn(launchSeqId), ySeqId, play),
  },
  callvote: { who: storyteller, when: [phase.day], otherwise: '只有白天才能发起投票', what: callVote },
  inform: { who: storyteller, when: [phase.night], otherwise: '只有夜里才能发送夜间消息', what: sendNews },
  end: { who: storyteller, when: [phase.casting, ...anyTime], otherwise: '游戏已经结束', what: end },

  nominate: {
    who: player,
    when: [phase.nominating],
    otherwise: '只有在提名阶段才可以发起提名',
    what: (state, seat, { ySeqId }, play) => nominate(state, seat, ySeqId, play),
  },
  dravelvover: {
    who: { is: (state, seat) => speaker(state) === seat, otherwise: '还没轮到你发言' },
    when: [phase.accusing, phase.defending],
    otherwise: '现在没有人在发言',
    what: (state, _seat, _given, { goOn }) => goOn(state),
  },
  dravelvote: { who: player, when: [phase.voting], otherwise: '现在不是投票时间', what: vote },
  changeplace: { when: [phase.day], otherwise: '只有自由讨论时才能加入子频道', what: changePlace },
}
