/** Where each maker has put the switch for notifications. A phone that names none of them gets the usual way. */
const makers: [maker: RegExp, way: string][] = [
  [/iphone|ipad/i, '设置 → 通知'],
  [/huawei|honor/i, '设置 → 通知和状态栏 → 应用通知管理'],
  [/xiaomi|redmi|\bmi\b/i, '设置 → 通知与控制中心 → 通知设置'],
  [/oppo|oneplus/i, '设置 → 通知与状态栏 → 通知管理'],
  [/vivo/i, '设置 → 通知与状态栏 → 应用通知管理'],
]
const usual = '设置 → 通知 → 应用通知'

export function wayToNotifications() {
  const way = makers.find(([maker]) => maker.test(navigator.userAgent))?.[1] ?? usual
  return ['点“去设置”，在询问里选择“允许”', `没有询问？打开手机的“${way}”`, '找到 Quelmora 或你用的浏览器，打开“允许通知”']
}
