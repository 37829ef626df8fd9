import { phase } from '../../../protocol/games/drovask'
import type { SeatGame } from '../../../protocol/records'
import type { StoryEnding, StorytellerStatus, StoryPhase } from '../../../protocol/status'
import { flag } from '../../api'
import { remembered } from '../../remembered'
import type { View, Voice } from '../game'
import { called } from '../record'
import { verdictOn } from '../town/verdict'
import { resultTexts } from '../town/outcome'
import { heir } from '../town/rulebook'
import { isNight, nameOf, type Player, seatsOf, STORYTELLER } from '../town/town'
import { inPublic, type Seats, seatsSeen } from '../town/view'
import { condemned, currentVote, executedToday, isQuietDay, tied } from '../town/votes'
import { speaker } from './moves'
import { nobodyInside } from './phases'
import type { ToldTown } from './state'

/** What each one may know. Everything that a phone hears of a story passes here. */

const bare = remembered((player: Player): Partial<SeatGame> => ({
  ...inPublic(player),
  isDie: flag(player.died !== undefined),
  selfRole: player.role,
  showRole: player.shown,
}))
/** The storyteller knows all. */
const allSeats = remembered((players: ToldTown['players']): Seats =>
  Object.fromEntries(seatsOf({ players }).map((seat) => [seat, bare(players[seat]!)])),
)

type More = Pick<StorytellerStatus, 'subChannelList'>
const inside = (rooms: number[][]): More => ({ subChannelList: Object.fromEntries(rooms.map((people, at) => [at + 1, people])) })

/** What everybody is told alike. */
const told = remembered((state: ToldTown) => {
  const { nomination, until, rooms } = state
  const floor = speaker(state)
  const statusData: StoryPhase = {
    currentSpeakerSeqId: floor ?? '',
    currentSpeakerEndTime: floor === undefined ? 0 : until / 1000,
    roundLastNominationData: { launchSeqId: nomination?.from ?? '', passiveSeqId: nomination?.to ?? '' },
    roundPkData: tied(state),
    foundDeadSeqIds: isNight(state) ? [] : seatsOf(state).filter((seat) => state.players[seat]!.died === state.round - 1),
    condemnedSeqId: executedToday(state) ?? condemned(state) ?? '',
  }
  return { game: { statusData, vote: currentVote(state) }, more: inside(rooms) }
})

/** What the cards say of the end, for the storyteller, who has the last word. The day is quiet when nobody will be executed. */
function endingOf(state: ToldTown): StoryEnding | undefined {
  if (!state.round || state.status === phase.over) return undefined
  const next = heir(state)
  if (next !== undefined) return { heir: next, text: `恶魔死了！由${called(next)}${nameOf(state.players[next]!.role)}接替` }
  const verdict = verdictOn(state, state.status === phase.executing && isQuietDay(state))
  return verdict && { winner: verdict.winner, text: `${verdict.why}，可以宣布${resultTexts[verdict.winner]}` }
}

export function view(state: ToldTown, viewer: number): View {
  const { game, more } = told(state)
  return {
    game: viewer === STORYTELLER ? { ...game, ending: endingOf(state) } : game,
    more,
    seats: viewer === STORYTELLER ? allSeats(state.players) : seatsSeen(state, viewer),
  }
}

const quiet: StoryPhase = {
  currentSpeakerSeqId: '',
  currentSpeakerEndTime: 0,
  roundLastNominationData: { launchSeqId: '', passiveSeqId: '' },
  roundPkData: [],
  foundDeadSeqIds: [],
  condemnedSeqId: '',
}
export const idle: View = { game: { statusData: quiet }, more: inside(nobodyInside()) }

/** What is said in a private room stays there. While somebody has the floor, only that player and the storyteller are heard. */
export function voice(state: ToldTown, seat: number): Voice {
  const floor = speaker(state)
  return {
    floor,
    place: state.rooms.findIndex((people) => people.includes(seat)) + 1,
    speaks: floor === undefined || floor === seat || seat === STORYTELLER,
  }
}
