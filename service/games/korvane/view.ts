/*
 * Turns the one full state of a game into what a single seat may see, without changing that state.
 * The main function puts together texts and flags for the viewer, the data of the current phase,
 * and an entry for each seat as the viewer sees it. Secrets are held back here by comparing
 * viewer, seat and phase, so a new field needs the same care. Many of these checks compare phases
 * by size and rely on the order of their numbers.
 */
import { EVIL_LANCELOT, EVIL_WON, hint, phase, roles } from '../../../protocol/games/korvane'
import type { SeatGame } from '../../../protocol/records'
import type { KorvaneGame, KorvanePhase, KorvaneStatus } from '../../../protocol/status'
import { flag } from '../../api'
import type { Moment, View, Voice } from '../game'
import { called } from '../record'
import { attackPrice, attacks, marks } from './attack'
import { cardsToFail } from './rulebook'
import { offer } from './grab'
import { guide } from './guide'
import { toldMissions } from './missions'
import { isAsked, mayPlot } from './plot'
import { speaker } from './speeches'
import {
  areSwitched,
  calledAll,
  goddessSeat,
  isEvil,
  isForced,
  killer,
  known,
  knownEvil,
  type Korvane,
  lookedAt,
  mayChange,
  mission,
  mustRuin,
  nameOf,
  proposal,
  teamSize,
  wasEvil,
} from './state'

/** What each one may know. Everything that a phone hears of a game passes here. */

const isDealt = (state: Korvane, seat: number) => state.roles[seat] !== undefined
/**
 * The check for a dealt role has to come first: looking up the side of a seat without a role would
 * throw. The side is the present one, so it follows a change of sides.
 */
const isTraitor = (state: Korvane, seat: number) => isDealt(state, seat) && isEvil(state, seat)

/** A traitor on a mission is reminded of what it takes, and of who else could do it. */
function advice(state: Korvane, seat: number) {
  if (state.status !== phase.mission || !isTraitor(state, seat)) return ''
  // Only those whom this seat knows to be evil are named. An evil player on the team who is hidden
  // from it stays hidden, as the hint would otherwise give them away.
  const friends = knownEvil(state, seat).filter((other) => proposal(state).team.includes(other))
  const own = mustRuin(state, seat) ? '你只能出失败牌。' : ''
  return `${own}${cardsToFail(state.seats.length, state.round)}张失败牌，任务就会失败${friends.length ? `。队友${calledAll(friends)}也在队伍里` : ''}`
}

/** Who has decided shows at once, so that nobody waits in vain; what they decided does not. */
function decided(state: Korvane): number[] {
  // The votes are keyed by seat, and only the keys go out. Object keys are strings, hence the
  // conversion.
  if (state.status === phase.vote) return Object.keys(proposal(state).votes).map(Number)
  if (state.status === phase.mission) return Object.keys(mission(state).cards).map(Number)
  // A pick that is not final yet may still change, so it does not count as decided.
  return state.status === phase.attack ? state.seats.filter((seat) => state.picks[seat]?.final) : []
}

/** What the goddess saw is for her alone. */
function sight(state: Korvane, seat: number): Partial<KorvanePhase> {
  // Whoever is looked at becomes the next holder, so the last two entries are the one who looked
  // and the one who was seen. With [3, 1, 4], seat 1 looked at seat 4.
  const [from, to] = state.goddess.slice(-2) as [number, number]
  const good = !isEvil(state, to)
  if (from !== seat) return { showCheckSeqId: to, showRoleResultText: `${called(from)}查验了${called(to)}，结果只有他知道` }
  return { showCheckSeqId: to, showRoleResult: flag(good), showRoleResultText: `${called(to)}是${good ? '好人' : '坏人'}` }
}

/**
 * The empty value of each field. A phase is laid over it, so whatever does not apply keeps its
 * empty value, and the idle view sends it as it is.
 */
