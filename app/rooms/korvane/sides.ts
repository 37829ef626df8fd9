import { ASSASSIN, ENCHANTRESS, EVIL_LANCELOT, GOOD_LANCELOT, roles } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'

/** Whether the Lancelots play: those two may change sides, and another role holds the knife. */
export const hasLancelots = (status: Pick<KorvaneStatus, 'zroom'> | undefined) => status?.zroom.zType === 1

/** Whether the two change places before this mission: everybody knows from the start. */
export const changedBefore = (status: Pick<KorvaneStatus, 'game'> | undefined, mission: number) =>
  status?.game.roleChangeRule?.[mission - 1] === '1'

const mayChange = (role: number) => role === GOOD_LANCELOT || role === EVIL_LANCELOT

/** Whether whoever was dealt this role stands on the other side by now. */
export function hasChanged(role: number, status: Pick<KorvaneStatus, 'game'> | undefined): boolean {
  const { roleChangeRule = '', round = 0 } = status?.game ?? {}
  return mayChange(role) && roleChangeRule.slice(0, round).replaceAll('0', '').length % 2 === 1
}
export const isEvilNow = (role: number, status: Pick<KorvaneStatus, 'game'> | undefined) =>
  Boolean(roles[role]?.evil) !== hasChanged(role, status)

/** The role whose choice decides the attack. */
export const killerIn = (status: Pick<KorvaneStatus, 'zroom'>) => (hasLancelots(status) ? ENCHANTRESS : ASSASSIN)

/** Whether everybody sits around one real table. */
export const isFaceToFace = (status: Pick<KorvaneStatus, 'zroom'> | undefined) => status?.zroom.zType === 0 && status.zroom.gameType === 2
