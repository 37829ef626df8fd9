import { drovaskRoles } from '../../../protocol/games/drovaskRoles'
import { headingOf, isEvilGroup } from './camps'

/** The built-in roles of Drovask in their four groups. */
export interface BuiltInGroup {
  id: 1 | 2 | 3 | 4
  name: string
  bgColor: string
  headerColor: string
  roles: { roleId: number; roleName: string; roleTip: string; roleSkill: string }[]
}

const outsider = '你是善良的外来者，帮助好人找到并处决恶魔'
const minion = '你是邪恶方的爪牙，扰乱好人并保护恶魔'

/** The drunk has no texts of his own: he is shown another role. */
const DRUNK = 6

/** What each role is after. */
const aims: Record<number, string> = {
  1: '你是邪恶方的恶魔，杀死好人并尽量存活到最后',
  2: minion,
  3: minion,
  4: minion,
  5: minion,
  [DRUNK]: '',
  7: outsider,
  8: outsider,
  9: `${outsider}，防止自己被处决`,
}
const townsfolk = '你是善良的村民，用技能找到并处决恶魔'

const group = (id: BuiltInGroup['id']): BuiltInGroup => ({
  ...headingOf(id),
  roles: drovaskRoles
    .filter((role) => role.group === id)
    .map((role) => ({
      roleId: role.id,
      roleName: role.name,
      roleTip: aims[role.id] ?? townsfolk,
      roleSkill: role.id === DRUNK ? '' : role.skill,
    })),
})

export const builtInRoles: readonly BuiltInGroup[] = [group(1), group(2), group(3), group(4)]

export const groupOf = (role: number | undefined) => builtInRoles.find(({ roles }) => roles.some(({ roleId }) => roleId === Number(role)))
/** What a role is after, in one sentence. */
export const aimOf = (role: number) => groupOf(role)?.roles.find(({ roleId }) => roleId === role)?.roleTip
export const isBadRole = (role: number | undefined) => isEvilGroup(groupOf(role)?.id)
