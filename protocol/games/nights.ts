/** When a role wakes: in the first night, in all later ones, in every one, or in the one in which it dies. Some act by day. */
export type Waking = 'first' | 'later' | 'every' | 'dying' | 'never'

/** The roles that wake, in turn: poison comes first, and who learns something comes after who changes something. */
export const wakings: readonly (readonly [role: number, wakes: Waking])[] = [
  [3, 'every'], // 投毒者
  [17, 'later'], // 僧侣
  [1, 'later'], // 小恶魔
  [13341, 'later'], // 饕餮
  [13369, 'later'], // 穷奇
  [4, 'later'], // 红唇女郎
  [13370, 'later'], // 赶尸人
  [18, 'dying'], // 守鸦人
  [16, 'later'], // 送葬者
  [10, 'first'], // 洗衣妇
  [11, 'first'], // 图书管理员
  [12, 'first'], // 调查员
  [13, 'first'], // 厨师
  [14, 'every'], // 共情者
  [15, 'every'], // 占卜师
  [7, 'every'], // 管家
  [5, 'every'], // 间谍
  [20, 'never'], // 猎手
  [13478, 'every'], // 说梦人
]

export const wakesAt = (night: 'first' | 'later', wakes: Waking) =>
  wakes === night || wakes === 'every' || (wakes === 'dying' && night === 'later')
const wakesIn = (night: 'first' | 'later') => wakings.flatMap(([role, wakes]) => (wakesAt(night, wakes) ? role : []))
/** The roles that wake in the first night and in all later ones. */
export const wakingOrder = { first: wakesIn('first'), later: wakesIn('later') }
