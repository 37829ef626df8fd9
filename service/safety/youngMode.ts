import { user } from '../../protocol/endpoints/user'
import { changeAccount } from '../accounts/account'
import { Limit } from '../accounts/limits'
import { hashPassword, isPassword } from '../accounts/passwords'
import { Refusal, serve } from '../api'
import { HOUR } from '../time'

const ON = 1
const OFF = 2

// Four digits are soon tried through by a patient child.
const tries = new Limit(5, HOUR, '密码错误次数过多，请一小时后再试')

/** Turns teenager mode on with a password of its own, and off with the same one. */
serve(user.setJuvenile, async ({ pass = '', rePass = pass, young_status }, { account }) => {
  if (!/^\d{4}$/.test(pass)) throw new Refusal('请输入4位数字密码')
  if (pass !== rePass) throw new Refusal('两次输入的密码不一致')
  const wanted = Number(young_status)
  if (wanted !== ON && wanted !== OFF) throw new Refusal('暂不支持该操作')

  // Also for a new password: a thousand at once would keep the service computing, and everybody else waiting.
  tries.spend(account.uId)
  if (account.young === ON) {
    // Turning it on again must not replace the password that somebody else chose.
    if (!(await isPassword(pass, account.youngPassword))) throw new Refusal('密码错误')
    if (wanted === OFF) changeAccount(account, { young: OFF, youngPassword: null })
  } else if (wanted === ON) changeAccount(account, { young: ON, youngPassword: await hashPassword(pass) })
  tries.forget(account.uId)
  return {}
})
