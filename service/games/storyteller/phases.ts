import { phase, privateRooms } from '../../../protocol/games/drovask'
import { ASSISTANT } from '../../../protocol/people'
import { Refusal } from '../../api'
import { chosenRoles } from '../../catalogue/chosen'
import type { Phases } from '../course'
import type { Moment } from '../game'
import { roleOf } from '../../catalogue/roles'
import { bluffAdvice, safeRoles } from '../town/bluffs'
import { beginDay, beginNight } from '../town/days'
import { isAlive, isEvil, isNight, seatsOf, STORYTELLER } from '../town/town'
import { closeDay, closeOpenVote, closeVote, nameCondemned, openVote } from '../town/votes'
import type { ToldTown } from './state'
import { firstAdvice, nightPlan } from './tips'

/** Whoever tries a game out need not listen for long. */
const speech = (_state: ToldTown, { speech: length }: Moment['options']) => (length === 'short' ? 3 : 45)

/** The course of a story. What has no seconds waits for the storyteller. */
export const phases: Phases<ToldTown> = {
  [phase.casting]: { timeUp: waitForCards, next: phase.roles },
  [phase.roles]: { seconds: 20, enter: welcome, next: phase.night },
  [phase.night]: { enter: nightFalls, next: phase.day },
  [phase.day]: { enter: morningComes, next: phase.nominating },
  [phase.nominating]: { enter: everybodyReturns, next: phase.executing },
  // Whoever falls for naming somebody ends the day.
  [phase.accusing]: {
    seconds: speech,
    next: ({ players, nomination }) => (isAlive(players[nomination!.from]!) ? phase.defending : phase.executing),
  },
  [phase.defending]: { seconds: speech, next: phase.voting },
  [phase.voting]: { seconds: 20, enter: openVote, leave: closeVote, next: phase.nominating },
  [phase.executing]: { enter: nameCondemned, leave: closeDay, next: phase.night },
  [phase.over]: { next: phase.over },
}

/** The course of a party: the storyteller turns day and night by hand, and calls the votes. */
export const partyPhases: Phases<ToldTown> = {
  ...phases,
  [phase.roles]: { ...phases[phase.roles]!, seconds: 10 },
  [phase.day]: { ...phases[phase.day]!, next: phase.night },
  [phase.voting]: { ...phases[phase.voting]!, seconds: 15, leave: closeOpenVote, next: phase.day },
}

export const nobodyInside = (): number[][] => privateRooms.map(() => [])

function waitForCards(): never {
  throw new Refusal('请先配置角色')
}

/** The assistant tells everybody how to begin, the evil side who they can safely claim to be, and the storyteller which roles want a beginning of their own. */
function welcome(state: ToldTown, { options }: Moment): ToldTown {
  const bluffs = bluffAdvice(safeRoles(state, chosenRoles(options)))
  const whispers = seatsOf(state).map((to) => ({
    from: ASSISTANT,
    to,
    text: `${firstAdvice(state.players[to]!.shown)}${isEvil(state.players[to]!) ? `${bluffs}。` : ''}`,
  }))
  const special = seatsOf(state).flatMap((seat) => {
    const role = roleOf(state.players[seat]!.role)
    return role?.own?.special ? `${role.name}有特殊配置：${role.running || role.skill}` : []
  })
  const toTeller = special.map((text) => ({ from: ASSISTANT, to: STORYTELLER, text }))
  return { ...state, round: 1, whispers: [...whispers, ...toTeller] }
}

function nightFalls(before: ToldTown): ToldTown {
  const state = beginNight(before)
  return { ...state, whispers: [{ from: ASSISTANT, to: STORYTELLER, text: nightPlan(state) }] }
}

/** After a vote that the storyteller called, the same day goes on. */
function morningComes(state: ToldTown): ToldTown {
  return isNight(state) ? beginDay(state) : state
}

/** Nominations are for everybody's ears. */
function everybodyReturns(state: ToldTown): ToldTown {
  return { ...state, rooms: nobodyInside() }
}
