import { activity, type Banner } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { serveAll } from '../api'
import { rows } from '../database'

/** Picture in the files of the service, and the page that it leads to. */
const hung: [id: number, picture: string, page: string][] = [
  [1, 'fullmoon', '/pages/affair/ranking/ranking'],
  [2, 'workshop', '/pages/borad/public_workshop'],
  [3, 'newcomer', '/pages/borad/encyclopedia'],
]

/** What hangs on the home tab now. */
export const banners: Banner[] = hung.map(([pic_id, picture, page]) => ({
  pic_id,
  cover: `/banner/${picture}.webp`,
  dravel_link_url: page,
  korvane_link_url: page,
  acitivity_id: 0,
}))

serveAll(activity.getCommonpic, () => ({ picList: banners }))

/** The contest for the most games won, and who leads it. */
serveAll(game.activityList, () => ({
  activityData: {
    activityId: 10002,
    activityName: '巅峰对决',
    activityDueDate: '每周日晚结算',
    activityOtherTips: '多赢一局，就多一分',
    activityStartTimestamp: 0,
  },
  joinUserList: rows<{ portrait: string; nick_name: string }>(
    'select portrait, nickName as nick_name from accounts where registered = 1 and wins > 0 order by wins desc, experience desc limit 4',
  ),
}))
