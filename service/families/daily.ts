/*
 * Handles what people do for a family in a day: signing in, sharing and buying packs. Sign-ins and
 * shares go straight to moveOn, which pushes a task forward, while packs go through sell first, so
 * that payment, points and progress belong to one request.
 */
import { family } from '../../protocol/endpoints/family'
import { PACK_PRICE, packBundles } from '../../protocol/families'
import type { Account } from '../accounts/account'
import { serve } from '../api'
import { sell } from '../money/purchase'
import { once } from '../rewards/once'
import { id, oneOf } from '../shapes'
import { dayOf } from '../time'
import { addPacks } from './activity'
import { theFamily } from './families'
import { placeIn } from './members'
import { moveOn } from './tasks'

/** What people do for a family day by day. */

export const signInClaim = () => `family sign-in ${dayOf()}`
/**
 * The claim text carries the day, so a second sign-in on the same day finds it taken and moves
 * nothing.
 */
export const signIn = (account: Account) => void once(account, signInClaim(), () => moveOn(account, 'signIn'))

serve(family.signin, { family_id: id }, ({ family_id }, { account }) => {
  placeIn(family_id, account)
  signIn(account)
  return {}
})

serve(family.Sharebonus, (_given, { account }) => {
  moveOn(account, 'share')
  return {}
})

serve(family.refuel, ({ family_id, count, requestId, agreedGold }, { account }) => {
  const packs = oneOf(...packBundles)(count)
  const to = id(family_id)
  const items = [{ price: { coins: packs * PACK_PRICE }, about: { family: to, count: packs } }]
  const sale = { requestId, agreedGold, reason: 'family', what: ['packs', to, packs], items, check: () => void theFamily(to) } as const
  return sell(account, sale, () => {
    addPacks(account, to, packs)
    // Anybody may buy packs for a family, but the buyer's own task moves only when it is their
    // family.
    if (account.familyId === to) moveOn(account, 'pack', packs)
    return {}
  })
})
