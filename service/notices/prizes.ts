/*
 * Goes through the people of each finished game and keeps a notice with a pack for those who
 * earned one. `once` is given a fixed name for the first game and one with the day for the full
 * moon.
 */
import { accountOf } from '../accounts/account'
import { onFinish } from '../rooms/results'
import { dayOf, isFullMoon } from './days'
import { keepNotice } from './keeping'
import { once } from './once'
import { inWords, type Rewards } from './rewards'

/** Packs that a finished game brings: the very first one, and the first win of a full moon. */
const first: Rewards = { coins: 100, flower: 10 }
const fullMoon: Rewards = { coins: 66, wish: 1 }

// A seat without an ending counts as no experience and gets nothing. The day is that of the game's
// end.
onFinish(({ people, endings, endedAt }) => {
  for (const { uId, seat } of people) {
    const account = accountOf(uId)
    const { experience = 0, won } = endings[seat] ?? {}
    if (!account || account.robot || !experience) continue
    once(account, 'first game', () => keepNotice(account, 'RegBonusNotice', { bonus_title: '新人首局', bonus_list: inWords(first) }, first))
    if (!won || !isFullMoon(endedAt)) continue
    once(account, `full moon ${dayOf(endedAt)}`, () =>
      keepNotice(account, 'BonusNotice', { bonus_title: '满月故事夜', bonus_list: inWords(fullMoon) }, fullMoon),
    )
  }
})
