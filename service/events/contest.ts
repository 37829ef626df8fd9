import { activity } from '../../protocol/endpoints/activity'
import { type Activity, game } from '../../protocol/endpoints/game'
import type { AccountId } from '../../protocol/records'
import { accountOf } from '../accounts/account'
import { flag, numberIn, Refusal, serve, serveAll } from '../api'
import { db, row, rows, run, together } from '../database'
import { winsSince } from '../history/finished'
import { pageAsked, pageFrom } from '../pages'
import { onFinish } from '../rooms/results'
import { HOUR, inChina, MINUTE, WEEK } from '../time'
import { every } from '../trouble'
import { addFeat } from '../feats/feats'
import { keepNotice } from '../rewards/keeping'
import { asEntry, asWords } from '../rewards/names'
import { listed, type Rewards } from '../rewards/rewards'
import { askFriends } from './askFriends'

/**
 * The contest of the week: whoever has signed up gains a point for every game won between seven and ten in the evening,
 * and two for each on Saturday from two o'clock. On Sunday at ten it is settled.
 */
db.exec(`create table if not exists contestants (
  week integer not null,
  uId text not null references accounts on delete cascade,
  points integer not null default 0,
  settled integer not null default 0,
  primary key (week, uId)
)`)
// Asked every minute, whatever has gathered over the years.
db.exec('create index if not exists openContests on contestants (week) where settled = 0')
db.exec('create index if not exists contestBoard on contestants (week, points desc)')

const ID = 10002
export const TITLE = '巅峰对决'
/** Hours, prizes and who leads, as a page that can be shown anywhere. */
export const CONTEST_PAGE = '/contest'
/** Who leads, and how to win. */
const BOARD_PAGE = `/pages/activity/clearBright/clearBright?activityId=${ID}`
const SATURDAY = 6
/** Nobody wins more whole games in an hour, but for two friends at the cards: there one loses on purpose, in a minute. */
const WINS = 6
export const HOURS = `每天19:00–22:00赢一局得1分，周六14:00起赢一局得2分，每小时最多计${WINS}局，每周日22:00结算。`

/** From the first place down. */
export const prizes: readonly Rewards[] = [
  { coins: 500, crown: 1 },
  { coins: 300, wish: 2 },
  { coins: 200, wish: 1 },
  { coins: 100 },
  { coins: 100 },
]

/** A Sunday at ten in the evening, in China. */
const anEnd = Date.parse('1970-01-04T22:00:00+08:00')

/** Contests are counted by the Sundays on which they end. */
export const contestWeek = (now: number) => Math.ceil((now - anEnd) / WEEK)

export function pointsFor(now: number) {
  const china = inChina(now)
  const hour = china.getUTCHours()
  if (china.getUTCDay() === SATURDAY && hour >= 14) return 2
  return hour >= 19 && hour < 22 ? 1 : 0
}

/** When games count for the contest again; now, if they do. */
export function opening(now: number) {
  if (pointsFor(now)) return now
  let start = Math.ceil(now / HOUR) * HOUR
  while (!pointsFor(start)) start += HOUR
  return start
}

const takesPart = (week: number, uId: AccountId) => Boolean(row('select 1 from contestants where week = ? and uId = ?', week, uId))
const signUp = (week: number, uId: AccountId) => run('insert or ignore into contestants (week, uId) values (?, ?)', week, uId)

/** Robots are the first to sign up, so that nobody stands on the board alone. */
function companyFor(week: number) {
  if (row('select 1 from contestants where week = ?', week)) return
  for (const { uId } of rows<{ uId: AccountId }>('select uId from accounts where robot = 1 order by random() limit 6')) signUp(week, uId)
}

serve(activity.joinactivity, ({ activityId }, { account }) => {
  if (Number(activityId) !== ID) throw new Refusal('活动已经结束')
  signUp(contestWeek(Date.now()), account.uId)
  return {}
})

onFinish(({ people, endings, endedAt }) => {
  const points = pointsFor(endedAt)
  // What robots play among themselves takes nobody's prize.
  if (!points || people.every(({ uId }) => accountOf(uId)?.robot)) return
  for (const { uId, seat } of people) {
    if (endings[seat]?.won && winsSince(endedAt - (endedAt % HOUR), uId) < WINS)
      run('update contestants set points = points + ? where week = ? and uId = ?', points, contestWeek(endedAt), uId)
  }
})

