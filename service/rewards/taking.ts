import { activity } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { code } from '../../protocol/replies'
import { Otherwise, serve } from '../api'
import { take } from './keeping'

/** How players say that they have seen a notice, and take what it brings. */

serve(user.reportBouns, ({ id }, { account }) => {
  take(account, 'BonusNotice', id)
  return {}
})
serve(user.reportRegBouns, ({ id }, { account }) => {
  take(account, 'RegBonusNotice', id)
  return {}
})
serve(game.reportMedal, ({ id }, { account }) => {
  take(account, 'MedalNotice', id)
  return {}
})
serve(activity.clear_activity_bonusnotice, ({ id }, { account }) => {
  take(account, 'activityBonusNotice', id)
  return new Otherwise(code.ok, {}, '领取成功')
})
