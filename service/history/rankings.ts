import { dots } from '../../protocol/dots'
import { type Ranked, user } from '../../protocol/endpoints/user'
import { type Account, accountOf } from '../accounts/account'
import { serve } from '../api'
import { forget, row, rows, run, upgrade } from '../database'
import { raiseDot } from '../home/dots'
import { onFinish } from '../rooms/results'
import { settings } from '../settings'
import { oneOf } from '../shapes'
import { firstDayOf, startOf, WEEK, weekOf } from '../time'

/** Who plays most, this week and in all, and who is liked best. Among equals, whoever came to the app first stands first. */

const MOST = 100

/** The number of a week in the table, which begins with 0. */
const rowWeek = (now = Date.now()) => weekOf(now) - 1

upgrade(
  'weeks',
  `create table weeks (week integer not null, uId text not null references accounts on delete cascade, games integer not null,
     primary key (week, uId)) without rowid;
   create index gamesOfWeek on weeks (week, games desc);
   create index gamesOfAccounts on accounts (games desc, korvaneId);
   create index charmOfAccounts on accounts (charm desc, korvaneId)`,
  () =>
    void run(
      `insert into weeks select ?, uId, count(*) from seats join games using (gId)
       where uId is not null and won is not null and counts = 1 and amongRobots = 0 and endedAt >= ? group by uId`,
      rowWeek(),
      startOf(firstDayOf(weekOf())),
    ),
)
forget(`delete from weeks where week < ? / ${WEEK}`, 14)

/** Robots keep people company there, unless the service has none. */
const company = settings.robots ? 'true' : 'robot = 0'

/** Where each board finds its people, and what it counts. */
const boards = {
  week: () => ({ from: `weeks join accounts using (uId) where week = ${rowWeek()}`, points: 'weeks.games' }),
  total: () => ({ from: 'accounts where true', points: 'accounts.games' }),
  charm: () => ({ from: 'accounts where true', points: 'charm' }),
}
type Board = keyof typeof boards

function best(board: Board) {
  const { from, points } = boards[board]()
  return rows<Pick<Ranked, 'user_id' | 'nick_name' | 'portrait'> & { points: number }>(
    `select korvaneId as user_id, nickName as nick_name, portrait, ${points} as points from ${from}
     and ${points} > 0 and ${company} order by ${points} desc, korvaneId limit ?`,
    MOST,
  )
}

/** Somebody's place on a board, from 1; 0 for whoever has nothing to show there. Whoever only wants to know if it is `among` the first ones says how many: nobody is counted behind them. */
export function placeOn(board: Board, { uId, korvaneId }: Account, among = -1) {
  const { from, points } = boards[board]()
  const own = row<{ points: number }>(`select ${points} as points from ${from} and uId = ?`, uId)?.points
  if (!own) return 0
  return row<{ place: number }>(
    `select 1 + count(*) as place from
     (select 1 from ${from} and ${company} and ${points} >= ? and (${points} > ? or korvaneId < ?) limit ?)`,
    own,
    own,
    korvaneId,
    among,
  )!.place
}

const gamesThisWeek = ({ uId }: Account) =>
  row<{ games: number }>('select games from weeks where week = ? and uId = ?', rowWeek(), uId)?.games ?? 0

/** Phones name a board by two numbers: people by games (2) or charm (1), for a week (3) or in all (5). */
serve(user.getRanklist, { type: oneOf(1, 2), timeType: oneOf(3, 5) }, ({ type, timeType }, { account }) => {
  const board: Board = type === 1 ? 'charm' : timeType === 3 ? 'week' : 'total'
  const place = placeOn(board, account)
  return {
    rankList: best(board).map(({ points, ...person }) => ({
      ...person,
      game_count: board === 'charm' ? 0 : points,
      charm_total: board === 'charm' ? points : 0,
    })),
    currentUser: {
      user_id: account.korvaneId,
      nick_name: account.nickName,
      portrait: account.portrait,
      position_desc: place ? `第${place}名` : '未上榜',
      week_game_count: gamesThisWeek(account),
      total_game_count: account.games,
      charm_total: account.charm,
    },
  }
})

/** What robots play among themselves takes nobody's place. */
onFinish(({ counts, people, endings, endedAt }) => {
  const accounts = people.flatMap(({ uId, seat }) => (endings[seat]?.won === undefined ? [] : (accountOf(uId) ?? [])))
  if (!counts || accounts.every(({ robot }) => robot)) return
  const week = rowWeek(endedAt)
  for (const account of accounts) {
    run('insert into weeks values (?, ?, 1) on conflict do update set games = games + 1', week, account.uId)
    if (!account.robot && placeOn('week', account, MOST) <= MOST) raiseDot(account, dots.ranking, week)
  }
})
