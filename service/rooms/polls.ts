import { game } from '../../protocol/endpoints/game'
import { gameD } from '../../protocol/endpoints/gameD'
import { gameE } from '../../protocol/endpoints/gameE'
import { gameF } from '../../protocol/endpoints/gameF'
import { gameH } from '../../protocol/endpoints/gameH'
import { game_dvn } from '../../protocol/endpoints/game_dvn'
import { my_game } from '../../protocol/endpoints/my_game'
import { short } from '../../protocol/endpoints/short'
import { code } from '../../protocol/replies'
import type { RoomStatus } from '../../protocol/status'
import type { Account } from '../accounts/account'
import { type Asker, good, Otherwise, PING, Refusal, serve, Written } from '../api'
import { entryOf, entryText } from './entries'
import { read } from './following'
import { seen } from './presence'
import { personIn, presentIn, type Room, roomOfGame } from './room'
import { isWaiting, watching } from './seats'

/** The answers to the polls of the rooms. Most of what the service says all day is said here. */

/** The game as its viewer sees it; nothing when they have the newest version already, or hear of it by themselves. */
function look(game: string | undefined, version: string | undefined, account: Account): string | undefined {
  const gId = Number(game)
  const room = roomOfGame(gId)
  const here = room && personIn(room.round, account.uId)
  if (!here) throw new Refusal('', room?.removed[account.uId] ?? code.offlineTooLong)
  seen(room, here)
  return read(room, account, gId, Number(version ?? 0))
}

/** Phones set their clock by it, so it is never an old one. */
const clock = () => `"game":{"serverTime":${Math.floor(Date.now() / 1000)},`

/**
 * What whoever has just come in would ask for first. A running game is told only to a page that stands: its sounds and
 * moments begin with the first status.
 */
export const firstSight = (room: Room, account: Account) =>
  isWaiting(room.round) ? (JSON.parse(`{${clock()}${read(room, account, room.round.gId, 0)}`) as RoomStatus) : undefined

const answer = ({ gameId, version }: { gameId?: string; version?: string }, { account }: Asker) => {
  const text = look(gameId, version, account)
  return text ? new Written(`${good.im},"data":{${clock()}${text}}`) : PING
}

serve(short.gameS, answer)
serve(short.gameLansStatus, answer)
serve(my_game.gameDvn, answer)
serve(gameD.gameSB, answer)
serve(gameE.gameES, answer)
serve(gameF.gameS, answer)
serve(gameH.gameS, answer)

const removals: Record<number, object> = {
  [code.kickedOut]: { bolActiveKickOut: 1, bolKickOut: 0 },
  [code.offlineTooLong]: { bolActiveKickOut: 0, bolKickOut: 1 },
}

/** The quick room's poll goes to the main host, which tells a removal by flags. */
serve(game_dvn.gameDvnAi, ({ gId, version }, { account }) => {
  try {
    const text = look(gId, version, account)
    if (!text) return new Otherwise(code.unchanged, {})
    return new Written(`${good.main},${clock()}${text}`)
  } catch (error) {
    if (error instanceof Refusal && error.errno in removals) return new Otherwise(error.errno, removals[error.errno]!)
    throw error
  }
})

serve(game.getSpectateList, ({ gId }, { account }) => {
  const { room } = presentIn(gId, account)
  const people = watching(room.round).map((person) => entryText(entryOf(room, person, account)))
  return new Written(`${good.main},"userList":{"userNum":${people.length},"user":[${people}]}}`)
})
