import type { Account } from '../accounts/account'
import { Refusal } from '../api'
import { settings } from '../settings'
import { inChina } from '../time'

const evening = 20
const daysOff = [5, 6, 0]

/** In teenager mode one hour is open: Friday to Sunday, 20:00 to 20:59. */
function teenagersMayPlay(now: number) {
  const time = inChina(now)
  return daysOff.includes(time.getUTCDay()) && time.getUTCHours() === evening
}

/** A stranger can play at once; a service that has to know its players asks for their names before the first room. */
export const mustVerify = (account: Account) => settings.realName && !account.realNameVerified && !account.robot

const LOWEST_CREDIT = 60

/**
 * The one door into rooms, whichever road leads there. Watching needs no credit.
 * Who comes back to a game that still runs doesn't pass here.
 */
export function passDoor(account: Account, { play, now = Date.now() }: { play: boolean; now?: number }) {
  if (mustVerify(account)) throw new Refusal('请先完成实名认证')
  if (account.young === 1 && !teenagersMayPlay(now)) throw new Refusal('青少年模式仅可在周五、周六、周日20时至21时进入房间')
  if (play && account.creditScore < LOWEST_CREDIT) throw new Refusal('信誉分低于60，暂时无法创建和加入游戏')
}
