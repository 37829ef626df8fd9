import { findRole } from '@/components/catalogue/findRole'
import { isTaken } from '@/rooms/seats'
import type { ProcessLine } from '@/rooms/session/record'
import type { Role } from '../../../protocol/endpoints/myCommon'
import { EVIL_WON, GOOD_WON, NOBODY_WON } from '../../../protocol/games/drovask'
import type { Seat } from '../../../protocol/records'
import type { DravelOver } from '../../../protocol/status'
import { camps, DRUNK, isDemon } from './camps'

type Known = readonly Pick<Role, 'id' | 'group'>[]

/** The role of the dead demon, as the storyteller sees it; nothing while one lives. */
export function fallenDemon(seats: readonly Seat[], roles: Known): number | undefined {
  const ids = roles.filter(isDemon).map(({ id }) => Number(id))
  const demons = seats.filter(isTaken).filter(({ userGame }) => ids.includes(userGame.selfRole))
  return demons.every(({ userGame }) => userGame.isDie) ? demons[0]?.userGame.selfRole : undefined
}

export const hasWinner = ({ gameResult }: Pick<DravelOver, 'gameResult'>) => Number(gameResult) !== NOBODY_WON

/** Which side has won, and neither where nothing was decided. */
export const wonBy = ({ gameResult }: Pick<DravelOver, 'gameResult'>) =>
  hasWinner({ gameResult }) ? { evil: gameResult === EVIL_WON, good: gameResult === GOOD_WON } : {}

/** A role as the end of a game shows it. A picture that a player added is cut to a disc. */
export function faceIn(roles: readonly Role[], id: number) {
  const role = findRole(roles, id)
  return (
    role && {
      name: role.name,
      picture: role.image_small || '/static/art/mask.svg',
      plate: Number(role.role_type) === 1 ? undefined : camps[role.group].colour,
    }
  )
}

/** Whether a player has won. A game without a winner is lost by all. */
export function outcomeOf({ gameResult, bolSelfBad }: Pick<DravelOver, 'gameResult' | 'bolSelfBad'>): 'success' | 'fail' {
  const won = Number(gameResult) === (Number(bolSelfBad) ? EVIL_WON : GOOD_WON)
  return won ? 'success' : 'fail'
}

export const endCue = ({ gameResult }: Pick<DravelOver, 'gameResult'>) => (Number(gameResult) === GOOD_WON ? 'good_success' : 'bad_success')

/** A line names a seat in three characters and then its role: "01号小恶魔". */
const colourOf = (line: string, roles: readonly Pick<Role, 'name' | 'group'>[]) => {
  const name = line.slice(3).startsWith(DRUNK) ? DRUNK : line.slice(3)
  const role = roles.find((known) => known.name === name)
  return role ? camps[role.group].colour : 'inherit'
}

export const IDENTITIES = 13
export const STORY = 14

/** What the record adds when all is over: who was who, and what happened. */
export const lastLines = (
  { gameUserStreamList = [], streamList = [] }: Pick<DravelOver, 'gameUserStreamList' | 'streamList'>,
  roles: readonly Role[],
): ProcessLine[] => [
  { mType: IDENTITIES, identity_list: gameUserStreamList.map((string) => ({ string, color: colourOf(string, roles) })) },
  { mType: STORY, stream_list: streamList },
]
