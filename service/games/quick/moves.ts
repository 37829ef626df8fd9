/*
 * Decides what each move does to the state and in which phases it is allowed. The table at the end
 * gives a move its phases, the refusal outside them and the function to run; that function checks
 * what is left to check, throws a Refusal, or returns a new state. A move that finishes a phase
 * early calls goOn for the phase that would follow anyway, or enter for a particular one.
 */
import { phase } from '../../../protocol/games/quick'
import { numberIn, Refusal } from '../../api'
import type { Moves, Play } from '../course'
import type { Given } from '../game'
import { called } from '../record'
import { HUNTER, VIRGIN } from '../town/roles'
import { hits, isPunished } from '../town/rulebook'
import { announce, isAlive, withPlayer } from '../town/town'
import { accuse, allVoted, raiseHand } from '../town/votes'
import { isFree } from './deal'
import { judge, kill } from './deaths'
import { choose, consider, withChoice } from './night'
import { mayNominate, type Quick } from './state'

/** What players do in a game without a storyteller, and when. */

function grab(state: Quick, seat: number, { roleId }: Given): Quick {
  const role = numberIn(roleId)
  if (state.bought[seat]) throw new Refusal('不可抢多个角色')
  if (!state.offers.includes(role) || !isFree(state, role)) throw new Refusal('这个角色已经被抢走了')
  return { ...state, bought: { ...state.bought, [seat]: role } }
}

/** Who has the word: in turn in the morning, then for and against whoever is accused. */
export const speaker = ({ status, line, nomination }: Quick): number | undefined =>
  ({ [phase.speeches]: line[0], [phase.accusing]: nomination?.from, [phase.defending]: nomination?.to })[status]

function nominate(state: Quick, from: number, { ySeqId }: Given, { enter }: Play<Quick>): Quick {
  if (!mayNominate(state)) throw new Refusal('不是提名阶段')
  const to = numberIn(ySeqId)
  const named = accuse(state, from, to)
  // Being named spends the virgin, whoever names her. It goes by the true role, so somebody who is
  // merely shown that card isn't marked.
  const marked = named.players[to]!.role === VIRGIN ? withPlayer(named, to, { spent: true }) : named
  // Asks about named, not marked: a spent virgin punishes nobody, so asking after the mark would
  // spare the first townsfolk too.
  if (!isPunished(named, from, to)) return enter(marked, phase.accusing)
  const proven = [from, to].reduce((town, seat) => withPlayer(town, seat, { proven: true }), marked)
  // The death is noted before the phase is entered, so that execute finds somebody executed today
  // and doesn't execute another.
  return enter(kill(announce(proven, `${called(from)}直接被处决`), from, 'execution'), phase.executing)
}

function vote(state: Quick, seat: number, given: Given, { goOn }: Play<Quick>): Quick {
  const next = raiseHand(state, seat, given)
  // The last vote to come in ends the voting before its 15 seconds are up.
  return allVoted(next) ? goOn(next) : next
}

/**
 * Goes by the card shown, not by the true role: whoever takes themselves for the hunter may shoot
 * as well.
 */
export const canShoot = ({ players, status }: Quick, seat: number) =>
  status === phase.discussion && players[seat]!.shown === HUNTER && isAlive(players[seat]!) && !players[seat]!.spent

function shoot(state: Quick, seat: number, { ySeqId }: Given, { enter }: Play<Quick>): Quick {
  const picked = numberIn(ySeqId)
  const target = state.players[picked]
  if (!canShoot(state, seat)) throw new Refusal('现在不能放箭')
  if (!target || !isAlive(target) || picked === seat) throw new Refusal('请选择一名存活的玩家')
  const spent = withPlayer(state, seat, { spent: true })
  const hit = hits(state, seat, picked)
  const shot = announce(spent, `${called(seat)}向${called(picked)}放箭，${hit ? `${called(picked)}死亡` : '什么都没有发生'}`)
  const result = hit ? `射中了${called(picked)}` : `没有射中${called(picked)}`
  // kill lets an heir follow the demon before judge looks for a winner; the other way round, a
  // game with a scarlet woman would end too soon.
  const next = judge(withChoice(hit ? kill(shot, picked, 'shot') : shot, seat, { seats: [], isFinal: true, told: result }))
  return { ...(next.result === undefined ? next : enter(next, phase.over)), reply: { result, killType: hit ? 2 : 1 } }
}

const night = { when: [phase.firstDeeds, phase.firstNews, phase.deeds, phase.news], otherwise: '现在不能使用技能' }

export const moves: Moves<Quick> = {
  grab: { when: [phase.grabbing], otherwise: '抢身份已经结束', what: grab },
  dravelskill: { ...night, what: choose },
  dravelpreskill: { ...night, what: consider },
  dravelkill: { when: [phase.discussion], otherwise: '现在不能放箭', what: shoot },
  dravelvover: {
    when: [phase.speeches, phase.accusing, phase.defending],
    otherwise: '现在没有人在发言',
    who: { is: (state, seat) => speaker(state) === seat, otherwise: '还没轮到你发言' },
    what: (state, _seat, _given, { goOn }) => goOn(state),
  },
  dravelnomination: { when: [phase.discussion, phase.lastDiscussion], otherwise: '不是提名阶段', what: nominate },
  dravelvote: { when: [phase.voting], otherwise: '现在不是投票时间', what: vote },
}
