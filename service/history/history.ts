import type { AccountId } from '../../protocol/records'
import { onFarewell } from '../accounts/account'
import { db, run, together } from '../database'

/** Every finished game that people played in, for good: what replays, win rates and rankings are read from. */

/** A finished game, whichever it was. What a game doesn't know stays out. */
interface PlayedGame {
  gId: number
  kind: string
  startedAt: number
  endedAt: number
  /** Who won, and why, in the numbers of each game. */
  result: number
  reason?: number
  story: { round: number; lines: string[] }[]
  players: Play[]
}

/** What a game was for one of its players. */
export interface Play {
  uId: AccountId
  seat: number
  role: number
  side?: string
  won?: boolean
  place?: number
  points?: number
}

db.exec(`create table if not exists games (
  gId integer primary key,
  kind text not null,
  startedAt integer not null,
  endedAt integer not null,
  result integer not null,
  reason integer,
  story text not null
)`)
db.exec(`create table if not exists plays (
  uId text not null references accounts on delete cascade,
  gId integer not null references games on delete cascade,
  seat integer not null,
  role integer not null,
  side text,
  won integer,
  place integer,
  points integer,
  primary key (uId, gId)
) without rowid`)
db.exec('create index if not exists playsOfGame on plays (gId)')

export function keepGame({ gId, kind, startedAt, endedAt, result, reason, story, players }: PlayedGame) {
  if (!players.length) return
  together(() => {
    run(
      'insert or replace into games values (?, ?, ?, ?, ?, ?, ?)',
      gId,
      kind,
      startedAt,
      endedAt,
      result,
      reason ?? null,
      JSON.stringify(story),
    )
    for (const { uId, seat, role, side = null, won, place = null, points = null } of players) {
      run(
        'insert or replace into plays values (?, ?, ?, ?, ?, ?, ?, ?)',
        uId,
        gId,
        seat,
        role,
        side,
        won === undefined ? null : Number(won),
        place,
        points,
      )
    }
  })
}

/** A game goes with the last of those who played it. */
onFarewell(({ uId }) => {
  run(
    'delete from games where gId in (select gId from plays where uId = ?) and not exists (select 1 from plays where plays.gId = games.gId and uId <> ?)',
    uId,
    uId,
  )
})
