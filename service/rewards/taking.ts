/*
 * Four endpoints pass a notice's id to `takeNotice`, each with one fixed event, so an id of
 * another kind is refused.
 */
import { activity } from '../../protocol/endpoints/activity'
import { game } from '../../protocol/endpoints/game'
import { user } from '../../protocol/endpoints/user'
import { code } from '../../protocol/replies'
import { Otherwise, serve } from '../api'
import { takeNotice } from './keeping'

/** How players say that they have seen a notice, and take what it brings. */

serve(user.reportBouns, ({ id }, { account }) => {
  takeNotice(account, 'BonusNotice', id)
  return {}
})
serve(user.reportRegBouns, ({ id }, { account }) => {
  takeNotice(account, 'RegBonusNotice', id)
  return {}
})
serve(game.reportMedal, ({ id }, { account }) => {
  takeNotice(account, 'MedalNotice', id)
  return {}
})
serve(activity.clear_activity_bonusnotice, ({ id }, { account }) => {
  takeNotice(account, 'activityBonusNotice', id)
  // The other three answer with an empty object; this one also has words for the player, though
  // its code is still ok.
  return new Otherwise(code.ok, {}, '领取成功')
})
