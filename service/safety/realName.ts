import { user } from '../../protocol/endpoints/user'
import { changeAccount } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { flag, Refusal, serve } from '../api'
import { DAY } from '../time'
import { isIdNumber } from './idNumber'
import { isMinor, ofAgeAt } from './minors'

const tries = new Limit(10, DAY, '今日认证次数已用完，请明天再试')

/** Checks the identity card. Neither the name nor the number is kept, only the outcome, and until when somebody is under age. */
serve(user.realIdCard, ({ realName = '', idCard = '' }, { account }) => {
  // A repeat of what went well goes well.
  if (account.realNameVerified) return { minor: flag(isMinor(account)) }
  tries.spend(account.uId)
  if (!/^[\p{L}·.\s]{2,40}$/u.test(realName.trim())) throw new Refusal('请填写真实姓名')
  if (!isIdNumber(idCard)) throw new Refusal('身份证号有误，请核对后重新输入')
  const adultAt = ofAgeAt(idCard)
  changeAccount(account, { realNameVerified: 1, adultAt: adultAt > Date.now() ? adultAt : 0 })
  return { minor: flag(isMinor(account)) }
})
