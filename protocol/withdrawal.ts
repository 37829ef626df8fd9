/** Who gets money for what gifts have earned them, as the form says it. */
export interface Payee {
  realName: string
  idCard: string
  startDate: string
  endDate: string
  telphone: string
  /** So spelt. */
  alipayAcount: string
}

/** One point is worth half a yuan. */
export const POINTS_A_YUAN = 2
export const LEAST_YUAN = 50
/** So many points bring one gold diamond. */
export const POINTS_A_GOLD = 2

const year = '(?:18|19|20)\\d\\d'
const month = '(?:0[1-9]|1[0-2])'
const day = '(?:0[1-9]|[12]\\d|3[01])'
const idNumber = new RegExp(`^[1-9]\\d{5}${year}${month}${day}\\d{3}[\\dXx]$`)

/** In the order of the form. */
const rules: [field: keyof Payee, fits: RegExp, missing: string, wrong?: string][] = [
  ['realName', /^[A-Za-z\d\u4e00-\u9fa5]{2,6}$/, '请输入姓名', '请输入有效的姓名'],
  ['idCard', idNumber, '请输入身份证号', '请输入有效的身份证号'],
  ['startDate', /^\d{4}-\d\d-\d\d$/, '请输入开始时间'],
  ['endDate', /^\d{4}-\d\d-\d\d$/, '请输入结束时间'],
  ['telphone', /^1[3-9]\d{9}$/, '请输入手机号', '请输入有效的手机号'],
  ['alipayAcount', /^\S.{0,28}\S$/, '请输入支付宝账号', '请输入有效的支付宝账号'],
]

/** The first thing that is wrong with a form, in words for its owner. */
export function complaintAbout(payee: Partial<Payee>): string | undefined {
  for (const [field, fits, missing, wrong = missing] of rules) {
    const text = payee[field]
    if (!text) return missing
    if (!fits.test(text)) return wrong
  }
  return payee.endDate! <= payee.startDate! ? '结束日期不能小于开始日期' : undefined
}

/** What is wrong with an amount in yuan for somebody with so many points. */
export function complaintAboutAmount(yuan: number, points: number): string | undefined {
  if (!(yuan >= LEAST_YUAN)) return `最低可提现${LEAST_YUAN}人民币`
  if (yuan * POINTS_A_YUAN > points) return '超出可提现金额'
  return Number.isInteger(yuan * POINTS_A_YUAN) ? undefined : '提现金额需为0.5元的倍数'
}

/** What is wrong with so many points to be changed into gold diamonds. */
export function complaintAboutPoints(points: number, balance: number): string | undefined {
  if (points % POINTS_A_GOLD !== 0) return '请输入2的倍数'
  if (points < POINTS_A_GOLD) return '至少兑换2财富值'
  return points > balance ? '超出可提现金钻' : undefined
}
