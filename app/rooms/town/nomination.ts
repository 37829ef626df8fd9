import { isTaken } from '@/rooms/seats'
import type { Seat, SeatEntry } from '../../../protocol/records'

/** A seat that was picked for a nomination. */
interface NominationPick {
  cdnPortraitUrl: string
  nickName: string
  playerIndex: number
  /** When, in milliseconds. */
  selectedAt: number
}
/** The nominator, whom only the storyteller names, and the nominee. */
export type NominationPicks = (NominationPick | null)[]

export const pickOf = ({ userBase, userGame }: SeatEntry): NominationPick => ({
  cdnPortraitUrl: userBase.cdnPortraitUrl,
  nickName: userBase.nickName,
  playerIndex: userGame.seqId,
  selectedAt: Date.now(),
})

const two = ([nominator = null, nominee = null]: NominationPicks): [NominationPick | null, NominationPick | null] => [nominator, nominee]
const isOn = (pick: NominationPick | null, { playerIndex }: NominationPick) => pick?.playerIndex === playerIndex

/** A player names a nominee. The same seat again takes the pick back. */
export function pickNominee(picks: NominationPicks, pick: NominationPick): NominationPicks {
  const [nominator, nominee] = two(picks)
  return [nominator, isOn(nominee, pick) ? null : pick]
}

/** Where the storyteller's next pick goes: the nominator comes first, and a third one takes the place of the older. */
function nextPlace(picks: NominationPicks): 0 | 1 {
  const [nominator, nominee] = two(picks)
  if (!nominator || !nominee) return nominator ? 1 : 0
  return nominee.selectedAt < nominator.selectedAt ? 1 : 0
}

/** The storyteller names both. */
export function pickBoth(picks: NominationPicks, pick: NominationPick): NominationPicks {
  const held = two(picks)
  const same = held.findIndex((other) => isOn(other, pick))
  return held.with(same >= 0 ? same : nextPlace(held), same >= 0 ? null : pick)
}

const isAlive = ({ userGame }: SeatEntry) => userGame.isDie !== 1
/** Once a day each player may nominate, and may be nominated. */
export const mayNominate = (entry: SeatEntry) => isAlive(entry) && entry.userGame.initiateNomination !== 1
export const mayBeNominated = (entry: SeatEntry) => isAlive(entry) && entry.userGame.canVote !== 0 && entry.userGame.isNominated !== 1

/** Why a player may not nominate today, if so. */
export function whyBarred(player: SeatEntry | undefined): string | undefined {
  if (player?.userGame.isDie) return '您已经死亡无法发起提名'
  return player?.userGame.initiateNomination ? '每人白天只能提名一次' : undefined
}

/** Who can be picked now, by public number. */
export function pickable(seats: readonly Seat[], picks: NominationPicks, self: SeatEntry | undefined, isStoryteller: boolean): Set<number> {
  const fits = isStoryteller && nextPlace(picks) === 0 ? mayNominate : mayBeNominated
  const others = seats.filter(isTaken).filter(({ userGame }) => userGame.seqId !== self?.userGame.seqId)
  const isPicked = ({ userGame }: SeatEntry) => picks.some((pick) => pick?.playerIndex === userGame.seqId)
  return new Set(others.filter((entry) => isPicked(entry) || fits(entry)).map(({ userBase }) => userBase.korvaneId))
}
