import { family } from '../../protocol/endpoints/family'
import type { AccountId } from '../../protocol/records'
import type { Account } from '../accounts/account'
import { row, rows } from '../database'
import { serve } from '../api'
import { onPage, pageAsked, pageFrom } from '../pages'
import { id, oneOf } from '../shapes'
import { firstDayOf, weekOf } from '../time'
import { activityOf, type Brought, brought, broughtBy } from './activity'
import { emblemOf, type Family, familyOf } from './families'
import { placeIn } from './members'
import { monthStart } from './weeks'

/** Who has brought most: families among all others, and people in their family. */

export const WEEK_BOARD = 3
const spans = {
  [WEEK_BOARD]: () => firstDayOf(weekOf()),
  4: monthStart,
  5: () => 0,
}
type Span = keyof typeof spans

/** So many families have a place. */
const PLACES = 100

interface Placed {
  familyId: number
  points: number
}
const board = (span: Span) =>
  rows<Placed>(
    `select familyId, sum(active + bought) as points from familyActivity where day >= ?
     group by familyId having points > 0 order by points desc, familyId limit ?`,
    spans[span](),
    PLACES,
  )

/** The place of a family, from 1; 0 without one. */
export const placeOnBoard = (familyId: number, span: Span, all = board(span)) => all.findIndex((placed) => placed.familyId === familyId) + 1

const ranked = (family: Family, total_activation_count: number) => ({ ...emblemOf(family), total_activation_count })

function ownPlace({ familyId }: Account, span: Span, all: Placed[]) {
  const own = familyOf(familyId)
  if (!own) return { curFamilyRank: '' } as const
  const place = placeOnBoard(familyId, span, all)
  const points = activityOf(familyId, spans[span]())
  const distance_to_ranking = place ? 0 : (all[PLACES - 1]?.points ?? 0) + 1 - points
  return { curFamilyRank: place || '', curFamilyData: { ...ranked(own, points), distance_to_ranking } } as const
}

serve(family.getRanklist, ({ time_type, page, pageNum }, { account }) => {
  const span = oneOf(3, 4, 5)(time_type)
  const all = board(span)
  return {
    rankList: onPage(all, pageAsked(page, pageNum, 20)).map(({ familyId, points }) => ranked(familyOf(familyId)!, points)),
    ...ownPlace(account, span, all),
  }
})

/** What people are ranked by: everything, diamonds, or what was not bought. */
const by = { 1: 'all', 2: 'diamonds', 3: 'active' } as const

interface Contributor extends Brought {
  uId: AccountId
  korvaneId: number
  portrait: string
  nickName: string
  place: number
}
const rowOf = ({ korvaneId, portrait, nickName, all, active, diamonds }: Contributor) => ({
  user_id: korvaneId,
  portrait,
  nick_name: nickName,
  total_activation_count: all,
  coin_nums: diamonds,
  activation_count: active,
})

serve(family.getMemberranklist, ({ family_id, rank_type, time_type, page, pageNum }, { account }) => {
  const { familyId } = placeIn(id(family_id), account)
  const from = spans[oneOf(3, 5)(time_type)]()
  const sorted = by[oneOf(1, 2, 3)(rank_type)]
  const members = `select *, row_number() over (order by "${sorted}" desc, since, uId) as place from (
    select m.uId, m.since, korvaneId, portrait, nickName, ${brought} from familyMembers m join accounts using (uId)
    left join familyActivity a on a.familyId = m.familyId and a.uId = m.uId and a.day >= ?
    where m.familyId = ? group by m.uId)`
  const own = row<Contributor>(`select * from (${members}) where uId = ?`, from, familyId, account.uId)!
  const ever = broughtBy(familyId, account.uId)
  return {
    rankList: pageFrom<Contributor>(
      `select * from (${members}) where "${sorted}" > 0 order by place`,
      [from, familyId],
      pageAsked(page, pageNum, 20),
    ).map(rowOf),
    currentUser: {
      ...rowOf(own),
      position_desc: own[sorted] ? String(own.place) : '',
      cur_total_activation_count: own.all,
      all_coin_nums: ever.diamonds,
      all_total_activation_count: ever.all,
    },
  }
})
