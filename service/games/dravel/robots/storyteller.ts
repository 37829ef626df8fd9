import { chosenRoles } from '../../../catalogue/editions'
import { DEMON, MINION, roleOf, TOWNSFOLK } from '../../../catalogue/roles'
import type { Moment, Move } from '../../game'
import type { Memory } from '../../talk'
import { draw } from '../counts'
import { pick } from '../dice'
import { learns, nightTurns, wakingSeats } from '../night'
import { EVIL_WON, GOOD_WON, NOBODY_WON } from '../outcome'
import { DAY, EXECUTING, NIGHT, NOMINATING, SETUP } from '../phases'
import { DRUNK, HUNTER, IMP, MAYOR, MONK, POISONER, SAINT, SCARLET, SOLDIER, VIRGIN } from '../roles'
import { type Dravel, isAlive, isBad, isNight, living, seatsOf, STORYTELLER } from '../state'
import { condemned } from '../votes'
import { between, hasLasted, hasPassed, seatsChosen, sinceThen } from './listening'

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

const groupOn = ({ players }: Dravel, seat: number) => roleOf(players[seat]!.role)?.group
const holder = (state: Dravel, role: number) => living(state).find((seat) => state.players[seat]!.role === role)

/** Who follows a demon that died: a minion whom it left its place, or who waited for it. */
function heir(state: Dravel): number | undefined {
  if (living(state).some((seat) => groupOn(state, seat) === DEMON)) return undefined
  // The dead demon was the fifth.
  const scarlet = living(state).length >= 4 ? holder(state, SCARLET) : undefined
  return scarlet ?? (isNight(state) ? living(state).find((seat) => groupOn(state, seat) === MINION) : undefined)
}

function winner(state: Dravel): number | undefined {
  const alive = living(state)
  if (seatsOf(state).some((seat) => state.players[seat]!.role === SAINT && state.players[seat]!.executed !== undefined)) return EVIL_WON
  if (!alive.some((seat) => groupOn(state, seat) === DEMON)) return GOOD_WON
  if (alive.length <= 2 || alive.every((seat) => isBad(state.players[seat]!))) return EVIL_WON
  const isQuiet = state.status === EXECUTING && condemned(state) === undefined
  return isQuiet && alive.length === 3 && holder(state, MAYOR) !== undefined ? GOOD_WON : undefined
}

/** How long people may think before the night goes on without their answer. */
const PATIENCE = 45

/** Asks all who choose, lets the demon kill, tells what there is to learn, and wakes the town. */
const night: Turn = (state, moment, memory) => {
  const talk = (seat: number) => sinceThen(state, between(memory, seat, STORYTELLER))
  const chosenBy = (seat: number) => {
    const answers = talk(seat).flatMap(({ from, text }) => (from === seat ? [seatsChosen(text).filter((other) => other in state.players)] : []))
    return answers.find(({ length }) => length >= (nightTurns[state.players[seat]!.shown]?.picks ?? 0)) ?? []
  }
  const waking = wakingSeats(state)
  const choosing = waking.filter((seat) => nightTurns[state.players[seat]!.shown]?.picks)

  for (const seat of choosing) {
    const said = talk(seat)
    if (!said.length) return write(seat, nightTurns[state.players[seat]!.shown]!.ask!)
    if (said.at(-1)!.from === seat && !chosenBy(seat).length) return write(seat, '没有看懂，请回复座位号，例如“3号”')
  }
  if (choosing.some((seat) => !chosenBy(seat).length && !hasPassed(talk(seat).at(-1)!.at, PATIENCE, moment))) return undefined

  const actor = (role: number) => seatsOf(state).find((seat) => state.players[seat]!.role === role && (isAlive(state.players[seat]!) || state.players[seat]!.died === state.round))
  const choiceOf = (role: number) => {
    const seat = actor(role)
    return seat === undefined ? undefined : chosenBy(seat)[0]
  }
  const poisoned = choiceOf(POISONER)
  const isSober = (seat: number | undefined) => seat !== undefined && seat !== poisoned
  const victim = state.round > 1 && isSober(actor(IMP)) ? choiceOf(IMP) : undefined
  const isGuarded = isSober(actor(MONK)) && choiceOf(MONK) === victim
  const isHard = victim !== undefined && state.players[victim]!.role === SOLDIER && victim !== poisoned
  if (victim !== undefined && isAlive(state.players[victim]!) && !isGuarded && !isHard) return move('kill', { ySeqId: victim, type: 1 })

  for (const seat of waking) {
    const news = learns(state, seat, chosenBy(seat), seat === poisoned)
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
    const type = winner(state)
    if (type) return move('end', { type })
  }
  return turns[state.status]?.(state, moment, memory)
}
