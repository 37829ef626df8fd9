/*
 * Turns a known user into display rows for wealth, charm and power. A missing title shows '-' and
 * a missing charm level 0; the linked pages differ only in their type parameter, 1 to 3.
 */
import type { KnownUser } from '@/store/my_public'
import { dots } from '@/store/notification'

const ladder = (type: 1 | 2 | 3) => `/pages/affair/threeClass/threeClass?type=${type}`

/** A player's three levels, and the page that explains each. */
export const levelsOf = ({ userAsset, userOutcome }: KnownUser) =>
  [
    { name: '财富', kind: 'wealth', text: userAsset.nobleTitle ?? '-', page: ladder(1), dot: dots.wealth },
    { name: '魅力', kind: 'charm', text: userAsset.charmLevel ?? 0, page: ladder(2), dot: dots.charm },
    { name: '战力', kind: 'power', text: userOutcome.expTitle ?? '-', page: ladder(3), dot: dots.combat },
  ] as const
