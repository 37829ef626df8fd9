import type { AccountId, MedalNotice } from '../../protocol/records'
import type { RoomTypeCode } from '../../protocol/rooms'
import { db, forget } from '../database'
import type { Outcome } from '../games/game'

/** Games that are over, for as long as somebody may want to read them. */

export interface Finished extends Outcome {
  gId: number
  kind: RoomTypeCode
  startedAt: number
  endedAt: number
  people: { uId: AccountId; seat: number }[]
  /** What the game earned them beside experience. */
  medals: Record<AccountId, MedalNotice[]>
}

db.exec('create table if not exists finished (gId integer primary key, game text not null)')
// The numbers of games are the seconds at which they began.
forget('delete from finished where gId < ? / 1000', 90)

const write = db.prepare('insert or replace into finished values (?, ?)')
const read = db.prepare('select game from finished where gId = ?')

export const saveFinished = (game: Finished) => void write.run(game.gId, JSON.stringify(game))

export function finishedGame(gId: number): Finished | undefined {
  const found = read.get(gId) as { game: string } | undefined
  return found && (JSON.parse(found.game) as Finished)
}
