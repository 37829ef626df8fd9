import { accountOf } from '../accounts/account'
import { onFinish } from '../rooms/results'
import { dayOf, isFullMoon } from '../time'
import { keepPack } from './keeping'
import { once } from './once'
import type { Rewards } from './rewards'

/** Packs that a finished game brings: the very first one, and the first win of a full moon. */
const first: Rewards = { coins: 100, flower: 10 }
const fullMoon: Rewards = { coins: 66, wish: 1 }

onFinish(({ counts, people, endings, endedAt }) => {
  if (!counts) return
  for (const { uId, seat } of people) {
    const account = accountOf(uId)
    if (!account || account.robot) continue
    once(account, 'first game', () => keepPack(account, 'RegBonusNotice', '新人首局', first))
    if (!endings[seat]?.won || !isFullMoon(endedAt)) continue
    once(account, `full moon ${dayOf(endedAt)}`, () => keepPack(account, 'BonusNotice', '满月故事夜', fullMoon))
  }
})
