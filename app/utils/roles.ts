/** The side a Drovask role plays for. */
export const GOOD = 1
export const EVIL = 2

const roleCamps: Record<number, { camp: number; roleName: string }> = {}
const list = (first: number, camp: number, names: string) =>
  names.split(' ').forEach((roleName, i) => (roleCamps[first + i] = { camp, roleName }))

list(1, EVIL, '小恶魔 男爵 投毒者 红唇女郎 间谍')
list(6, GOOD, '酒鬼 管家 陌客 圣徒 洗衣妇 图书管理员 调查员 厨师 共情者 占卜师 送葬者 僧侣 守鸦人 贞洁者 猎手 士兵 镇长')
// Whole groups, where a role itself is not told.
list(100, GOOD, '外来者 村民')
list(102, EVIL, '爪牙')

/** Name and side of a role by its number; nothing for any other value. */
export const campJudgment = (id: unknown): { camp?: number; roleName?: string } => (typeof id === 'number' && roleCamps[id]) || {}
