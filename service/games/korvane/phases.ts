import { EVIL_WON, GOOD_WON, phase, reason, SEER } from '../../../protocol/games/korvane'
import { lineTypes } from '../../../protocol/lines'
import { pick, shuffled } from '../chance'
import type { Phases } from '../course'
import type { Moment } from '../game'
import { called, tell } from '../record'
import { cardsToFail, hasGoddess, missionsWithCheck } from './rulebook'
import { beginSpeeches, nextSpeaker, speechSeconds } from './speeches'
import {
  calledAll,
  goddessSeat,
  isForced,
  killer,
  type Korvane,
  mission,
  mustRuin,
  nameOf,
  patience,
  proposal,
  seatAfter,
  seatOf,
  teamSize,
  withMission,
  withProposal,
} from './state'

/** The phases of a game: how each begins, how long it lasts, what is done for whoever hasn't chosen, and what follows. */

const whenSword = (withIt: number, without: number) => (state: Korvane) => (state.variant.sword ? withIt : without)
const unlessOver = (next: (state: Korvane) => number) => (state: Korvane) => (state.result === undefined ? next(state) : phase.over)

const count = ({ missions }: Korvane, succeeded: boolean) => missions.filter((one) => one.succeeded === succeeded).length

const end = (state: Korvane, result: number, why: number): Korvane => ({ ...state, result, reason: why })

/** The cards that nobody has paid for are shuffled. */
function deal(state: Korvane, { random }: Moment): Korvane {
  const rest = [...state.line]
  for (const role of Object.values(state.bought)) rest.splice(rest.indexOf(role), 1)
  const cards = shuffled(rest, random)
  return { ...state, roles: Object.fromEntries(state.seats.map((seat) => [seat, state.bought[seat] ?? cards.pop()!])) }
}

/** Begins the next mission. Before some, two players change sides. */
function beginMission(state: Korvane): Korvane {
  const round = state.round + 1
  const missions = [...state.missions, { proposals: [], cards: {} }]
  const begun = tell({ ...state, round, missions }, `<&第${'一二三四五'[round - 1]}个任务&>`)
  return state.switches[round - 1] ? tell(begun, '<?兰斯洛特互换了阵营?>') : begun
}

/** Every team has a captain of its own. A new mission begins when the one before was decided. */
function callCaptain(state: Korvane): Korvane {
  const isFirst = !state.missions.length
  const captain = isFirst ? state.captain : seatAfter(state, state.captain)
  const ready = isFirst || mission(state).succeeded !== undefined ? beginMission(state) : state
  return withMission({ ...ready, captain }, { proposals: [...mission(ready).proposals, { captain, team: [], votes: {} }] })
}

function drawTeam(state: Korvane, { random }: Moment): Korvane {
  const { team, captain } = proposal(state)
  const others = shuffled(
    state.seats.filter((seat) => seat !== captain),
    random,
  )
  return team.length ? state : withProposal(state, { team: [captain, ...others].slice(0, teamSize(state)) })
}

function drawSword(state: Korvane, { random }: Moment): Korvane {
  const { team, captain, sword } = proposal(state)
  if (sword !== undefined && team.includes(sword)) return state
  const members = team.filter((seat) => seat !== captain)
  return withProposal(state, { sword: pick(members, random) })
}

function presentTeam(state: Korvane, moment: Moment): Korvane {
  const { proposals } = mission(state)
  return tell(
    beginSpeeches(state, moment),
    `<?第${proposals.length}轮队长：?>${called(state.captain)}，提议${calledAll(proposal(state).team)}`,
  )
}

/** More than half have to agree. Silence agrees too: nobody's sleep decides a game. */
function countVotes(state: Korvane): Korvane {
  const votes = Object.fromEntries(state.seats.map((seat) => [seat, proposal(state).votes[seat] ?? true]))
  const against = state.seats.filter((seat) => !votes[seat])
  const approved = against.length * 2 < state.seats.length
  const content = approved ? '<!组队成功!>' : '<$组队失败$>'
  const voteList = { voteTrue: state.seats.filter((seat) => votes[seat]), voteFalse: against }
  const counted = tell(
    withProposal(state, { votes, approved }),
    `${content}，${against.length ? `${calledAll(against)}反对` : '全员同意'}`,
    // Whoever argues in writing reads there who wanted what.
    state.variant.talk === 'text' ? { mType: lineTypes.vote, content, voteList } : {},
  )
  return approved || !isForced(state) ? counted : end(counted, EVIL_WON, reason.teamsRefused)
}

