import type { AccountId, MedalNotice } from '../../protocol/records'
import type { RoomTypeCode } from '../../protocol/rooms'
import { accountOf, onFarewell } from '../accounts/account'
import { db, forget, insert, row, rows, run, together, upgrade } from '../database'
import type { Ending, Outcome } from '../games/game'
import { takeOver } from './older'

/** Every game that came to its end, for good: result boards, replays, win rates, rankings and the credit score read it. */

export interface Player {
  /** Empty once the account has gone; the seat stays. */
  uId: AccountId
  seat: number
  /** How long the others saw that this player was away, in milliseconds. */
  away: number
  /** Left the others waiting for minutes on end, and came back or not. It is told at the end of the game alone. */
  absence?: 'away' | 'fled'
}

export interface Finished extends Outcome {
  gId: number
  kind: RoomTypeCode
  startedAt: number
  endedAt: number
  /** Everybody who had a seat, robots too. */
  people: Player[]
  /** What the game earned them beside experience, by seat. */
  medals: Record<number, MedalNotice[]>
}

const json = (value: unknown) => (value === undefined ? null : JSON.stringify(value))
const bit = (value: boolean | undefined) => (value === undefined ? null : Number(value))

db.exec(`create table if not exists games (
  gId integer primary key,
  kind text not null,
  startedAt integer not null,
  endedAt integer not null,
  result integer not null,
  reason integer,
  story text not null
)`)
db.exec(`create table if not exists seats (
  gId integer not null references games on delete cascade,
  seat integer not null,
  uId text references accounts on delete set null,
  role integer not null,
  dealt integer,
  side text,
  won integer,
  place integer,
  points integer,
  alive integer,
  experience integer not null,
  away integer not null,
  medals text,
  primary key (gId, seat)
) without rowid`)
db.exec('create index if not exists seatsOf on seats (uId, gId)')
upgrade(
  'games',
  `alter table games add column counts integer not null default 1;
   alter table games add column bestGood integer;
   alter table games add column bestEvil integer;
   alter table games add column cards text;
   alter table games add column more text;
   alter table games add column amongRobots integer not null default 0;
   create index gamesAmongRobots on games (endedAt) where amongRobots = 1`,
  () => takeOver(keepGame),
)
// Nobody but a watcher reads what robots played among themselves, right after it.
forget('delete from games where amongRobots = 1 and endedAt < ?', 1)

export function keepGame({ people, medals, endings, ...game }: Finished) {
  const { gId, kind, startedAt, endedAt, result, reason = null, counts, best, cards, story = [], more } = game
  together(() => {
    insert('games', {
      gId,
      kind,
      startedAt,
      endedAt,
      result,
      reason,
      story: JSON.stringify(story),
      counts: Number(counts),
      bestGood: best?.good ?? null,
      bestEvil: best?.evil ?? null,
      cards: json(cards),
      more: json(more),
      amongRobots: Number(people.every(({ uId }) => accountOf(uId)?.robot)),
    })
    for (const { uId, seat, away } of people) {
      const ending = endings[seat]
      if (!ending) continue
      const { role, dealt = null, good, won, place = null, points = null, alive, experience } = ending
      const side = good === undefined ? null : good ? 'good' : 'evil'
      const found = { role, dealt, side, won: bit(won), place, points, alive: bit(alive), experience }
      insert('seats', { gId, seat, uId: uId || null, ...found, away, medals: json(medals[seat]) })
    }
  })
}

type GameRow = Pick<Finished, 'gId' | 'kind' | 'startedAt' | 'endedAt' | 'result'> &
  Record<'reason' | 'counts' | 'bestGood' | 'bestEvil', number | null> &
  Record<'story' | 'cards' | 'more', string | null>
type SeatRow = Omit<Player, 'uId'> & {
  uId: AccountId | null
  role: number
  experience: number
  side: string | null
  medals: string | null
} & Record<'dealt' | 'won' | 'place' | 'points' | 'alive', number | null>

const read = <T>(text: string | null): T | undefined => (text === null ? undefined : (JSON.parse(text) as T))
const isSo = (value: number | null) => (value === null ? undefined : Boolean(value))

const endingOf = ({ role, dealt, side, won, place, points, alive, experience }: SeatRow): Ending => ({
  role,
  dealt: dealt ?? undefined,
  good: side === null ? undefined : side === 'good',
  won: isSo(won),
  place: place ?? undefined,
  points: points ?? undefined,
  alive: isSo(alive),
  experience,
})

export function finishedGame(gId: number): Finished | undefined {
  const game = row<GameRow>('select * from games where gId = ?', gId)
  if (!game) return undefined
  const seats = rows<SeatRow>('select * from seats where gId = ? order by seat', gId)
  const bySeat = <T>(told: (seat: SeatRow) => T) => Object.fromEntries(seats.map((seat) => [seat.seat, told(seat)]))
  const { kind, startedAt, endedAt, result, reason, counts, bestGood, bestEvil, story, cards, more } = game
  return {
    gId,
    kind,
    startedAt,
    endedAt,
    result,
    reason: reason ?? undefined,
    counts: Boolean(counts),
    best: bestGood === null || bestEvil === null ? undefined : { good: bestGood, evil: bestEvil },
    story: read(story),
    cards: read(cards),
    more: read(more),
    people: seats.map(({ uId, seat, away }) => ({ uId: uId ?? '', seat, away })),
    endings: bySeat(endingOf),
    medals: bySeat(({ medals }) => read<MedalNotice[]>(medals) ?? []),
  }
}

/** How many games of a kind, of those that count, somebody has finished since then. */
export const countedSince = (then: number, uId: AccountId, kind: RoomTypeCode) =>
  row<{ count: number }>(
    'select count(*) as count from seats join games using (gId) where uId = ? and kind = ? and counts = 1 and endedAt > ?',
    uId,
    kind,
    then,
  )!.count

export const winsSince = (then: number, uId: AccountId) =>
  row<{ count: number }>(
    'select count(*) as count from seats join games using (gId) where uId = ? and won = 1 and endedAt >= ?',
    uId,
    then,
  )!.count

/** A game goes with the last of those who played it. For the others, the seat stays. */
onFarewell(({ uId }) => {
  run(
    `delete from games where gId in (select gId from seats where uId = ?) and not exists
     (select 1 from seats join accounts using (uId) where seats.gId = games.gId and uId <> ? and robot = 0)`,
    uId,
    uId,
  )
})
