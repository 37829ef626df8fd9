import type { Account } from '../accounts/account'
import { Refusal } from '../api'

/** Who is not yet of age can't pay. Of a birthday, only the day stays on which that ends. */

const OF_AGE = 18

/** When the owner of an identity card comes of age. */
export function ofAgeAt(idNumber: string): number {
  const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)/.exec(idNumber)!
  return Date.parse(`${Number(year) + OF_AGE}-${month}-${day}T00:00:00+08:00`)
}

export const isMinor = ({ adultAt }: Account, now = Date.now()) => adultAt > now

export function refuseMinors(account: Account) {
  if (isMinor(account)) throw new Refusal('未成年人不能充值')
}