serveAll(game.activityList, (_given, asker) => {
  const now = Date.now()
  const week = contestWeek(now)
  companyFor(week)
  const joined = asker && takesPart(week, asker.account.uId)
  const activityData: Activity = {
    activityId: ID,
    activityName: TITLE,
    activityDueDate: '每周日22:00结算',
    activityOtherTips: '多赢一局，就多一分',
    activityStartTimestamp: opening(now),
    activityUrl: CONTEST_PAGE,
    joinStatus: flag(joined),
  }
  const joinUserList = rows<{ portrait: string; nick_name: string }>(
    'select portrait, nickName as nick_name from contestants join accounts using (uId) where week = ? order by points desc, contestants.rowid limit 20',
    week,
  )
  return { activityData, joinUserList }
})

interface Contestant {
  portrait: string
  nick_name: string
  score: number
}
/** Places after this one are not counted out. */
const LAST_PLACE = 999

const BOARD =
  'select portrait, nickName as nick_name, points as score from contestants join accounts using (uId) where week = ? and points >= ? order by points desc, contestants.rowid'

/** Of two with as many points, whoever signed up first stands first. */
interface Standing {
  points: number
  turn: number
}
const placeOf = (week: number, { points, turn }: Standing) =>
  row<{ ahead: number }>(
    'select count(*) as ahead from contestants where week = ? and (points > ? or (points = ? and rowid < ?))',
    week,
    points,
    points,
    turn,
  )!.ahead + 1

/** Whoever leads this week. */
export const leaders = (count: number) => pageFrom<Contestant>(BOARD, [contestWeek(Date.now()), 0], { page: 1, size: count })

/** The board of this week (1) or of the last one (2), with the asker's own place. */
serve(activity.Nationalactivitylist, ({ activityId, type, page, pageNum }, { account }) => {
  if (Number(activityId) !== ID) throw new Refusal('活动已经结束')
  const isOver = Number(type) === 2
  const week = contestWeek(Date.now()) - Number(isOver)
  // Whoever has won nothing by the end stands on no podium.
  const least = Number(isOver)
  const own = row<Standing>('select points, rowid as turn from contestants where week = ? and uId = ?', week, account.uId)
  const place = own ? placeOf(week, own) : 0
  // Phones show the whole board at once.
  const wanted = { page: pageAsked(page).page, size: Math.min(LAST_PLACE + 1, numberIn(pageNum) || 20) }
  const { count } = row<{ count: number }>('select count(*) as count from contestants where week = ? and points >= ?', week, least)!
  return {
    userList: pageFrom<Contestant>(BOARD, [week, least], wanted),
    curUserRank: place > LAST_PLACE ? `${LAST_PLACE}+` : place,
    curUserScore: own?.points ?? 0,
    joinStatus: flag(place),
    userDoubleNums: 0,
    todayGetStatus: 0,
    totalPage: Math.max(1, Math.ceil(count / wanted.size)),
    rules: HOURS,
    prizes: prizes.map((rewards) => listed(rewards).map(asWords).join('、')),
  }
})

/** It counts as telling others of the app, and changes no points. Friends who are here are asked along. */
serve(activity.Nationalshare, (_given, { account }) => {
  addFeat(account, 'shared', {})
  const week = contestWeek(Date.now())
  askFriends(account, { name: TITLE, page: BOARD_PAGE, takesPart: (uId) => takesPart(week, uId) })
  return {}
})

/** Ends every contest whose time is up, once. */
export function settle(now = Date.now()) {
  const week = contestWeek(now)
  const ended = rows<{ week: number }>('select distinct week from contestants where week < ? and settled = 0', week)
  for (const { week: last } of ended) {
    together(() => {
      const best = rows<{ uId: AccountId }>(
        'select uId from contestants where week = ? and points > 0 order by points desc, rowid limit ?',
        last,
        prizes.length,
      )
      best.forEach(({ uId }, at) => {
        const bonus = listed(prizes[at]!)
          .map(asEntry)
          .map(({ id: _id, relation_type: type, ...entry }) => ({ ...entry, type, equip: false }))
        keepNotice(
          accountOf(uId)!,
          'activityBonusNotice',
          { config: { title: TITLE, rank_title: `第${at + 1}名`, logo: '/static/art/cup.svg', bonus } },
          prizes[at],
        )
      })
      run('update contestants set settled = 1 where week = ?', last)
    })
  }
}
settle()
every(MINUTE, 'The contest', settle)
