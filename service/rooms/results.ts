import { creditBandOf } from '../../protocol/credit'
import { type RoomTypeCode, roomKinds } from '../../protocol/rooms'
import { accountOf, changeAccount } from '../accounts/account'
import type { Outcome } from '../games/game'
import { countedSince, type Finished, keepGame, type Player } from '../history/finished'
import { HOUR } from '../time'
import type { Room } from './room'
import { seated, timeAway } from './seats'

/** What a game leaves to those who played it. */

const listeners: ((game: Finished) => void)[] = []
/** Tells of every game that came to its end. A listener may add medals to it. */
export const onFinish = (listener: (game: Finished) => void) => void listeners.push(listener)

/** Whoever leads a story names its winner. No table plays more whole ones in an hour, so what comes on top is for nobody's gain. */
const STORIES = 6
const isFarmed = (kind: RoomTypeCode, people: Player[], now: number) =>
  Boolean(roomKinds[kind].leader) && people.some(({ uId }) => !accountOf(uId)?.robot && countedSince(now - HOUR, uId, kind) >= STORIES)

const withoutGain = (outcome: Outcome): Outcome => ({
  ...outcome,
  counts: false,
  endings: Object.fromEntries(
    Object.entries(outcome.endings).map(([seat, ending]) => [seat, { ...ending, won: undefined, experience: 0 }]),
  ),
})

/** Gives players the experience of a game, as much as their credit lets them have. Answers the endings with what each of them got. */
function giveExperience(people: Player[], { counts, endings }: Outcome): Outcome['endings'] {
  // What robots play among themselves makes none of them harder to pass.
  if (!counts || people.every(({ uId }) => accountOf(uId)?.robot)) return endings
  const given = { ...endings }
  for (const { uId, seat } of people) {
    const account = accountOf(uId)
    const ending = endings[seat]
    if (!account || !ending) continue
    const { won } = ending
    const experience = Math.round(ending.experience * creditBandOf(account.creditScore).experience)
    given[seat] = { ...ending, experience }
    const played = won === undefined ? {} : { games: account.games + 1, wins: account.wins + Number(won) }
    changeAccount(account, { experience: account.experience + experience, ...played })
  }
  return given
}

/** Gives the experience of a finished game, and keeps its result. A game that broke off has none. */
export function finishGame({ kind, round }: Room, ended: Outcome | undefined) {
  if (!ended) return
  const endedAt = Date.now()
  const people = seated(round).map((person) => ({
    uId: person.uId,
    seat: person.seat,
    away: timeAway(round, person, endedAt),
    absence: person.wasMissed ? (person.offline ? ('fled' as const) : ('away' as const)) : undefined,
  }))
  const outcome = isFarmed(kind, people, endedAt) ? withoutGain(ended) : ended
  const finished: Finished = {
    ...outcome,
    endings: giveExperience(people, outcome),
    gId: round.gId,
    kind,
    startedAt: round.state.began ?? round.state.since,
    endedAt,
    people,
    medals: {},
  }
  for (const listener of listeners) listener(finished)
  keepGame(finished)
}
