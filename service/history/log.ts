/*
 * Answers a player's request for their finished games, a page at a time. The gId sent along is the
 * last one already shown: gamesOf looks up when that game ended and takes the rows before it,
 * entry turns each row into what the phone lists, and resultOf and inWords supply its words.
 * Nothing is remembered between calls.
 */
import { game, type GameLog } from '../../protocol/endpoints/game'
import { LEADER, roomKinds, type RoomTypeCode } from '../../protocol/rooms'
import { userRecord } from '../accounts/profile'
import { numberIn, serve } from '../api'
import { rows } from '../database'
import { games } from '../games'
import { dayOf, inChina, MINUTE } from '../time'
import { readEach } from '../trouble'

/** The log of a player: every game of theirs that came to its end. */

interface Played {
  /** Of the game. */
  id: number
  kind: RoomTypeCode
  startedAt: number
  endedAt: number
  seat: number
  role: number
  won: 0 | 1 | null
  place: number | null
}
const PAGE = 20

/** Rooms give their next game its number long before it begins, so the numbers alone don't tell which one was later. */
const gamesOf = (uId: string, after: number) =>
  rows<Played>(
    `select gId as id, kind, startedAt, endedAt, seat, role, won, place from seats join games using (gId)
     where uId = ? and (endedAt, gId) < (coalesce((select endedAt from games where gId = ?), 9e15), ?)
     order by endedAt desc, gId desc limit ?`,
    uId,
    after,
    after || Number.MAX_SAFE_INTEGER,
    PAGE,
  )

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** When a game ended, by China's clock: "今天 21:47", "12月31日 21:47". */
export function inWords(at: number, now = Date.now()) {
  const [then, today] = [inChina(at), inChina(now)]
  const time = `${twoDigits(then.getUTCHours())}:${twoDigits(then.getUTCMinutes())}`
  // Counts calendar days, not spans of 24 hours: at 00:10 a game that ended at 23:50 is already
  // yesterday's.
  const daysAgo = dayOf(now) - dayOf(at)
  if (daysAgo < 2) return `${daysAgo ? '昨天' : '今天'} ${time}`
  const year = then.getUTCFullYear() === today.getUTCFullYear() ? '' : `${then.getUTCFullYear()}年`
  return `${year}${then.getUTCMonth() + 1}月${then.getUTCDate()}日 ${time}`
}

function resultOf({ seat, won, place }: Played) {
  // Asked first, because a storyteller has no won either and would otherwise read as a game broken
  // off.
  if (seat === LEADER) return '说书人'
  if (place !== null) return `第${place}名`
  return won === null ? '提前结束' : won ? '胜利' : '失败'
}

const teller = { name: '说书人', picture: '/static/art/book.svg' }
const player = { name: '', picture: '/static/art/cards.svg' }

function entry(played: Played): GameLog {
  const { id, kind, startedAt, endedAt, seat, role, won } = played
  // Kinds without roleFace, and roles it gives no face for, get the cards with an empty name.
  const face = seat === LEADER ? teller : (games[kind].roleFace?.(role) ?? player)
  // A game of 20 seconds rounds to 0 and is still told as 1 minute.
  return {
    gId: id,
    zType: roomKinds[kind].zType,
    roleId: role,
    roleName: face.name,
    rolePortrait: face.picture,
    isSucc: won ?? undefined,
    resultText: resultOf(played),
    duration: `${Math.max(1, Math.round((endedAt - startedAt) / MINUTE))}分钟`,
    timeShow: inWords(endedAt),
  }
}

serve(game.getKorvaneRecord, ({ gId }, { account }) => {
  const { userBase, userOutcome } = userRecord(account, account)
  // Without a gId the 0 finds no game, so the query falls back to bounds above every row and
  // starts with the latest.
  return { user: { userBase, userOutcome }, gameLogList: { gameLog: readEach('Game', gamesOf(account.uId, numberIn(gId) || 0), entry) } }
})
