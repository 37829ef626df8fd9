/*
 * Ties the names of moves to the phases that accept them, to the players who may make them and to
 * what they do. A handler reads the text it was given, throws a Refusal if that breaks a rule, and
 * otherwise returns the next state. When a move completes its phase, the handler hands that state
 * to goOn; what then happens and what follows is set in phases.ts. The price of a move is looked
 * up apart from the table, by the same names.
 */
import { phase } from '../../../protocol/games/korvane'
import { numberIn, Refusal } from '../../api'
import type { Moves, Play, Who } from '../course'
import type { Given, Move } from '../game'
import { attackPrice, nameSeer } from './attack'
import { EXTRA_TIME_PRICE, extraTime, prices } from './rulebook'
import { buy } from './grab'
import { check } from './phases'
import { answer, plotPhases, propose } from './plot'
import { endSpeech, maySayDone, prolong } from './speeches'
import { goddessSeat, isEvil, type Korvane, mayChange, mission, mustRuin, proposal, teamSize, withMission, withProposal } from './state'

/** Who may do what in a game, and when. */

const isMember = (state: Korvane, seat: number) => proposal(state).team.includes(seat)

const captain: Who<Korvane> = { is: (state, seat) => state.captain === seat, otherwise: '只有队长可以操作' }
const evil: Who<Korvane> = { is: isEvil, otherwise: '只有坏人可以操作' }
const member: Who<Korvane> = { is: isMember, otherwise: '只有队员可以做任务' }
const sword: Who<Korvane> = { is: (state, seat) => proposal(state).sword === seat, otherwise: '宝剑不在你手里' }
const goddess: Who<Korvane> = { is: (state, seat) => goddessSeat(state) === seat, otherwise: '只有女神可以验人' }

/** Seats as a text: "0,3,4". */
function seatsIn({ seats }: Korvane, text = ''): number[] {
  // Splitting even an empty text yields one entry, so there is always a first seat for seatIn to
  // take.
  const chosen = text.split(',').map(numberIn)
  // A seat named twice is refused here: "3,3" gives two entries but a set of one. Otherwise it
  // would pass the count in chooseTeam with too few people.
  if (chosen.some((seat) => !seats.includes(seat)) || new Set(chosen).size < chosen.length) throw new Refusal('请选择在座的玩家')
  return chosen
}
const seatIn = (state: Korvane, text: string | undefined) => seatsIn(state, text)[0]!

function chooseTeam(state: Korvane, { seqIds }: Given): Korvane {
  const team = seatsIn(state, seqIds)
  if (team.length !== teamSize(state)) throw new Refusal(`这次任务需要${teamSize(state)}人`)
  return withProposal(state, { team })
}

/**
 * Serves both the first choice and the confirmation. The captain can hand the sword only to
 * somebody else on the team, the same rule by which drawSword picks when time runs out.
 */
function giveSword(state: Korvane, { seqId }: Given): Korvane {
  const sword = seatIn(state, seqId)
  if (sword === state.captain || !isMember(state, sword)) throw new Refusal('只能选择队员')
  return withProposal(state, { sword })
}

/** 1 for, 2 against. */
function isFor({ vote }: Given) {
  // Team votes, mission cards and answers to an attack proposal all pass through here. A missing
  // or unknown vote is refused, so that it can't count as a "no".
  if (vote !== '1' && vote !== '2') throw new Refusal('操作有误')
  return vote === '1'
}

/**
 * A vote can't be changed once given. The last one ends the phase early; if time runs out first,
 * countVotes takes the missing ones as agreement.
 */
function vote(state: Korvane, seat: number, given: Given, { goOn }: Play<Korvane>): Korvane {
  const { votes } = proposal(state)
  if (seat in votes) throw new Refusal('您已投票')
  const next = withProposal(state, { votes: { ...votes, [seat]: isFor(given) } })
  // Has to look at next, since state still lacks the vote just given and the last voter would
  // never end the phase.
  return state.seats.every((other) => other in proposal(next).votes) ? goOn(next) : next
}

/**
 * True is a card for success, false one against. Only evil players may lay false, and whoever must
 * ruin the mission may lay nothing else. Only the team is waited for, not the table.
 */
