import { ASSASSIN, ENCHANTRESS, EVIL_LANCELOT, GOOD_LANCELOT, hint, MOST_TEAMS, roles, teamSizes } from '../../../protocol/games/korvane'
import type { GameState } from '../game'
import { called, type Story } from '../record'
import { missionsWithCheck, sights, type Variant } from './rulebook'

/** A team that a captain wants to send. */
export interface Proposal {
  captain: number
  team: number[]
  /** By seat, whether they agree. Told when all hands are counted. */
  votes: Record<number, boolean>
  approved?: boolean
  /** Who on the team holds the sword. */
  sword?: number
}

export interface Mission {
  proposals: Proposal[]
  /** The cards laid in secret, by seat: true for success. */
  cards: Record<number, boolean>
  /** The seat whose card the sword turned. */
  cut?: number
  /** How many cards were against it, once they were counted. */
  against?: number
  succeeded?: boolean
}

export interface Korvane extends GameState {
  variant: Variant
  /** What chance in this game goes by, from 0 up to 1. */
  seed: number
  seats: number[]
  /** Everybody's role, by seat, once the cards are dealt. */
  roles: Record<number, number>
  /** Which roles play. */
  line: number[]
  /** Roles that somebody has paid for, by seat. */
  bought: Record<number, number>
  captain: number
  /** Up to the one that is on; `round` is its number. */
  missions: Mission[]
  /** Before which missions the two who may change sides do so. */
  switches: boolean[]
  /** Who still wants to say something; where people speak in turns, the first one has the word. */
  speakers: number[]
  /** The word was prolonged. */
  extra?: boolean
  /** Everybody who has held the goddess, the present one last; and what she saw the last time. */
  goddess: number[]
  /** Somebody evil wants to attack early: who agreed, and until when the others can. */
  plot?: { agreed: number[]; until: number }
  /** Nobody can propose that again before. */
  plotRests: number
  early?: boolean
  /** Whom the evil side takes for the seer, by the seat of whoever thinks so. */
  picks: Record<number, { target: number; final: boolean }>
  /** The phases that this game has been in, in order: each teaches something the first time. */
  seen: number[]
  result?: number
  reason?: number
  /** Nothing yet before the first mission. */
  story?: Story
}

export const calledAll = (seats: number[]) =>
  [...seats]
    .sort((a, b) => a - b)
    .map(called)
    .join('、')
export const nameOf = (role: number) => roles[role]!.name

/** Whether the two who may change sides stand on the other one now. */
export const areSwitched = ({ switches, round }: Pick<Korvane, 'switches' | 'round'>) =>
  switches.slice(0, round).filter(Boolean).length % 2 === 1

/** Who somebody is at this moment. What they are called stays as it was dealt. */
function roleNow(state: Korvane, seat: number): number {
  const role = state.roles[seat]!
  if (role === GOOD_LANCELOT && areSwitched(state)) return EVIL_LANCELOT
  return role === EVIL_LANCELOT && areSwitched(state) ? GOOD_LANCELOT : role
}

export const mayChange = ({ roles: dealt }: Korvane, seat: number) => dealt[seat] === GOOD_LANCELOT || dealt[seat] === EVIL_LANCELOT

/** Whether somebody can only lay cards against a mission: of the two who may change sides, the one who is evil now. */
export const mustRuin = (state: Korvane, seat: number) => roleNow(state, seat) === EVIL_LANCELOT

export const isEvil = (state: Korvane, seat: number) => roles[roleNow(state, seat)]!.evil
export const evilSeats = (state: Korvane) => state.seats.filter((seat) => state.roles[seat] && isEvil(state, seat))
export const seatOf = ({ seats, roles: dealt }: Korvane, role: number) => seats.find((seat) => dealt[seat] === role)

/** Whose pick decides the attack. */
export const killer = (state: Korvane) => seatOf(state, ASSASSIN) ?? seatOf(state, ENCHANTRESS)

/** What a seat knows of the others from the start: a role or a hint, by seat. */
export function known(state: Korvane, seat: number): Record<number, number> {
  const { sees, as } = sights[state.roles[seat]!] ?? { sees: [] }
  const others = state.seats.filter((other) => other !== seat && sees.includes(state.roles[other]!))
  return Object.fromEntries(others.map((other) => [other, as ?? state.roles[other]!]))
}
/** Whom a seat knows to be evil now. Everybody hears when the one who may change sides has done so. */
export const knownEvil = (state: Korvane, seat: number): number[] =>
  Object.entries(known(state, seat)).flatMap(([other, shown]) => {
    const hasLeft = shown === EVIL_LANCELOT && areSwitched(state)
    return shown === hint.evil || (roles[shown]?.evil && !hasLeft) ? Number(other) : []
  })

export const mission = ({ missions }: Korvane) => missions.at(-1)!
export const proposal = (state: Korvane) => mission(state).proposals.at(-1)!
/** Whether this team has to be accepted: it is the last one of its mission. */
export const isForced = (state: Korvane) => mission(state).proposals.length === MOST_TEAMS
export const teamSize = ({ seats, round }: Korvane) => teamSizes[seats.length]![round - 1]!
/** Who holds the goddess now. */
export const goddessSeat = ({ goddess }: Korvane) => goddess.at(-1)

/** Whom this seat looked at while it held the goddess. */
export const lookedAt = ({ goddess }: Korvane, seat: number): number | undefined =>
  goddess.includes(seat) ? goddess[goddess.indexOf(seat) + 1] : undefined
/** After which mission that was. */
export const lookedAfter = ({ goddess }: Korvane, seat: number) => missionsWithCheck[goddess.indexOf(seat)]!
/** On which side that player stood then. */
export const wasEvil = (state: Korvane, seat: number) => isEvil({ ...state, round: lookedAfter(state, seat) }, lookedAt(state, seat)!)
/** Whether two have changed sides since. */
export const hasChangedSince = (state: Korvane, seat: number) =>
  areSwitched(state) !== areSwitched({ ...state, round: lookedAfter(state, seat) })

/** How many times the usual time there is to choose. Round one table phones sleep, and friends remind each other. */
export const patience = ({ variant }: Korvane) => (variant.talk === 'table' ? 6 : 1)

const withLast = <T extends object>(items: T[], change: Partial<T>): T[] => [...items.slice(0, -1), { ...items.at(-1)!, ...change }]
export const withMission = (state: Korvane, change: Partial<Mission>): Korvane => ({ ...state, missions: withLast(state.missions, change) })
export const withProposal = (state: Korvane, change: Partial<Proposal>): Korvane =>
  withMission(state, { proposals: withLast(mission(state).proposals, change) })

/** Who sits next to somebody, round the table. */
export const seatAfter = ({ seats }: Korvane, seat: number) => seats[(seats.indexOf(seat) + 1) % seats.length]!
export const seatBefore = ({ seats }: Korvane, seat: number) => seats.at(seats.indexOf(seat) - 1)!
