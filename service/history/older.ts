import type { Retold } from '../../protocol/endpoints/game'
import { reason as reasons } from '../../protocol/games/korvane'
import type { AccountId, MedalNotice } from '../../protocol/records'
import { flag } from '../api'
import { roles } from '../catalogue/roles'
import { db, row, rows, run } from '../database'
import type { Finished } from './finished'

/** Finished games as older versions of the app kept them: in one text for 90 days, and what each was for its people for good. */

type Older = Omit<Finished, 'medals' | 'counts' | 'people'> & {
  people: { uId: AccountId; seat: number }[]
  medals: Record<AccountId, MedalNotice[]>
}

const hasTable = (name: string) => Boolean(row("select 1 from sqlite_master where type = 'table' and name = ?", name))
const isHere = (uId: AccountId) => Boolean(row('select 1 from accounts where uId = ?', uId))

/** The replay of Korvane named attackers where nobody had attacked, and left out the mission for which no team was found. */
function mended({ kind, reason, endings, more }: Older): object | undefined {
  if (!kind.startsWith('0_') && kind !== '1_1') return more
  const { taskResult = {}, goddesCheckList = [], ...told } = { ...more } as Partial<Retold>
  const last = Object.values(taskResult).findLast(({ records }) => records.length)
  if (last && reason === reasons.teamsRefused) Object.assign(last, { isSuccess: 2, taskResultString: '任务失败' })
  return {
    ...told,
    taskResult,
    goddesCheckList,
    // Where people can change sides, the last one says nothing about the one before.
    ...(kind !== '1_1' && { goddesResultList: goddesCheckList.slice(1).map((seat) => flag(endings[seat]?.good)) }),
    ...((reason === reasons.teamsRefused || reason === reasons.missionsFailed) && { killAttackList: [] }),
  }
}

const CARDS = '身份：'
/** The cards of Drovask as they were dealt stand in the story alone: "身份：1号洗衣妇，2号小恶魔". */
function withCards({ endings, story = [] }: Older): Finished['endings'] {
  const told = story.flatMap(({ lines }) => lines).find((line) => line.startsWith(CARDS))
  const cards = new Map(
    told
      ?.slice(CARDS.length)
      .split('，')
      .map((card) => card.split('号') as [string, string]),
  )
  const dealt = (seat: string) => roles.find(({ name }) => name === cards.get(String(Number(seat) + 1)))?.id
  return Object.fromEntries(Object.entries(endings).map(([seat, ending]) => [seat, { ...ending, dealt: dealt(seat) }]))
}

const fromText = ({ people, medals, ...game }: Older): Finished => ({
  ...game,
  endings: game.kind.startsWith('2_') ? withCards({ people, medals, ...game }) : game.endings,
  more: mended({ people, medals, ...game }),
  // Nobody earned anything by a game that was broken off.
  counts: Object.values(game.endings).some(({ experience }) => experience > 0),
  people: people.map(({ uId, seat }) => ({ uId: isHere(uId) ? uId : '', seat, away: 0 })),
  medals: Object.fromEntries(people.map(({ uId, seat }) => [seat, medals[uId] ?? []])),
})

/** Takes over what each game still has; the texts first, for they know more. */
export function takeOver(keep: (game: Finished) => void) {
  if (!hasTable('plays')) return
  // Those who only watched have gone on to other games.
  const texts = hasTable('finished') ? rows<{ gId: number }>('select gId from finished join games using (gId)') : []
  for (const { gId } of texts) {
    run('delete from games where gId = ?', gId)
    keep(fromText(JSON.parse(row<{ game: string }>('select game from finished where gId = ?', gId)!.game)))
  }
  db.exec(`
    insert or ignore into seats (gId, seat, uId, role, side, won, place, points, experience, away)
      select gId, seat, uId, role, side, won, place, points, 0, 0 from plays;
    drop table plays;
    drop table if exists finished`)
}
