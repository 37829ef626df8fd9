import { phase } from '../../../protocol/games/korvane'
import { numberIn, Refusal } from '../../api'
import type { Given, Moment, Move } from '../game'
import { attackPrice, pick } from './attack'
import { EXTRA_TIME_PRICE, extraTime, prices } from './box'
import { buy } from './grab'
import { check, goOn } from './phases'
import { answer, plotPhases, propose, withoutOldPlot } from './plot'
import { holder, isEvil, type Korvane, mayChange, mission, mustRuin, proposal, teamSize, withMission, withProposal } from './state'
import { maySayDone, prolong, withoutSpeaker } from './talk'

/** Who may do what in a game, and when. */

interface Rule {
  when: readonly number[]
  /** Whose move it is; without it, everybody's at the table. */
  who?(state: Korvane, seat: number): boolean
  /** What anybody else hears. */
  otherwise?: string
  what(state: Korvane, seat: number, given: Given, moment: Moment): Korvane
}

const isCaptain = ({ captain }: Korvane, seat: number) => seat === captain
const isMember = (state: Korvane, seat: number) => proposal(state).team.includes(seat)
const hasSword = (state: Korvane, seat: number) => proposal(state).sword === seat

/** Seats as a text: "0,3,4". */
function seatsIn({ seats }: Korvane, text = ''): number[] {
  const chosen = text.split(',').map(numberIn)
  if (chosen.some((seat) => !seats.includes(seat)) || new Set(chosen).size < chosen.length) throw new Refusal('请选择在座的玩家')
  return chosen
}
const seatIn = (state: Korvane, text: string | undefined) => seatsIn(state, text)[0]!

function chooseTeam(state: Korvane, { seqIds }: Given): Korvane {
  const team = seatsIn(state, seqIds)
  if (team.length !== teamSize(state)) throw new Refusal(`这次任务需要${teamSize(state)}人`)
  return withProposal(state, { team })
}

function giveSword(state: Korvane, { seqId }: Given): Korvane {
  const sword = seatIn(state, seqId)
  if (sword === state.captain || !isMember(state, sword)) throw new Refusal('只能选择队员')
  return withProposal(state, { sword })
}

/** 1 for, 2 against. */
function isFor({ vote }: Given) {
  if (vote !== '1' && vote !== '2') throw new Refusal('操作有误')
  return vote === '1'
}

function vote(state: Korvane, seat: number, given: Given, moment: Moment): Korvane {
  const { votes } = proposal(state)
  if (seat in votes) throw new Refusal('您已投票')
  const next = withProposal(state, { votes: { ...votes, [seat]: isFor(given) } })
  return state.seats.every((other) => other in proposal(next).votes) ? goOn(next, moment) : next
}

function layCard(state: Korvane, seat: number, given: Given, moment: Moment): Korvane {
  const { cards } = mission(state)
  const success = isFor(given)
  if (seat in cards) throw new Refusal('您已投票')
  if (!success && !isEvil(state, seat)) throw new Refusal(mayChange(state, seat) ? '好兰无法投坏票' : '好人无法投坏票')
  if (success && mustRuin(state, seat)) throw new Refusal('坏兰无法投好票')
  const next = withMission(state, { cards: { ...cards, [seat]: success } })
  return proposal(state).team.every((other) => other in mission(next).cards) ? goOn(next, moment) : next
}

function cut(state: Korvane, seat: number, { seqId }: Given, moment: Moment): Korvane {
  const target = seatIn(state, seqId)
  if (target === seat || !isMember(state, target)) throw new Refusal('只能选择其他队员')
  return goOn(withMission(state, { cut: target }), moment)
}

function lookAt(state: Korvane, _seat: number, { seqId }: Given, moment: Moment): Korvane {
  const target = seatIn(state, seqId)
  if (state.goddess.includes(target)) throw new Refusal('不能查验拿过女神的玩家')
  return goOn(check(state, target), moment)
}

const ofCaptain = { who: isCaptain, otherwise: '只有队长可以操作' }
const ofEvil = { who: isEvil, otherwise: '只有坏人可以操作' }
const done: Rule = {
  when: [phase.talk, phase.plot],
  who: maySayDone,
  otherwise: '请等待其他玩家',
  what: (state, seat, _given, moment) => withoutSpeaker(state, seat, moment) ?? goOn(state, moment),
}

const moves: Readonly<Record<string, Rule>> = {
  selectrole: { when: [phase.grab], what: (state, seat, { roleId }) => buy(state, seat, Number(roleId)) },

  tmsubmit: {
    ...ofCaptain,
    when: [phase.team, phase.confirm],
    what: (state, _seat, given, moment) =>
      state.status === phase.team ? goOn(chooseTeam(state, given), moment) : chooseTeam(state, given),
  },
  tmconfirm: { ...ofCaptain, when: [phase.confirm], what: (state, _seat, given, moment) => goOn(chooseTeam(state, given), moment) },
  swordsubmit: { ...ofCaptain, when: [phase.sword], what: (state, _seat, given, moment) => goOn(giveSword(state, given), moment) },
  swordconfirm: { ...ofCaptain, when: [phase.confirmSword], what: (state, _seat, given, moment) => goOn(giveSword(state, given), moment) },

  vover: done,
  overspeech: done,
  addtime: {
    when: [phase.talk, phase.plot],
    what: (state, seat, _given, moment) => prolong(state, seat, extraTime(state.seats.length), moment),
  },

  tmvote: { when: [phase.vote], what: vote },
  tkvote: { when: [phase.mission], who: isMember, otherwise: '只有队员可以做任务', what: layCard },
  swordcut: { when: [phase.cut], who: hasSword, otherwise: '宝剑不在你手里', what: cut },
  swordcancel: {
    when: [phase.cut],
    who: hasSword,
    otherwise: '宝剑不在你手里',
    what: (state, _seat, _given, moment) => goOn(state, moment),
  },

  check: { when: [phase.check], who: (state, seat) => holder(state) === seat, otherwise: '只有女神可以验人', what: lookAt },

  fattack: { ...ofEvil, when: plotPhases, what: (state, seat, _given, moment) => propose(state, seat, moment) },
  fattackvote: { ...ofEvil, when: plotPhases, what: (state, seat, given, moment) => answer(state, seat, isFor(given), moment) },
  preattack: {
    ...ofEvil,
    when: [phase.attack],
    what: (state, seat, given, moment) => pick(state, seat, seatIn(state, given.seqId), false, moment),
  },
  attack: {
    ...ofEvil,
    when: [phase.attack],
    what: (state, seat, given, moment) => pick(state, seat, seatIn(state, given.seqId), true, moment),
  },
}

export function act(before: Korvane, seat: number, { name, given }: Move, moment: Moment): Korvane {
  const state = withoutOldPlot(before, moment)
  const rule = Object.hasOwn(moves, name) ? moves[name] : undefined
  if (!rule || !state.seats.includes(seat)) throw new Refusal('现在不能这样做')
  if (!rule.when.includes(state.status)) throw new Refusal('这个阶段已经过去了')
  if (rule.who && !rule.who(state, seat)) throw new Refusal(rule.otherwise!)
  return rule.what(state, seat, given, moment)
}

export function price(state: Korvane, seat: number, { name, given }: Move) {
  if (name === 'selectrole') return { coins: prices[Number(given.roleId)] ?? 0 }
  if (name === 'addtime') return { coins: EXTRA_TIME_PRICE }
  return name === 'attack' ? { coins: attackPrice(state, seat) } : undefined
}
