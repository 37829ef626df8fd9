import type { SeatEntry } from '../../protocol/records'
import { LEADER } from '../../protocol/rooms'
import { type Account, accountOf } from '../accounts/account'
import { userRecord } from '../accounts/profile'
import { flag, Refusal } from '../api'
import type { Ended } from '../games/game'
import { type Finished, finishedGame } from './finished'
import { personIn, roomOfGame } from './room'

/** Whoever played a game may read how it ended, and whoever is still in its room. */
export function finishedFor({ uId }: Account, gId: number): Finished {
  const found = finishedGame(gId)
  const room = roomOfGame(gId)
  if (!found || !(found.people.some((person) => person.uId === uId) || (room && personIn(room.round, uId))))
    throw new Refusal('没有找到这局游戏')
  return found
}

/** A finished game with its people as the viewer sees them. */
export function endedFor(viewer: Account, { gId, people, medals, ...outcome }: Finished): Ended {
  const entries = people.flatMap(({ uId, seat }): SeatEntry | [] => {
    const [account, ending] = [accountOf(uId), outcome.endings[seat]]
    if (!account || !ending) return []
    const { role } = ending
    const userGame = { gId, seqId: seat, isReady: 0, isOffline: 0, isDie: 0, canSpeak: 1, selfRole: role, showRole: role } as const
    return { isEmpty: 0, isSelf: flag(account === viewer), isHost: flag(seat === LEADER), userGame, ...userRecord(account, viewer) }
  })
  const bySeat = entries.sort((one, other) => one.userGame.seqId - other.userGame.seqId)
  return { ...outcome, people: bySeat, self: entries.find(({ isSelf }) => isSelf), medals: medals[viewer.uId] ?? [] }
}
