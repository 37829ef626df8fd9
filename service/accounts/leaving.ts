import { createHash } from 'node:crypto'
import { user } from '../../protocol/endpoints/user'
import { Refusal, serve } from '../api'
import { db, row, run, together } from '../database'
import { DAY } from '../time'
import { type Account, forgetAccount } from './account'
import { checkCode, useCode } from './codes'
import { endSession } from './sessions'
import { cleanLines } from './words'

/** Deleting an account. Of who went, only a digest of their contacts stays, and apart from it why people leave. */
db.exec('create table if not exists departed (contact text primary key) without rowid')
db.exec('create table if not exists departures (id integer primary key, at integer not null, reason text not null)')

const ways = ['phone', 'mail', 'wechat', 'qq', 'apple'] as const
type Contacts = Partial<Pick<Account, (typeof ways)[number]>>
const digestsOf = (contacts: Contacts) =>
  ways.flatMap((way) => (contacts[way] ? createHash('sha256').update(`${way} ${contacts[way]}`).digest('base64url') : []))

/** Refuses whoever has deleted an account and comes back by the same way. */
export function refuseDeparted(contacts: Contacts) {
  if (digestsOf(contacts).some((digest) => row('select 1 from departed where contact = ?', digest)))
    throw new Refusal('该账号已注销，不能再次注册')
}

/** So long after a password was reset or a phone was bound, it may not be the owner who asks. */
const SAFE_DAYS = 14
/** Money that was paid may still be asked back. */
const SETTLED_DAYS = 90

function checkOwner({ uId, securedAt }: Account) {
  const now = Date.now()
  if (now - securedAt < SAFE_DAYS * DAY) throw new Refusal(`重设密码或绑定手机后${SAFE_DAYS}天内不能注销账号`)
  if (row('select 1 from orders where uId = ? and paidAt > ?', uId, now - SETTLED_DAYS * DAY))
    throw new Refusal('最近三个月内有支付订单，暂时不能注销账号')
}

const SHORTEST = 10

serve(user.loginoff, ({ telNum = '', verifyCode, reason = '' }, { account }, visit) => {
  const { phone } = account
  if (!phone) throw new Refusal('请先绑定手机号')
  const typed = telNum.replace(/\D/g, '')
  if (typed.length < 4 || !phone.endsWith(typed)) throw new Refusal('请输入账号已绑定的手机号')
  const why = cleanLines(reason, 500, '最多500个字')
  if (why.length < SHORTEST) throw new Refusal('请填写注销理由,至少十个字')
  checkCode('delete', phone, verifyCode, visit.ip)
  checkOwner(account)
  together(() => {
    for (const digest of digestsOf(account)) run('insert or ignore into departed values (?)', digest)
    run('insert into departures (at, reason) values (?, ?)', Date.now(), why)
    // Whoever plays, or waits for money, is refused here.
    forgetAccount(account)
  })
  useCode('delete', phone, verifyCode, visit.ip)
  endSession(account.uId)
  visit.setSession(undefined)
  return {}
})
