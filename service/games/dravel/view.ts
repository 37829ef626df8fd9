import type { SeatGame } from '../../../protocol/records'
import type { DravelPhase, StorytellerStatus } from '../../../protocol/status'
import type { View } from '../game'
import { speaker } from './moves'
import { type Dravel, isBad, isNight, type Player, seatsOf, STORYTELLER } from './state'
import { tied } from './votes'

/** What each one may know. Everything that a phone hears of a story passes here. */

const flag = (yes: unknown) => (yes ? 1 : 0)

type Roles = Pick<SeatGame, 'selfRole' | 'showRole'>

/** The storyteller knows all. Players know the card they were shown, and evil ones know each other. */
function rolesFor(state: Dravel, viewer: number, seat: number): Roles {
  const { role, shown } = state.players[seat]!
  const self = state.players[viewer]
  if (viewer === STORYTELLER) return { selfRole: role, showRole: shown }
  if (viewer === seat || (self && isBad(self) && isBad(state.players[seat]!))) return { selfRole: shown, showRole: shown }
  return { selfRole: 0, showRole: 0 }
}

/** Who died tonight is found in the morning. */
const isFound = (state: Dravel, viewer: number, { died }: Player) =>
  died !== undefined && (viewer === STORYTELLER || !isNight(state) || died !== state.round)

function seatFor(state: Dravel, viewer: number, seat: number): Partial<SeatGame> {
  const player = state.players[seat]!
  return {
    ...rolesFor(state, viewer, seat),
    isDie: flag(isFound(state, viewer, player)),
    isExecuted: flag(player.executed !== undefined),
    canVote: flag(player.hasVote),
    initiateNomination: flag(player.nominated),
    isNominated: flag(player.accused),
  }
}

export function view(state: Dravel, viewer: number): View {
  const { nomination, until, rooms } = state
  const floor = speaker(state)
  const statusData: DravelPhase = {
    currentSpeakerSeqId: floor ?? '',
    currentSpeakerEndTime: floor === undefined ? 0 : Math.ceil(until / 1000),
    roundLastNominationData: { launchSeqId: nomination?.from ?? '', passiveSeqId: nomination?.to ?? '' },
    roundPkData: tied(state),
  }
  const more: Pick<StorytellerStatus, 'subChannelList'> = {
    subChannelList: Object.fromEntries(rooms.map((people, at) => [at + 1, people])),
  }
  return { game: { statusData }, seats: Object.fromEntries(seatsOf(state).map((seat) => [seat, seatFor(state, viewer, seat)])), more }
}

/** Whispers stay in their room. While somebody has the floor, only that player and the storyteller are heard. */
export function voice(state: Dravel, seat: number) {
  const floor = speaker(state)
  return { place: state.rooms.findIndex((people) => people.includes(seat)) + 1, speaks: floor === undefined || floor === seat || seat === STORYTELLER }
}
