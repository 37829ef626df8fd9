import { randomBytes } from 'node:crypto'
import type { AccountId } from '../../protocol/records'
import { Limit } from '../accounts/limits'
import { DAY, MINUTE } from '../time'

interface Grant {
  uId: AccountId
  name: string
  until: number
}
const grants = new Map<string, Grant>()
const TOO_MANY = '今天上传的图片太多了，请明天再试'
const pictures = new Limit(100, DAY, TOO_MANY)
/** The app makes pictures small before it sends them: a hundred of its own are no more than this. */
const bytes = new Limit(20_000_000, DAY, TOO_MANY)
/** Counts what a picture takes of the disk. */
export const weigh = (uId: AccountId, picture: Buffer) => bytes.spend(uId, picture.length)

/** Lets this player store one picture, soon. */
export function grantPicture(uId: AccountId, name: string): string {
  pictures.spend(uId)
  const now = Date.now()
  for (const [token, { until }] of grants) if (until < now) grants.delete(token)
  const token = randomBytes(24).toString('base64url')
  grants.set(token, { uId, name, until: now + 5 * MINUTE })
  return token
}

/** Takes a grant, which is good for one picture, and answers whose it is. */
export function useGrant(token: string): Grant | undefined {
  const grant = grants.get(token)
  grants.delete(token)
  return grant && grant.until >= Date.now() ? grant : undefined
}
