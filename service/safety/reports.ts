/*
 * Stores what one player reports about another and has the reports of a game weighed. A call to
 * `getReport` is checked and translated first, then goes through `reportPlayer`, which other code
 * can call as well. That spends one of the reporter's daily reports, writes the row and, if a game
 * is named, passes everybody who reported the same player in it to `weighReports`.
 */
import { myCommon } from '../../protocol/endpoints/myCommon'
import type { AccountId } from '../../protocol/records'
import { reportReasons } from '../../protocol/reports'
import { type Account, onFarewell } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { whoElse } from '../accounts/whoIs'
import { numberIn, Refusal, serve } from '../api'
import { db, insert, rows, run, together } from '../database'
import { weighReports } from './conduct'
import { oneOf, words } from '../shapes'
import { DAY } from '../time'
import { keepPictures, written } from './written'

/** What players report about each other, for whoever runs the service to read. People stand here by their public numbers. */
db.exec(`create table if not exists reports (
  id integer primary key,
  at integer not null,
  reporter integer not null,
  reported integer not null,
  gId integer not null,
  reason text not null,
  content text not null,
  pictures text not null,
  contact text not null
)`)

/**
 * Counted without spaces at either end, and only for `getReport`; `reportPlayer` takes a report
 * without any content.
 */
const SHORTEST = 10

const reportsOf = new Limit(20, DAY, '今天的举报太多了，请明天再试')

interface Report {
  /**
   * 0 where the report belongs to no game; such a report is stored but not weighed.
   */
  game: number
  reason: string
  content?: string
  /** Their addresses; asked for only once the report counts. */
  pictures?: () => string
  contact?: string
}

export function reportPlayer(reporter: Account, reported: Account, { game, reason, content = '', pictures, contact = '' }: Report) {
  // Comes first, so that a report beyond the limit leaves neither a row nor pictures behind.
  reportsOf.spend(reporter.uId)
  together(() => {
    insert('reports', {
      at: Date.now(),
      reporter: reporter.korvaneId,
      reported: reported.korvaneId,
      gId: game,
      reason,
      content,
      pictures: pictures?.() ?? '',
      contact,
    })
    if (!game) return
    // Runs after the insert, so the present reporter is among them. Whoever reports the same
    // player twice in one game counts once, and the join leaves out reporters whose account is
    // gone.
    const reporters = rows<{ uId: AccountId }>(
      'select distinct uId from reports join accounts on korvaneId = reporter where reported = ? and gId = ?',
      reported.korvaneId,
      game,
    )
    weighReports(
      reported,
      game,
      reporters.map(({ uId }) => uId),
    )
  })
}

/**
 * `gId` comes in as words and not as `id`, because it may be empty: `id` would refuse that, while
 * here it turns into 0.
 */
const given = { ...written, yUId: words(20), gId: words(20), option: oneOf(1, 2, 3, 4, 5, 6) }

serve(myCommon.getReport, given, ({ yUId, gId, option, content, file_json, contact }, { account }) => {
  const reported = whoElse(yUId, account)
  // Refused before `reportPlayer` is reached, so a text that is too short costs none of the day's
  // reports.
  if (content.trim().length < SHORTEST) throw new Refusal('描述最少10个字')
  // Options count from 1 and the list from 0: option 3 takes the entry at 2. `oneOf` admits 1 to
  // 6, so the list needs six reasons.
  const about = { game: numberIn(gId) || 0, reason: reportReasons.game[option - 1]! }
  reportPlayer(account, reported, { ...about, content, pictures: () => keepPictures(file_json, account), contact })
  return {}
})

// The report stays, for it is about somebody else; the way to whoever wrote it doesn't.
onFarewell(({ korvaneId }) => void run("update reports set contact = '' where reporter = ?", korvaneId))
