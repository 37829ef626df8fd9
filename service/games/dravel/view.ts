import type { SeatGame } from '../../../protocol/records'
import type { DravelPhase, StorytellerStatus } from '../../../protocol/status'
import { flag } from '../../api'
import type { View, Voice } from '../game'
import { isBad, isNight, type Player, seatsOf, STORYTELLER } from '../town/town'
import { tied } from '../town/votes'
import { speaker } from './moves'
import { nobodyInside } from './phases'
import type { Dravel } from './state'

/** What each one may know. Everything that a phone hears of a story passes here. */

type Seats = Record<number, Partial<SeatGame>>

/** Who died tonight is found in the morning. */
const isFound = (state: Dravel, { died }: Player) => died !== undefined && !(isNight(state) && died === state.round)

const inPublic = (state: Dravel, player: Player): Partial<SeatGame> => ({
  isDie: flag(isFound(state, player)),
  isExecuted: flag(player.executed !== undefined),
  canVote: flag(player.hasVote),
  initiateNomination: flag(player.nominated),
  isNominated: flag(player.accused),
})

/** What everybody sees of the seats, worked out once for all viewers. */
const seen = new WeakMap<Dravel, Seats>()
function seatsInPublic(state: Dravel): Seats {
  const known = seen.get(state)
  if (known) return known
  const seats = Object.fromEntries(seatsOf(state).map((seat) => [seat, inPublic(state, state.players[seat]!)]))
  seen.set(state, seats)
  return seats
}

/** The storyteller knows all. Players know the card they were shown, and evil ones know each other. */
function seatsFor(state: Dravel, viewer: number): Seats {
  const { players } = state
  const seats = { ...seatsInPublic(state) }
  const self = players[viewer]
  if (viewer === STORYTELLER) {
    for (const seat of seatsOf(state)) {
      const { role, shown, died } = players[seat]!
      seats[seat] = { ...seats[seat], isDie: flag(died !== undefined), selfRole: role, showRole: shown }
    }
  }
  for (const seat of self && isBad(self) ? seatsOf(state).filter((other) => isBad(players[other]!)) : self ? [viewer] : []) {
    const { shown } = players[seat]!
    seats[seat] = { ...seats[seat], selfRole: shown, showRole: shown }
  }
  return seats
}

type More = Pick<StorytellerStatus, 'subChannelList'>
const inside = (rooms: number[][]): More => ({ subChannelList: Object.fromEntries(rooms.map((people, at) => [at + 1, people])) })

export function view(state: Dravel, viewer: number): View {
  const { nomination, until, rooms } = state
  const floor = speaker(state)
  const statusData: DravelPhase = {
    currentSpeakerSeqId: floor ?? '',
    currentSpeakerEndTime: floor === undefined ? 0 : Math.ceil(until / 1000),
    roundLastNominationData: { launchSeqId: nomination?.from ?? '', passiveSeqId: nomination?.to ?? '' },
    roundPkData: tied(state),
  }
  return { game: { statusData }, seats: seatsFor(state, viewer), more: inside(rooms) }
}

const quiet: DravelPhase = { currentSpeakerSeqId: '', currentSpeakerEndTime: 0, roundLastNominationData: { launchSeqId: '', passiveSeqId: '' }, roundPkData: [] }
export const idle: View = { game: { statusData: quiet }, more: inside(nobodyInside()) }

/** Whispers stay in their room. While somebody has the floor, only that player and the storyteller are heard. */
export function voice(state: Dravel, seat: number): Voice {
  const floor = speaker(state)
  return { floor, place: state.rooms.findIndex((people) => people.includes(seat)) + 1, speaks: floor === undefined || floor === seat || seat === STORYTELLER }
}