const nothing: KorvanePhase = {
  videoSeqId: '',
  teamNum: 0,
  teamSeqIdList: [],
  teamResult: 0,
  doneSeqIdList: [],
  badRoleTips: '',
  curGoddessSeqId: -1,
  showCheckSeqId: '',
  showRoleResult: '',
  showRoleResultText: '',
  historyGoddessSeqList: [],
  killResult: 0,
  killSeqId: -1,
  killAttackList: [],
}

/**
 * Spreading false or 0 adds nothing, which is how the conditional parts drop out. The team is read
 * only once there is a mission, because before that there is no proposal to read. Seats count from
 * 0, so -1 stands for nobody.
 */
const phaseFor = (state: Korvane, seat: number): KorvanePhase => ({
  ...nothing,
  videoSeqId: speaker(state) ?? '',
  ...(state.missions.length && {
    teamNum: teamSize(state),
    teamSeqIdList: proposal(state).team.map((seqId) => ({ seqId })),
    teamResult: flag(proposal(state).approved),
  }),
  doneSeqIdList: decided(state),
  badRoleTips: advice(state, seat),
  curGoddessSeqId: state.status === phase.check ? goddessSeat(state)! : -1,
  historyGoddessSeqList: state.goddess,
  ...(state.status === phase.checked && sight(state, seat)),
  ...(state.status === phase.attacked && {
    killResult: flag(state.result === EVIL_WON),
    killSeqId: state.picks[killer(state)!]?.target ?? -1,
    killAttackList: attacks(state),
  }),
})

/** When the evil side speaks about the seer, everybody hears who belongs to it; when it has struck, also who was who there. */
function shown(state: Korvane, viewer: number, seat: number): number {
  if (!isDealt(state, seat)) return 0
  // One's own role stays as it was dealt, even after a change of sides.
  if (seat === viewer) return state.roles[seat]!
  const isTold = state.status >= phase.plot
  // From the plot on, evil players see each other's exact roles, while the others get just the
  // hint until the attack is over. This must come before the part on private knowledge, which
  // would tell less.
  if (isTold && isEvil(state, seat)) return state.status >= phase.attacked || isTraitor(state, viewer) ? state.roles[seat]! : hint.evil
  if (!isDealt(state, viewer)) return 0
  const role = known(state, viewer)[seat] ?? 0
  // What the goddess has seen says more than a hint, and less than a role.
  const hasSeen = lookedAt(state, viewer) === seat && !roles[role]
  // The side is the one at the time of the look, so a later change does not show through. From the
  // plot on, all who are evil now were answered for above; a hint of evil left over here is out of
  // date and turns to good.
  const sight = hasSeen ? hint[wasEvil(state, viewer) ? 'evil' : 'good'] : role
  // Whoever was evil and has changed sides is no longer one of those.
  return isTold && sight === hint.evil ? hint.good : sight
}

function seatFor(state: Korvane, viewer: number, seat: number, now: number): Partial<SeatGame> {
  const { status, captain, missions } = state
  // The team shows only after it has been chosen and until the goddess checks. Otherwise it is
  // undefined, and the flags for member and sword come out as not set.
  const team = missions.length && status > phase.team && status < phase.check ? proposal(state) : undefined
  const own = seat === viewer && isTraitor(state, seat)
  // While the result of a check is shown, the goddess already belongs to the next seat, so the
  // mark stays with the one before. The price of an attack and the wait go only to an evil
  // viewer's own entry; the wait is rounded up to seconds, so 1200 ms left gives 2, and a time
  // gone by gives 0.
  return {
    selfRole: seat === viewer ? (state.roles[seat] ?? state.bought[seat] ?? 0) : 0,
    showRole: shown(state, viewer, seat),
    isCaptain: flag(missions.length && status < phase.plot && seat === captain),
    isMember: flag(team?.team.includes(seat)),
    isSwordHolder: flag(team?.sword === seat),
    isGoddess: flag(seat === (status === phase.checked ? state.goddess.at(-2) : goddessSeat(state))),
    overSpeech: flag(status === phase.speeches && !state.speakers.includes(seat)),
    badOverSpeech: flag(status === phase.plot && !state.speakers.includes(seat)),
    attackData: status === phase.attack && isTraitor(state, viewer) ? marks(state, seat) : [],
    attackResultData: status === phase.attacked ? marks(state, seat) : [],
    ...(own && { attackCoin: attackPrice(state, seat), fAttackTTL: Math.max(0, Math.ceil((state.plotRests - now) / 1000)) }),
  }
}