function layCard(state: Korvane, seat: number, given: Given, { goOn }: Play<Korvane>): Korvane {
  const { cards } = mission(state)
  const success = isFor(given)
  if (seat in cards) throw new Refusal('您已投票')
  // Both texts refuse the same card; players who may change sides just get a wording of their own.
  if (!success && !isEvil(state, seat)) throw new Refusal(mayChange(state, seat) ? '好兰无法投坏票' : '好人无法投坏票')
  if (success && mustRuin(state, seat)) throw new Refusal('坏兰无法投好票')
  const next = withMission(state, { cards: { ...cards, [seat]: success } })
  return proposal(state).team.every((other) => other in mission(next).cards) ? goOn(next) : next
}

/**
 * Only notes whose card is turned. The cards stay as laid, and countCards reverses that one when
 * it counts. After swordcancel no cut is set, so nothing is turned.
 */
function cut(state: Korvane, seat: number, { seqId }: Given, { goOn }: Play<Korvane>): Korvane {
  const target = seatIn(state, seqId)
  if (target === seat || !isMember(state, target)) throw new Refusal('只能选择其他队员')
  return goOn(withMission(state, { cut: target }))
}

function lookAt(state: Korvane, _seat: number, { seqId }: Given, { goOn }: Play<Korvane>): Korvane {
  const target = seatIn(state, seqId)
  // The list holds the present goddess too, so she can't choose herself either.
  if (state.goddess.includes(target)) throw new Refusal('不能查验拿过女神的玩家')
  // Adding the target makes the list as long as the round number, by which drawCheck knows that it
  // needn't draw anybody.
  return goOn(check(state, target))
}

const done: Moves<Korvane>[string] = {
  when: [phase.speeches, phase.plot],
  who: { is: maySayDone, otherwise: '请等待其他玩家' },
  what: (state, seat, _given, play) => endSpeech(state, seat, play),
}

export const moves: Moves<Korvane> = {
  selectrole: { when: [phase.grab], what: (state, seat, { roleId }) => buy(state, seat, Number(roleId)) },

  tmsubmit: {
    when: [phase.team, phase.confirm],
    who: captain,
    // In the team phase the choice moves the game on. While confirming, it only replaces the team,
    // and the captain still has to send tmconfirm. A new team may leave out whoever was given the
    // sword, which is why drawSword tests membership again later.
    what: (state, _seat, given, { goOn }) => {
      const chosen = chooseTeam(state, given)
      return state.status === phase.team ? goOn(chosen) : chosen
    },
  },
  tmconfirm: { when: [phase.confirm], who: captain, what: (state, _seat, given, { goOn }) => goOn(chooseTeam(state, given)) },
  swordsubmit: { when: [phase.sword], who: captain, what: (state, _seat, given, { goOn }) => goOn(giveSword(state, given)) },
  swordconfirm: { when: [phase.confirmSword], who: captain, what: (state, _seat, given, { goOn }) => goOn(giveSword(state, given)) },

  vover: done,
  overspeech: done,
  addtime: {
    when: [phase.speeches, phase.plot],
    what: (state, seat, _given, play) => prolong(state, seat, extraTime(state.seats.length), play),
  },

  tmvote: { when: [phase.vote], what: vote },
  tkvote: { when: [phase.mission], who: member, what: layCard },
  swordcut: { when: [phase.cut], who: sword, what: cut },
  swordcancel: { when: [phase.cut], who: sword, what: (state, _seat, _given, { goOn }) => goOn(state) },

  check: { when: [phase.check], who: goddess, what: lookAt },

  fattack: { when: plotPhases, who: evil, what: (state, seat, _given, play) => propose(state, seat, play) },
  fattackvote: { when: plotPhases, who: evil, what: (state, seat, given, play) => answer(state, seat, isFor(given), play) },
  preattack: {
    when: [phase.attack],
    who: evil,
    what: (state, seat, { seqId }, play) => nameSeer(state, seat, seatIn(state, seqId), false, play),
  },
  attack: {
    when: [phase.attack],
    who: evil,
    // Differs from preattack only in the true handed to nameSeer, and of the two only this one can
    // cost coins.
    what: (state, seat, { seqId }, play) => nameSeer(state, seat, seatIn(state, seqId), true, play),
  },
}

/**
 * Undefined means that the move has no price. A roleId that isn't in the list of prices comes to 0
 * coins here, not to a refusal.
 */
export function price(state: Korvane, seat: number, { name, given }: Move) {
  if (name === 'selectrole') return { coins: prices[Number(given.roleId)] ?? 0 }
  if (name === 'addtime') return { coins: EXTRA_TIME_PRICE, card: 'card-time' }
  return name === 'attack' ? { coins: attackPrice(state, seat) } : undefined
}
