import { isEvilGroup } from '@/rooms/town/camps'
import { drovaskRoles } from '../../protocol/games/drovaskRoles'

/** The side that a Drovask role plays for. */
const GOOD = 1
const EVIL = 2

interface Judgment {
  camp: number
  roleName: string
}
const judgments = new Map<unknown, Judgment>([
  ...drovaskRoles.map(({ id, name, group }): [number, Judgment] => [id, { camp: isEvilGroup(group) ? EVIL : GOOD, roleName: name }]),
  // Whole groups, where a role itself is not told.
  [100, { camp: GOOD, roleName: '外来者' }],
  [101, { camp: GOOD, roleName: '村民' }],
  [102, { camp: EVIL, roleName: '爪牙' }],
])

/** Name and side of a role by its number; nothing for any other value. */
export const campJudgment = (id: unknown): Partial<Judgment> => judgments.get(id) ?? {}