/** What somebody reads on the own card beside the role. */
function knowledge(state: Korvane, seat: number): string {
  const others = Object.entries(known(state, seat))
  const seats = others.map(([other]) => Number(other))
  if (!others.length) return ''
  // The first entry can speak for all: a role that sees others by a hint gets the same hint for
  // each of them. After a change of sides the text says that they were evil at the start, as one
  // of them may not be any more.
  if (others[0]![1] === hint.evil) return `${calledAll(seats)}${areSwitched(state) ? '一开始' : ''}是坏人`
  if (others[0]![1] === hint.seerOrEnchantress) return `${calledAll(seats)}，一个是梅林，一个是莫甘娜`
  const now = (role: number) => (role === EVIL_LANCELOT && areSwitched(state) ? '（现在是好人）' : '')
  return others.map(([other, role]) => `${called(Number(other))}是${nameOf(role)}${now(role)}`).join('，')
}

/** What the game tells beside the common part of a status. */
type Told = Omit<KorvaneGame, 'status' | 'round' | 'serverTime' | 'statusStartTime' | 'overTime'>

export function view(state: Korvane, seat: number, { now }: Moment): View {
  const { status, seats, round } = state
  // The round is 0 before the first mission, so it is checked before the number of cards is looked
  // up. The changes of side go out as digits, one for each entry: false, true, false becomes 010.
  const game: Told = {
    roleShowText: isDealt(state, seat) ? knowledge(state, seat) : '',
    taskResult: toldMissions(state),
    bolFAttack: flag(isTraitor(state, seat) && !mayChange(state, seat) && mayPlot(state)),
    bolFAttackAsk: flag(isTraitor(state, seat) && isAsked(state, seat, { now })),
    bolForceTeamRound: flag(state.missions.length && isForced(state)),
    bolProtectRound: flag(round && cardsToFail(seats.length, round) > 1),
    ...(state.variant.lancelots && { roleChangeRule: state.switches.map(Number).join('') }),
    statusData: phaseFor(state, seat),
  }
  const lessons = guide(state, seat)
  // More time can be asked for only by whoever has the word, and once for each speech. Where
  // people do not speak in turns nobody has the word, so this stays off.
  const more: Pick<KorvaneStatus, 'bolExtraTime' | 'bolAddTimeEnable' | 'guideList' | 'selectRoleConf'> = {
    bolExtraTime: flag(state.extra),
    bolAddTimeEnable: flag(speaker(state) === seat && !state.extra),
    guideList: { guideNum: lessons.length, guide: lessons },
    ...(status === phase.grab && { selectRoleConf: { roleNum: offer(state).length, roleList: offer(state) } }),
  }
  return { game: { ...game }, seats: Object.fromEntries(seats.map((other) => [other, seatFor(state, seat, other, now)])), more }
}

export const idle: View = {
  game: {
    roleShowText: '',
    taskResult: {},
    bolFAttack: 0,
    bolFAttackAsk: 0,
    bolForceTeamRound: 0,
    bolProtectRound: 0,
    statusData: nothing,
  },
  more: { bolExtraTime: 0, bolAddTimeEnable: 0, guideList: { guideNum: 0, guide: [] } },
}

/** Nobody speaks but who has the word. */
export const voice = (state: Korvane, seat: number): Voice => ({ floor: speaker(state), place: 0, speaks: speaker(state) === seat })
