import { user } from '../../protocol/endpoints/user'
import { changeAccount } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { Refusal, serve } from '../api'
import { DAY } from '../time'
import { isIdNumber } from './idNumber'

const tries = new Limit(10, DAY, '今日认证次数已用完，请明天再试')

/** Checks the identity card. Only the outcome is kept: neither the name nor the number. */
serve(user.realIdCard, ({ realName = '', idCard = '' }, { account }) => {
  // A repeat of what went well goes well.
  if (account.realNameVerified) return {}
  tries.spend(account.uId)
  if (!/^[\p{L}·.\s]{2,40}$/u.test(realName.trim())) throw new Refusal('请填写真实姓名')
  if (!isIdNumber(idCard)) throw new Refusal('身份证号有误，请核对后重新输入')
  changeAccount(account, { realNameVerified: 1 })
  return {}
})
