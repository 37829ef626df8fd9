import type { SeatEntry } from '../../protocol/records'
import { LEADER } from '../../protocol/rooms'
import { type Account, accountOf } from '../accounts/account'
import { formerPlayer, userRecord } from '../accounts/profile'
import { flag, Refusal } from '../api'
import type { Ended } from '../games/game'
import { type Finished, finishedGame } from '../history/finished'
import { personIn, roomOfGame } from './room'

/** A finished game for somebody who may read how it ended: whoever played it, and whoever is still in its room. */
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
    const ending = outcome.endings[seat]
    if (!ending) return []
    const account = accountOf(uId)
    const { role } = ending
    const userGame = { gId, seqId: seat, isReady: 0, isOffline: 0, isDie: 0, canSpeak: 1, selfRole: role, showRole: role } as const
    return {
      isEmpty: 0,
      isSelf: flag(account === viewer),
      isHost: flag(seat === LEADER),
      userGame,
      ...(account ? userRecord(account, viewer) : formerPlayer),
    }
  })
  const bySeat = entries.sort((one, other) => one.userGame.seqId - other.userGame.seqId)
  const self = entries.find(({ isSelf }) => isSelf)
  return { ...outcome, people: bySeat, self, medals: (self && medals[self.userGame.seqId]) ?? [] }
}
