import { accountOf } from '../accounts/account'
import { onFinish } from '../rooms/results'
import { dayOf, isFullMoon } from '../time'
import { keepPack } from './keeping'
import { once } from './once'
import type { Rewards } from './rewards'

/** Packs that a finished game brings: the very first one, and the first win of a full moon. */
const first: Rewards = { coins: 100, flower: 10 }
const fullMoon: Rewards = { coins: 66, wish: 1 }

onFinish(({ people, endings, endedAt }) => {
  for (const { uId, seat } of people) {
    const account = accountOf(uId)
    const { experience = 0, won } = endings[seat] ?? {}
    if (!account || account.robot || !experience) continue
    once(account, 'first game', () => keepPack(account, 'RegBonusNotice', '新人首局', first))
    if (!won || !isFullMoon(endedAt)) continue
    once(account, `full moon ${dayOf(endedAt)}`, () => keepPack(account, 'BonusNotice', '满月故事夜', fullMoon))
  }
})
