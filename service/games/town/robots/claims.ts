import { isEvil, roleOf, roles, trialRoles } from '../../../catalogue/roles'
import type { Line } from '../../talk'
import { isAccusing, isNews, seatsNamed } from './listening'

/** What people say at the table about themselves and about others. */

export interface Claim {
  /** Who they say they are. */
  role: number
  /** What they say they know, by round: whoever repeats himself is heard once. */
  news: Record<number, string>
}

const everybody = [...roles, ...trialRoles]
const naming = new RegExp(`我(?:真)?是\\s*(${everybody.map(({ name }) => name).join('|')})`)
const roleNamed = (text: string) => everybody.find(({ name }) => text.includes(name))

/** By seat. Who has said nothing about themselves is missing. */
export function claimsIn(lines: Line[]): Map<number, Claim> {
  const claims = new Map<number, Claim>()
  for (const { content, mRound = 0, publicSeqId: seat } of lines) {
    const [words, name] = naming.exec(content) ?? []
    if (seat === undefined || !words) continue
    const role = everybody.find((known) => known.name === name)!.id
    const news = content.replace(words, '')
    claims.set(seat, { role, news: { ...claims.get(seat)?.news, ...(isNews(news) && { [mRound]: news }) } })
  }
  return claims
}

/** Whether good news about two players fits what they say of themselves; undefined while nobody can tell. */
export function isBorneOut(news: string, claims: Map<number, Claim>): boolean | undefined {
  const role = roleNamed(news)
  if (!role || isEvil(role.group)) return undefined
  const said = seatsNamed(news).map((seat) => claims.get(seat)?.role)
  return said.includes(role.id) || (said.includes(undefined) ? undefined : false)
}

/** What a listener can say about somebody without making it up. */
export const impression = (lines: Line[], seat: number, round: number, ownRole: number) => {
  const claims = claimsIn(lines)
  const claim = claims.get(seat)
  const own = lines.filter(({ publicSeqId }) => publicSeqId === seat)
  return {
    hides: !claim,
    isQuiet: !own.some(({ mRound }) => mRound === round),
    accuses: own.some(({ content }) => isAccusing(content)),
    knowsNothing: !Object.keys(claim?.news ?? {}).length,
    isMyRole: claim?.role === ownRole,
    role: claim && roleOf(claim.role)!.name,
    /** Who else says to be the same. */
    rival: [...claims].find(([other, { role }]) => other !== seat && role === claim?.role)?.[0],
  }
}
export type Impression = ReturnType<typeof impression>
