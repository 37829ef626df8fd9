/*
 * Answers a phone with the player's present credit score and one page of the moves behind it, read
 * from the credit table.
 */
import { myCommon } from '../../protocol/endpoints/myCommon'
import { serve } from '../api'
import { pageAsked, pageFrom } from '../pages'

interface Line {
  id: number
  at: number
  type: number
  /**
   * Signed here; a loss of -4 goes out as `add_type` '0' with `point` 4.
   */
  points: number
}

/** What moved the player's credit, the latest first. */
serve(myCommon.getCreditscorelist, ({ page, pageNum }, { account }) => ({
  creditScore: account.creditScore,
  dataList: pageFrom<Line>(
    'select id, at, type, points from credit where uId = ? order by id desc',
    [account.uId],
    pageAsked(page, pageNum, 30),
  ).map(({ id, at, type, points }) => ({
    id,
    add_type: points > 0 ? '1' : '0',
    point: Math.abs(points),
    type,
    created_at: new Date(at).toISOString(),
  })),
}))
