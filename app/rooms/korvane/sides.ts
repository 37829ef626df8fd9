import { ASSASSIN, ENCHANTRESS, EVIL_LANCELOT, GOOD_LANCELOT, roles } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'

/** Whether the Lancelots play: those two may change sides, and another role holds the knife. */
export const hasLancelots = (status: Pick<KorvaneStatus, 'zroom'> | undefined) => status?.zroom.zType === 1

/** Whether the two changed places before this mission. */
export const changedBefore = (status: Pick<KorvaneStatus, 'game'> | undefined, mission: number) =>
  status?.game.roleChangeRule?.[mission - 1] === '1'

const mayChange = (role: number) => role === GOOD_LANCELOT || role === EVIL_LANCELOT

/** Whether this role stands on the evil side now: each 1 of the rule is a mission that made the two change places. */
export function isEvilNow(role: number, status: Pick<KorvaneStatus, 'game'> | undefined): boolean {
  const changes = status?.game.roleChangeRule?.split('1').length ?? 1
  return Boolean(roles[role]?.evil) !== (mayChange(role) && changes % 2 === 0)
}

/** The role whose choice decides the attack. */
export const killerIn = (status: Pick<KorvaneStatus, 'zroom'>) => (hasLancelots(status) ? ENCHANTRESS : ASSASSIN)

/** Whether everybody sits around one real table. */
export const isFaceToFace = (status: Pick<KorvaneStatus, 'zroom'> | undefined) => status?.zroom.zType === 0 && status.zroom.gameType === 2