/** Who lays no card lets the mission succeed, unless the other one is the only one they may lay. The sword turns a card into its opposite. */
function countCards(state: Korvane): Korvane {
  const { cards, cut } = mission(state)
  const against = proposal(state).team.filter((seat) => (cards[seat] ?? !mustRuin(state, seat)) === (seat === cut)).length
  const succeeded = against < cardsToFail(state.seats.length, state.round)
  const sword = state.variant.sword ? `，大宝剑${cut === undefined ? '未发动' : `对${called(cut)}使用`}` : ''
  const counted = tell(
    withMission(state, { against, succeeded }),
    `第${state.round}个${succeeded ? '<!任务成功!>' : '<$任务失败$>'}，${against}张任务失败牌${sword}`,
  )
  return count(counted, false) === 3 ? end(counted, EVIL_WON, reason.missionsFailed) : counted
}

function afterMission(state: Korvane): number {
  if (count(state, true) === 3) return phase.plot
  return hasGoddess(state.line) && missionsWithCheck.includes(state.round) ? phase.check : phase.team
}

/** Looks at somebody's card for the goddess, who goes on to that player. */
export const check = (state: Korvane, seat: number): Korvane =>
  tell({ ...state, goddess: [...state.goddess, seat] }, `${called(goddessSeat(state)!)}查验了${called(seat)}，${called(seat)}成为新的女神`)

/** A goddess who looks at nobody leaves it to chance. After the mission of a round as many have held her as there were rounds. */
function drawCheck(state: Korvane, { random }: Moment): Korvane {
  if (state.goddess.length === state.round) return state
  const unseen = state.seats.filter((seat) => !state.goddess.includes(seat))
  return check(state, pick(unseen, random)!)
}

function strike(state: Korvane): Korvane {
  const assassin = killer(state)!
  const target = state.picks[assassin]?.target
  const told = tell(
    state,
    `<$${nameOf(state.roles[assassin]!)}$>${called(assassin)}${target === undefined ? '没有选择' : `选择了${called(target)}`}`,
  )
  if (target === seatOf(state, SEER)) return end(told, EVIL_WON, reason.seerFound)
  return end(told, GOOD_WON, state.early ? reason.earlyAttackFailed : reason.attackFailed)
}

/** Round one table, eyes close and open before the game begins, as the phones tell. */
const NIGHT = 72

/** How long phones wait for whoever has to choose. */
const forChoice = (seconds: number) => (state: Korvane) => seconds * patience(state)

export const phases: Phases<Korvane> = {
  [phase.grab]: { seconds: 10, leave: deal, next: phase.cards },
  [phase.cards]: { seconds: ({ variant }) => (variant.talk === 'table' ? NIGHT : 12), next: phase.team },

  [phase.team]: { seconds: forChoice(40), enter: callCaptain, leave: drawTeam, next: whenSword(phase.sword, phase.speeches) },
  [phase.sword]: { seconds: 20, leave: drawSword, next: phase.speeches },
  [phase.speeches]: { seconds: speechSeconds, enter: presentTeam, timeUp: nextSpeaker, next: phase.confirm },
  [phase.confirm]: { seconds: forChoice(20), next: whenSword(phase.confirmSword, phase.vote) },
  [phase.confirmSword]: { seconds: 15, leave: drawSword, next: phase.vote },
  [phase.vote]: { seconds: forChoice(20), leave: countVotes, next: phase.voted },
  [phase.voted]: { seconds: 5, next: unlessOver((state) => (proposal(state).approved ? phase.mission : phase.team)) },

  [phase.mission]: { seconds: forChoice(20), next: whenSword(phase.cut, phase.done) },
  [phase.cut]: { seconds: 15, next: phase.done },
  [phase.done]: { seconds: 10, enter: countCards, next: unlessOver(afterMission) },

  [phase.check]: { seconds: forChoice(30), leave: drawCheck, next: phase.checked },
  [phase.checked]: { seconds: 7, next: phase.team },

  [phase.plot]: { seconds: speechSeconds, enter: beginSpeeches, timeUp: nextSpeaker, next: phase.attack },
  [phase.attack]: { seconds: forChoice(30), leave: strike, next: phase.attacked },
  [phase.attacked]: { seconds: 9, next: phase.over },
  [phase.over]: { next: phase.over },
}
