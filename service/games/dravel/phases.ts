import { phase } from '../../../protocol/games/drovask'
import type { Moment } from '../game'
import { ASSISTANT } from '../talk'
import { announce, called, isNight, type Player, roundTitle, seatsOf, STORYTELLER } from '../town/town'
import { closeVote, nameCondemned, openVote } from '../town/votes'
import type { Dravel } from './state'
import { firstAdvice, nightPlan } from './tips'

export const { casting: SETUP, roles: CARDS, night: NIGHT, day: DAY, nominating: NOMINATING } = phase
export const { accusing: ACCUSING, defending: DEFENDING, voting: VOTING, executing: EXECUTING, over: OVER } = phase

interface Rule {
  next: number
  /** How long it lasts. Without it, the phase waits for the storyteller. */
  seconds?: number
  /** Somebody has the floor. */
  speech?: true
  /** The storyteller can't go on by hand. */
  fixed?: true
  enter?(state: Dravel): Dravel
  leave?(state: Dravel): Dravel
}

/** The course of a story. Nights have odd rounds and days even ones; the cards belong to the first night. */
export const phases: Record<number, Rule> = {
  [SETUP]: { next: CARDS, fixed: true },
  [CARDS]: { next: NIGHT, fixed: true, seconds: 20, enter: welcome },
  [NIGHT]: { next: DAY, enter: nightFalls },
  [DAY]: { next: NOMINATING, enter: morningComes },
  [NOMINATING]: { next: EXECUTING, enter: everybodyReturns },
  [ACCUSING]: { next: DEFENDING, seconds: 45, speech: true },
  [DEFENDING]: { next: VOTING, seconds: 45, speech: true },
  [VOTING]: { next: NOMINATING, seconds: 20, enter: openVote, leave: closeVote },
  [EXECUTING]: { next: NIGHT, enter: nameCondemned },
  [OVER]: { next: OVER, fixed: true },
}

const privateRooms = ['酒馆', '厨房', '大教堂', '红磨坊', '小树屋', '图书馆'] as const
export const nobodyInside = (): number[][] => privateRooms.map(() => [])

/** The assistant tells everybody how to begin. */
function welcome(state: Dravel): Dravel {
  const whispers = seatsOf(state).map((to) => ({ from: ASSISTANT, to, text: firstAdvice(state.players[to]!.shown) }))
  return { ...state, round: 1, whispers }
}

function nightFalls(before: Dravel): Dravel {
  const round = isNight(before) ? before.round : before.round + 1
  const state = { ...before, round, nomination: undefined }
  const whispers = [{ from: ASSISTANT, to: STORYTELLER, text: nightPlan(state) }]
  return announce({ ...state, whispers }, `${roundTitle(round)}：天黑了，请闭眼`)
}

const rested = (player: Player): Player => ({ ...player, nominated: undefined, accused: undefined })

function morningComes(state: Dravel): Dravel {
  const dead = seatsOf(state).filter((seat) => state.players[seat]!.died === state.round)
  const players = Object.fromEntries(Object.entries(state.players).map(([seat, player]) => [seat, rested(player)]))
  const round = state.round + 1
  const lost = dead.length ? `昨晚${dead.map(called).join('、')}死亡` : '昨晚是平安夜'
  return announce({ ...state, round, players }, `${roundTitle(round)}：天亮了，${lost}`)
}

/** Nominations are for everybody's ears. */
function everybodyReturns(state: Dravel): Dravel {
  return { ...state, rooms: nobodyInside() }
}

/** For whoever tries a game out and doesn't want to listen. */
const SHORT = 3

export function enter(state: Dravel, status: number, { now, after, options }: Moment): Dravel {
  const { speech, enter: begin, ...rule } = phases[status]!
  const seconds = speech && options.speech === 'short' ? SHORT : rule.seconds
  const next = { ...state, status, since: now, until: seconds ? after(seconds) : 0 }
  return begin ? begin(next) : next
}

export const goOn = (state: Dravel, moment: Moment): Dravel => {
  const { next, leave } = phases[state.status]!
  return enter(leave ? leave(state) : state, next, moment)
}
