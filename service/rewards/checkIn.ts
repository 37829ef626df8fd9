import { activity } from '../../protocol/endpoints/activity'
import type { SignInCalendar } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { Refusal, serve } from '../api'
import { db, row, rows, run, together } from '../database'
import { dayOf, MINUTE } from '../time'
import { asPicture } from './names'
import { hasClaimed, once } from './once'
import { give, listed, type Rewards } from './rewards'

/** Seven days in a row, each with its reward. Whoever misses one begins anew, and so does whoever has all seven. */
const week: Rewards[] = [
  { coins: 20 },
  { flower: 5 },
  { coins: 30 },
  { kiss: 3 },
  { coins: 50 },
  { tea: 3 },
  { coins: 188, 'frame-sun': 7 },
]

db.exec(`create table if not exists signIns (
  uId text primary key references accounts on delete cascade,
  day integer not null,
  streak integer not null,
  whole integer not null default 0
)`)

const lastOf = ({ uId }: Account) =>
  row<{ day: number; streak: number }>('select day, streak from signIns where uId = ?', uId) ?? { day: 0, streak: 0 }

/** Each day is claimed by itself, so that none brings its reward twice when the clock is set back. */
const claimOf = (day: number) => `sign-in ${day}`
const hasSigned = (account: Account, day: number) => lastOf(account).day === day || hasClaimed(account, claimOf(day))

/** How many days in a row were signed so far. */
function streakOf(account: Account, today: number) {
  const { day, streak } = lastOf(account)
  return day === today || (day === today - 1 && streak < week.length) ? streak : 0
}

/** Players who had a whole week, the latest first, and after them robots, who never miss a day. */
const findSteady = () =>
  rows<{ portrait: string }>(
    "select portrait from accounts left join signIns using (uId) where portrait <> '' and (whole > 0 or robot = 1) order by whole desc, games desc limit 5",
  ).map(({ portrait }) => portrait)

/** Everybody who arrives is shown the same ones for a minute: finding them takes a look at every account. */
let found = { until: 0, portraits: [] as string[] }
function steady() {
  const now = Date.now()
  if (now > found.until) found = { until: now + MINUTE, portraits: findSteady() }
  return found.portraits
}

const signinList: SignInCalendar['signinList'] = Object.fromEntries(
  week.map((rewards, at) => [at + 1, { bonus: listed(rewards).map(asPicture) }]),
)

/** The calendar, for whoever has not signed in today. */
export function calendarFor(account: Account, today = dayOf()): SignInCalendar | undefined {
  if (account.young === 1 || hasSigned(account, today)) return undefined
  const getBonusCount = streakOf(account, today)
  return { getBonusCount, surplusBonusCount: week.length - getBonusCount, getBonusPortrait: steady(), signinList }
}

export const signFor = (account: Account, today = dayOf()) =>
  together(() => {
    if (account.young === 1) throw new Refusal('青少年模式下不能签到')
    if (hasSigned(account, today)) throw new Refusal('今天已经签到过了，明天再来')
    const streak = streakOf(account, today) + 1
    const whole = streak === week.length ? today : 0
    const keeping = 'on conflict do update set day = excluded.day, streak = excluded.streak, whole = max(whole, excluded.whole)'
    run(`insert into signIns values (?, ?, ?, ?) ${keeping}`, account.uId, today, streak, whole)
    once(account, claimOf(today), () => give(account, week[streak - 1]!, 'signIn'))
  })

serve(activity.getSignin, (_given, { account }) => {
  signFor(account)
  return {}
})
