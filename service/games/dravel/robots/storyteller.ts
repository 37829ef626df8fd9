import { NOBODY_WON } from '../../../../protocol/games/drovask'
import { chosenRoles } from '../../../catalogue/editions'
import { TOWNSFOLK } from '../../../catalogue/roles'
import { pick } from '../../chance'
import type { Moment, Move } from '../../game'
import { hasLasted, hasPassed } from '../../pace'
import type { Memory } from '../../talk'
import { draw } from '../../town/counts'
import { winner } from '../../town/endings'
import { DRUNK, HUNTER, IMP, VIRGIN } from '../../town/roles'
import { abilityOf, afterNight, heir, wakingSeats } from '../../town/rulebook'
import { isAlive, living, seatsOf } from '../../town/town'
import { condemned } from '../../town/votes'
import { chosenTonight, saidTonight } from '../nightNews'
import { DAY, EXECUTING, NIGHT, NOMINATING, SETUP } from '../phases'
import type { Dravel } from '../state'
import { told } from '../tips'

/** A robot that tells the story. It plays by the book, through the same moves as a person. */

/** These need a storyteller who hears what people say aloud. */
const forPeople = [VIRGIN, HUNTER]

type Turn = (state: Dravel, moment: Moment, memory: Memory) => Move | undefined

const move = (name: string, given: Record<string, string | number> = {}): Move => ({
  name,
  given: Object.fromEntries(Object.entries(given).map(([key, value]) => [key, String(value)])),
})
const write = (to: number, text: string) => move('write', { to, text })
const goOn = move('switch')

const deal: Turn = (state, moment) => {
  if (!hasLasted(state, 3, moment)) return undefined
  const roles = chosenRoles(moment.options).filter(({ id }) => !forPeople.includes(id))
  const picked = draw(seatsOf(state).length, roles, moment.random)
  if (!picked) return move('end', { type: NOBODY_WON })
  const disguise = pick(roles.filter((role) => role.group === TOWNSFOLK && !picked.includes(role)), moment.random)
  const drunk = picked.some(({ id }) => id === DRUNK)
  return move('deal', { roleConfig: JSON.stringify(picked.map(({ id }) => id)), drunkardShowRoleId: drunk ? (disguise?.id ?? -1) : -1 })
}

/** How long people may think before the night goes on without their answer. */
const PATIENCE = 45

/** Asks all who choose, lets the demon kill, tells what there is to learn, and wakes the town. */
const night: Turn = (state, moment, memory) => {
  const talk = (seat: number) => saidTonight(state, memory, seat)
  const chosenBy = (seat: number) => chosenTonight(state, memory, seat)
  const waking = wakingSeats(state)
  const choosing = waking.filter((seat) => abilityOf(state.players[seat]!.shown)?.picks)

  for (const seat of choosing) {
    const said = talk(seat)
    if (!said.length) return write(seat, abilityOf(state.players[seat]!.shown)!.ask!)
    if (said.at(-1)!.from === seat && !chosenBy(seat).length) return write(seat, '没有看懂，请回复座位号，例如“3号”')
  }
  if (choosing.some((seat) => !chosenBy(seat).length && !hasPassed(talk(seat).at(-1)!.at, PATIENCE, moment))) return undefined

  const choices = Object.fromEntries(choosing.map((seat) => [seat, chosenBy(seat)]))
  const after = afterNight(state, choices)
  const victim = living(state).find((seat) => !isAlive(after.players[seat]!))
  const isPeaceful = !seatsOf(state).some((seat) => state.players[seat]!.died === state.round)
  if (victim !== undefined && isPeaceful) return move('kill', { ySeqId: victim, type: 1 })

  for (const seat of waking) {
    const news = told(after, seat, chosenBy(seat))
    if (news && !talk(seat).some(({ text }) => text === news)) return write(seat, news)
  }
  return hasLasted(state, 8, moment) ? goOn : undefined
}

const execute: Turn = (state, moment) => {
  if (!hasLasted(state, 3, moment)) return undefined
  const seat = condemned(state)
  if (seat !== undefined && state.players[seat]!.executed === undefined) return move('execute', { ySeqId: seat, type: 1 })
  return hasLasted(state, 7, moment) ? goOn : undefined
}

const after = (seconds: number): Turn => (state, moment) => (hasLasted(state, seconds, moment) ? goOn : undefined)

const turns: Record<number, Turn> = {
  [SETUP]: deal,
  [NIGHT]: night,
  [DAY]: after(70),
  [NOMINATING]: after(30),
  [EXECUTING]: execute,
}

export const storyteller: Turn = (state, moment, memory) => {
  if (state.status > SETUP && state.status in turns) {
    const next = heir(state)
    if (next !== undefined) return move('become', { ySeqId: next, role: IMP })
    const type = winner(state, state.status === EXECUTING && condemned(state) === undefined)
    if (type) return move('end', { type })
  }
  return turns[state.status]?.(state, moment, memory)
}
