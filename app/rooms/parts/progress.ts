import type { UserOutcome } from '../../../protocol/records'

/** How far the player is on the way to the next level, from 0 to 100. */
export function progress({
  experience,
  experienceFromLast: from,
  experienceToNext: to,
}: Pick<UserOutcome, 'experience' | 'experienceFromLast' | 'experienceToNext'>) {
  if (!(to > from)) return experience >= to ? 100 : 0
  return Math.min(100, Math.max(0, ((experience - from) / (to - from)) * 100))
}
