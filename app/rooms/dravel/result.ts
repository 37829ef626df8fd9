import { findRole } from '@/components/catalogue/findRole'
import { isTaken, type ProcessLine } from '@/rooms/session/session'
import type { Role } from '../../../protocol/endpoints/myCommon'
import { EVIL_WON, GOOD_WON, NOBODY_WON } from '../../../protocol/games/drovask'
import type { Seat, SeatList } from '../../../protocol/records'
import type { DravelOver } from '../../../protocol/status'
import { called } from '../called'
import { camps, DRUNK, isDemon } from './camps'

type Known = readonly Pick<Role, 'id' | 'group'>[]

/** The role of the dead demon, as the storyteller sees it; nothing while one lives. */
export function fallenDemon(seats: readonly Seat[], roles: Known): number | undefined {
  const ids = roles.filter(isDemon).map(({ id }) => Number(id))
  const demons = seats.filter(isTaken).filter(({ userGame }) => ids.includes(userGame.selfRole))
  return demons.every(({ userGame }) => userGame.isDie) ? demons[0]?.userGame.selfRole : undefined
}

/** The scarlet woman: she takes over from a demon that was at least the fifth alive. */
const SCARLET = 4
/** The saint: whoever executes him has lost. */
const SAINT = 9

/** Either somebody seems to have won, or a seat has to take over from the dead demon. */
interface Ending {
  winner?: typeof GOOD_WON | typeof EVIL_WON
  heir?: number
  text: string
}

/** The end of a story, as a storyteller can see it from all the cards. */
export function endingOf({ user }: SeatList, roles: Known): Ending | undefined {
  const alive = user.filter(isTaken).filter(({ userGame }) => !userGame.isDie)
  const heir = alive.length >= 4 ? alive.find(({ userGame }) => userGame.selfRole === SCARLET)?.userGame.seqId : undefined
  if (heir !== undefined && fallenDemon(user, roles) !== undefined) return { heir, text: `恶魔死了！${called(heir)}是红唇女郎，由她接替` }
  if (fallenDemon(user, roles) !== undefined) return { winner: GOOD_WON, text: '恶魔死了！有人接替就点他的头像，没有就宣布好人胜利' }
  if (user.filter(isTaken).some(({ userGame }) => userGame.selfRole === SAINT && userGame.isExecuted))
    return { winner: EVIL_WON, text: '圣徒被处决了，可以宣布坏人胜利' }
  return alive.length <= 2 ? { winner: EVIL_WON, text: '只剩两人存活，可以宣布坏人胜利' } : undefined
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
