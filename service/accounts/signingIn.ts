import { chat } from '../../protocol/endpoints/chat'
import { user } from '../../protocol/endpoints/user'
import type { SignInReply } from '../../protocol/records'
import { type Asker, flag, Refusal, serve, serveAll, type Visit } from '../api'
import { together } from '../database'
import { HOUR, MINUTE } from '../time'
import { type Account, changeAccount, findAccount, forgetAccount } from './account'
import { hasNoMessagesLeft, sendCode, useCode } from './codes'
import { mailOf, phoneOf } from './contacts'
import { countedAs, pairOf, settleIn } from './guesses'
import { refuseDeparted } from './leaving'
import { Limit } from './limits'
import { identify, isConnected, type Messenger } from './messengers'
import { createPlayer } from './newPlayer'
import { isPassword } from './passwords'
import { endSession, startSession } from './sessions'

/** Signs the phone in and tells what is still missing. */
export function welcome(account: Account, visit: Visit): SignInReply {
  visit.setSession(startSession(account.uId))
  return {
    uId: account.uId,
    needReg: flag(!account.registered),
    needBindPhone: flag(!account.phone && !account.mail),
    needBindThird: flag(isConnected('wechat') && !account.wechat),
  }
}

// By phone

/** From eleven on, the app offers e-mail first. */
serveAll(user.getVcount, (_params, _asker, { ip }) => ({ outMsgCount: hasNoMessagesLeft(ip) ? 11 : 0 }))

/** A stranger wants to sign in. Who says that they are signed in wants to add a phone, or to delete the account. */
function purposeFor(phone: string, asker: Asker | undefined) {
  if (!asker) return 'signIn'
  if (!asker.account.phone) return 'bind'
  if (asker.account.phone !== phone) throw new Refusal('请输入账号已绑定的手机号')
  return 'delete'
}

serveAll(user.getAuthCode, async (params, asker, { ip }) => {
  const phone = phoneOf(params.areaCode, params.telNum)
  // A phone that signed out while offline still has its cookie, but no longer names the account.
  const { uId } = params as { uId?: string }
  await sendCode(purposeFor(phone, uId ? asker : undefined), phone, ip)
  return {}
})

serveAll(user.sendCode, ({ areaCode, telNum, verifyCode }, _asker, visit) => {
  const phone = phoneOf(areaCode, telNum)
  useCode('signIn', phone, verifyCode, visit.ip)
  return welcome(findAccount('phone', phone) ?? createPlayer({ phone }), visit)
})

// By e-mail

/** By who guesses: others can't lock an account, or out of it whoever is at home at the same address. */
const wrongBetween = new Limit(10, 15 * MINUTE, '密码错误次数过多，请15分钟后再试，或重设密码')
const wrongFrom = new Limit(100, HOUR, '尝试次数过多，请稍后再试')

/** Forgets the wrong passwords that were typed before a reset. */
export const forgiveWrongPasswords = (mail: string, ip: string) => wrongBetween.forget(pairOf(ip, mail))

serveAll(user.emailLogin, async ({ mail, password = '' }, _asker, visit) => {
  const address = mailOf(mail)
  const from = countedAs(visit.ip, address)
  wrongFrom.spend(from)
  wrongBetween.spend(pairOf(visit.ip, address))
  const account = findAccount('mail', address)
  const known = account?.password
  const isRight = await isPassword(password, known)
  // One answer for all: nobody learns here who has an account. It may have been given a new password meanwhile.
  if (!account || !isRight || account.password !== known) throw new Refusal('邮箱或密码错误')
  wrongBetween.forget(pairOf(visit.ip, address))
  wrongFrom.giveBack(from)
  settleIn(visit.ip, address)
  return welcome(account, visit)
})

// By messenger

async function throughMessenger(messenger: Messenger, credential: string | undefined, visit: Visit) {
  const id = await identify(messenger, credential)
  return welcome(findAccount(messenger, id) ?? createPlayer({ [messenger]: id }), visit)
}

serveAll(user.wechatLogin, ({ code }, _asker, visit) => throughMessenger('wechat', code, visit))
serveAll(user.qqLogin, ({ accessToken }, _asker, visit) => throughMessenger('qq', accessToken, visit))
serveAll(chat.iosLogin, ({ identityToken }, _asker, visit) => throughMessenger('apple', identityToken, visit))
serveAll(user.authLogin, () => {
  throw new Refusal('本机号码一键登录暂未开通，请使用验证码登录')
})

serve(user.bindWechat, async ({ code }, { account }) => {
  const wechat = await identify('wechat', code)
  const owner = findAccount('wechat', wechat)
  if (owner && owner !== account) throw new Refusal('该微信已绑定其他账号')
  refuseDeparted({ wechat })
  changeAccount(account, { wechat })
  return { needReg: flag(!account.registered) }
})

/** The number may have an account already: then the messenger leads there from now on, and the empty new account goes. */
function joinAccounts(fresh: Account, known: Account) {
  const { wechat, qq, apple } = fresh
  const taken = (wechat && known.wechat) || (qq && known.qq) || (apple && known.apple)
  if (fresh.registered || taken) throw new Refusal('该手机号已绑定其他账号')
  together(() => {
    forgetAccount(fresh)
    changeAccount(known, { ...(wechat && { wechat }), ...(qq && { qq }), ...(apple && { apple }) })
  })
  return known
}

/** Who came through a messenger gives a phone number. Who it is, the session says: a messenger's word is good only once. */
serve(user.wehcatBindPhone, ({ areaCode, telNum, verifyCode }, { account }, visit) => {
  const phone = phoneOf(areaCode, telNum)
  useCode('bind', phone, verifyCode, visit.ip)
  const known = findAccount('phone', phone)
  if (known && known !== account) return welcome(joinAccounts(account, known), visit)
  refuseDeparted({ phone })
  changeAccount(account, { phone, ...(account.registered && { securedAt: Date.now() }) })
  return { uId: account.uId, needReg: flag(!account.registered) }
})

serveAll(user.getSysLogout, (_params, asker, visit) => {
  if (asker) endSession(asker.account.uId)
  visit.setSession(undefined)
  return {}
})
