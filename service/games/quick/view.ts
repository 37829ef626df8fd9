import { phase } from '../../../protocol/games/quick'
import { ASSISTANT } from '../../../protocol/people'
import type { SeatGame } from '../../../protocol/records'
import type { QuickGame, QuickPhase, QuickSkill, QuickStatus } from '../../../protocol/status'
import { flag } from '../../api'
import type { View, Voice } from '../game'
import { IMP, POISONER } from '../town/roles'
import { abilityOf, choicesOf } from '../town/rulebook'
import { isEvil, isNight, seatsOf } from '../town/town'
import { seatsSeen } from '../town/view'
import { currentVote, executedToday, leading } from '../town/votes'
import { EVIL_SIDE, type Partner } from '../whispers'
import { isFree, priceOf } from './deal'
import { canShoot, speaker } from './moves'
import { awake, hasChosen, picksOf } from './night'
import { type Choice, mayNominate, type Quick } from './state'

/** What each one may know of a game without a storyteller. */

const quiet: QuickPhase = {
  mayNominate: 0,
  currentSpeakerSeqId: '',
  currentSpeakerEndTime: 0,
  roundLastNominationData: { launchSeqId: '', passiveSeqId: '' },
  roundPkData: [],
  roundExecutionSeqId: '',
  roundNightDieSeqId: '',
  shareDevilKillSeqId: '',
  shareDevilPreKillSeqId: '',
}

const isEvilSeat = ({ players }: Quick, seat: number) => Boolean(players[seat] && isEvil(players[seat]))

/** What somebody with this card makes of the night, as the evil side sees it. */
const evilChoice = (state: Quick, role: number): Choice | undefined => {
  const seat = isNight(state) ? seatsOf(state).find((other) => state.players[other]!.role === role && state.choices[other]) : undefined
  return seat === undefined ? undefined : state.choices[seat]
}

/** What the viewer's own card can do now, and what came of it. */
function skillOf(state: Quick, seat: number): QuickSkill | undefined {
  if (!state.players[seat]) return undefined
  const role = state.players[seat].shown
  const asked = { role, ask: abilityOf(role)?.ask ?? '', sound: abilityOf(role)?.sound ?? '' }
  const hasShot = !isNight(state) && hasChosen(state, seat)
  if (!awake(state).includes(seat) && !canShoot(state, seat) && !hasShot) return undefined
  const { seats = [], isFinal, told = '' } = state.choices[seat] ?? {}
  return { ...asked, picks: picksOf(state, seat), among: choicesOf(state, seat), seats, used: flag(isFinal), told }
}

function seatsFor(state: Quick, viewer: number) {
  const seats = seatsSeen(state, viewer)
  const poison = isEvilSeat(state, viewer) ? evilChoice(state, POISONER) : undefined
  if (!poison) return seats
  const mark: Partial<SeatGame> = { [poison.isFinal ? 'isPoisoning' : 'isPoisoningPre']: 1 }
  return { ...seats, ...Object.fromEntries(poison.seats.map((seat) => [seat, { ...seats[seat], ...mark }])) }
}

const offersFor = (state: Quick, viewer: number): QuickGame['selectRoleConf'] => ({
  roleList: state.offers.map((role) => ({ role_id: role, role_num: Number(isFree(state, role)), price: priceOf(role) })),
  ownRole: state.bought[viewer] ?? 0,
})

/** Who was found dead this morning. */
const foundDead = (state: Quick) =>
  state.status === phase.morning ? seatsOf(state).find((seat) => state.players[seat]!.died === state.round - 1) : undefined

type Told = Pick<QuickGame, 'statusData' | 'vote' | 'skill' | 'selectRoleConf'>
/** Whoever is out hears it from the room. */
const inside: Pick<QuickStatus, 'bolActiveKickOut' | 'bolKickOut'> = { bolActiveKickOut: 0, bolKickOut: 0 }

export function view(state: Quick, viewer: number): View {
  const { nomination, until, status } = state
  const floor = speaker(state)
  const kill = isEvilSeat(state, viewer) ? evilChoice(state, IMP) : undefined
  const victim = kill?.seats[0] ?? ''
  const statusData: QuickPhase = {
    mayNominate: flag(mayNominate(state)),
    currentSpeakerSeqId: floor ?? '',
    currentSpeakerEndTime: floor === undefined ? 0 : until / 1000,
    roundLastNominationData: { launchSeqId: nomination?.from ?? '', passiveSeqId: nomination?.to ?? '' },
    roundPkData: leading(state),
    roundExecutionSeqId: executedToday(state) ?? '',
    roundNightDieSeqId: foundDead(state) ?? '',
    shareDevilKillSeqId: kill?.isFinal ? victim : '',
    shareDevilPreKillSeqId: kill?.isFinal ? '' : victim,
  }
  const game: Told = {
    statusData,
    vote: currentVote(state),
    skill: skillOf(state, viewer),
    ...(status === phase.grabbing && { selectRoleConf: offersFor(state, viewer) }),
  }
  return { game, seats: seatsFor(state, viewer), more: inside }
}
export const idle: View = { game: { statusData: quiet }, more: inside }

const isDiscussion = ({ status }: Quick) => status === phase.discussion || status === phase.lastDiscussion

/** While hands go up, only the one that they are about may still say something. */
const lastWord = ({ status, nomination }: Quick) => (status === phase.voting ? nomination?.to : undefined)

/** By night the evil side speaks among itself and all others are silent; by day whoever has the word is heard, or everybody. */
export function voice(state: Quick, seat: number): Voice {
  if (isNight(state) && state.status !== phase.roles)
    return isEvilSeat(state, seat) ? { place: 1, speaks: true } : { place: 0, speaks: false }
  const floor = speaker(state)
  const isQuiet = state.status < phase.dusk || state.status === phase.morning
  return { floor, place: 0, speaks: !isQuiet && (floor ?? lastWord(state) ?? seat) === seat }
}

/** Whom somebody can write to: the assistant and fellow evil ones always, all others while everybody speaks freely. */
export function partners(state: Quick, seat: number): Partner[] {
  if (state.status <= phase.roles || !state.players[seat]) return []
  const others = seatsOf(state).filter((other) => other !== seat)
  return [
    ...(isEvilSeat(state, seat) ? [{ seat: EVIL_SIDE, open: true }] : []),
    { seat: ASSISTANT, open: true },
    ...others.map((other) => ({ seat: other, open: isDiscussion(state) })),
  ]
}
