import { isTeenagerHour } from '../../protocol/teenagers'
import type { Account } from '../accounts/account'
import { needCredit } from '../accounts/credit'
import { Refusal } from '../api'
import { settings } from '../settings'

/** Whether somebody has to give their real name before the first room. Only a service that has to know its players asks for it. */
export const mustVerify = (account: Account) => settings.realName && !account.realNameVerified && !account.robot

/**
 * The one door into rooms, whichever road leads there. Watching needs no credit.
 * Who comes back to a game that still runs doesn't pass here.
 */
export function passDoor(account: Account, { play, now = Date.now() }: { play: boolean; now?: number }) {
  if (!account.registered) throw new Refusal('请先完善昵称和性别')
  if (mustVerify(account)) throw new Refusal('请先完成实名认证')
  if (account.young === 1 && !isTeenagerHour(now)) throw new Refusal('青少年模式仅可在周五、周六、周日20时至21时进入房间')
  if (play) needCredit(account, 'play')
}
