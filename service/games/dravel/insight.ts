/*
 * Works out the sentences that roles learn at night. `insights` finds the function for a role's
 * number; it reads the story, the seat and the picks, and gives a text, or undefined where there
 * is nothing to tell. None of them changes the state. `confused` makes a copy of the story with
 * roles moved about, which the same functions can read in its place.
 */
import { DEMON, MINION, OUTSIDER, type RolePage, roleOf, TOWNSFOLK } from '../../catalogue/roles'
import { shuffled } from './counts'
import { dice, pick } from './dice'
import { called, type Dravel, isAlive, isBad, nameOf, seatsOf } from './state'

/** What the night tells to those who learn something. */

type Group = RolePage['group']
export type Insight = (state: Dravel, seat: number, picks: number[]) => string | undefined

const groupOn = ({ players }: Dravel, seat: number) => roleOf(players[seat]!.role)!.group
/**
 * Adding the length keeps a step of -1 from going below zero: among seats 0 to 5, seat 0 finds (0
 * - 1 + 6) % 6 = 5.
 */
const sitting = (state: Dravel, seat: number, step: number) => {
  const seats = seatsOf(state)
  return seats[(seats.indexOf(seat) + step + seats.length) % seats.length]!
}

/** Two players, one of whom is what is said. */
const oneOfTwo = (group: Group, none?: string): Insight => (state, seat) => {
  const random = dice(state, seat)
  const others = shuffled(seatsOf(state).filter((other) => other !== seat), random)
  const found = others.find((other) => groupOn(state, other) === group)
  if (found === undefined) return none
  // In seat order the pair does not give away which of the two was found.
  const pair = [found, others.find((other) => other !== found)!].sort((a, b) => a - b)
  return `${pair.map(called).join('和')}当中有一位${nameOf(state.players[found]!.role)}`
}

/**
 * Each seat is paired with the next one round the circle, so evil players on 1, 2 and 3 make two
 * pairs.
 */
const evilPairs: Insight = (state) =>
  `有${seatsOf(state).filter((seat) => isBad(state.players[seat]!) && isBad(state.players[sitting(state, seat, 1)]!)).length}对邪恶玩家坐在一起`

/**
 * Passes over the dead. When nobody else lives it comes back to `seat` itself, which ends the
 * loop.
 */
export function livingNeighbour(state: Dravel, seat: number, step: 1 | -1) {
  let next = sitting(state, seat, step)
  while (next !== seat && !isAlive(state.players[next]!)) next = sitting(state, next, step)
  return next
}
const evilNeighbours: Insight = (state, seat) => {
  // Both ways can lead to the same person, whom the set counts once.
  const beside = new Set([livingNeighbour(state, seat, 1), livingNeighbour(state, seat, -1)])
  beside.delete(seat)
  return `你的存活邻座里有${[...beside].filter((other) => isBad(state.players[other]!)).length}名邪恶玩家`
}

/** Somebody good who looks like a demon to this seer, all through the story. */
const bane = (state: Dravel, seat: number) =>
  pick(seatsOf(state).filter((other) => other !== seat && !isBad(state.players[other]!)), dice(state, seat, 7))
const demonAmong: Insight = (state, seat, picks) => {
  if (!picks.length) return undefined
  const found = picks.some((other) => groupOn(state, other) === DEMON || other === bane(state, seat))
  return `${picks.map(called).join('和')}当中${found ? '有' : '没有'}恶魔`
}

const roleNamed = (state: Dravel, seat: number | undefined) => (seat === undefined ? undefined : `${called(seat)}是${nameOf(state.players[seat]!.role)}`)
/**
 * In round 3 this looks for `executed` 2; with nobody found it gives undefined.
 */
const executedToday: Insight = (state) => roleNamed(state, seatsOf(state).find((seat) => state.players[seat]!.executed === state.round - 1))
const roleOfPick: Insight = (state, _seat, [picked]) => roleNamed(state, picked)
const everybody: Insight = (state) => seatsOf(state).map((seat) => `${seat + 1}${nameOf(state.players[seat]!.role)}`).join(' ')

/** By role. */
export const insights: Record<number, Insight> = {
  5: everybody,
  10: oneOfTwo(TOWNSFOLK),
  11: oneOfTwo(OUTSIDER, '场上没有外来者'),
  12: oneOfTwo(MINION),
  13: evilPairs,
  14: evilNeighbours,
  15: demonAmong,
  16: executedToday,
  18: roleOfPick,
}

/** The story as a confused mind sees it: everybody else has somebody else's role. */
export function confused(state: Dravel, seat: number): Dravel {
  const others = seatsOf(state).filter((other) => other !== seat)
  // The round is part of the salt, so the muddle may differ from one round to the next.
  const roles = shuffled(others.map((other) => state.players[other]!.role), dice(state, seat, state.round, 3))
  const players = { ...state.players }
  others.forEach((other, at) => (players[other] = { ...players[other]!, role: roles[at]! }))
  return { ...state, players }
}
