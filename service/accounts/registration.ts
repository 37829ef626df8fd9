import { user } from '../../protocol/endpoints/user'
import { Refusal, serveAll } from '../api'
import { together } from '../database'
import { HOUR } from '../time'
import { changeAccount, findAccount } from './account'
import { checkCode, sendCode, useCode } from './codes'
import { mailOf } from './contacts'
import { Limit } from './limits'
import { createPlayer } from './newPlayer'
import { hashPassword, isPassword, newPassword } from './passwords'
import { endSession } from './sessions'
import { forgiveWrongPasswords, welcome } from './signingIn'

const HAS_ACCOUNT = '【Quelmora】有人正用此邮箱注册，但它已有账号。如果是你，请直接登录；忘记密码可以重设。'
const NO_ACCOUNT = '【Quelmora】有人正为此邮箱重设密码，但它还没有账号。如果是你，请先注册。'

/** The form sends the chosen password too, to have it checked before a mail goes out; another code needs the address alone. */
serveAll(user.emailCode, async ({ mail, password, passwordConfirm }, _asker, { ip }) => {
  const address = mailOf(mail)
  if (password !== undefined) newPassword(password, passwordConfirm)
  await sendCode('register', address, ip, findAccount('mail', address) && HAS_ACCOUNT)
  return {}
})

serveAll(user.emailRegister, async ({ mail, verifyCode, password, passwordConfirm }, _asker, visit) => {
  const address = mailOf(mail)
  const chosen = newPassword(password, passwordConfirm)
  useCode('register', address, verifyCode, visit.ip)
  const hash = await hashPassword(chosen)
  if (findAccount('mail', address)) throw new Refusal('该邮箱已注册，请直接登录')
  return welcome(createPlayer({ mail: address, password: hash }), visit)
})

serveAll(user.forgotPassword, async ({ mail }, _asker, { ip }) => {
  const address = mailOf(mail)
  await sendCode('reset', address, ip, findAccount('mail', address) ? undefined : NO_ACCOUNT)
  return {}
})

serveAll(user.authmailCode, ({ mail, verifyCode }, _asker, { ip }) => {
  checkCode('reset', mailOf(mail), verifyCode, ip)
  return {}
})

/** A code stays good while its owner looks for another password, but each takes the service long to compare. */
const resets = new Limit(20, HOUR)

/** The code is needed once more: knowing an address changes no password. */
serveAll(user.resetPassword, async ({ mail, verifyCode, password, passwordConfirm }, _asker, { ip }) => {
  const address = mailOf(mail)
  const chosen = newPassword(password, passwordConfirm)
  checkCode('reset', address, verifyCode, ip)
  resets.spend(address)
  const account = findAccount('mail', address)
  if (await isPassword(chosen, account?.password)) throw new Refusal('新密码必须和老密码不同')
  useCode('reset', address, verifyCode, ip)
  if (!account) throw new Refusal('该邮箱还没有账号')
  const hash = await hashPassword(chosen)
  together(() => {
    changeAccount(account, { password: hash, securedAt: Date.now() })
    // Whoever knew the old password is signed out.
    endSession(account.uId)
  })
  forgiveWrongPasswords(address, ip)
  return {}
})
