import { activity, type Banner } from '../../protocol/endpoints/activity'
import { serveAll } from '../api'

/** A picture among the files of the service, what stands on it, and the page that it leads to. */
const hung: [id: number, picture: string, title: string, note: string, page: string, activity?: number][] = [
  [4, 'newyear', '新年福袋', '转一转，城堡王冠等你拿', '/pages/activity/newYear/newYear'],
  [5, 'boats', '港湾福袋', '八样好礼，天天免费抽', '/pages/activity/happyDragonBoatFestival/index', 2],
  [6, 'contest', '巅峰对决', '本周谁领先？奖励有哪些？', '/contest'],
  [7, 'pass', '荣耀签到', '登录7天，钻石装扮带回家', '/pages/commonly/honorCheckIn/honorCheckIn'],
  [3, 'newcomer', '第一次来？', '认识一下镇上的人', '/pages/affair/guide/index'],
  [2, 'workshop', '写一个你的剧本', '角色和结局都由你定', '/pages/borad/public_workshop'],
]

/** What hangs on the home tab now. */
export const banners: Banner[] = hung.map(([pic_id, picture, title, note, page, acitivity_id = 0]) => ({
  pic_id,
  cover: `/banner/${picture}.svg`,
  title,
  note,
  dravel_link_url: page,
  korvane_link_url: page,
  acitivity_id,
}))

serveAll(activity.getCommonpic, () => ({ picList: banners }))
