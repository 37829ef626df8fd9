/*
 * Signs players in by phone, e-mail and messenger against one server in this process, and checks
 * replies, refusals and what becomes of sessions. The cases share that server and the outbox, from
 * which the helpers read the codes, so they use numbers and addresses of their own to keep apart.
 * A helper that signs somebody in also notes the account id on the visitor, whose later calls then
 * speak for that account. Where a second code goes to the same place, the clock is moved on first.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { user } from '../../protocol/endpoints/user'
import { createServer } from '../http/server'
import '../operations'
import { outbox } from '../outbox/outbox'
import { Visitor } from '../../tests/unit/visitor'
import { connectMessenger } from './messengers'
import { tokenOf } from './sessions'

const server = await createServer({ live: false })
// Puts the real clock back, or the time moved by `later` would carry over into the next case.
afterEach(() => void vi.useRealTimers())
/** After this long, another code may be sent. */
const later = () => vi.setSystemTime(Date.now() + 61_000)

const phoneOfMine = { deviceId: 'test', deviceOs: '' }
const codeTo = (to: string) => outbox.find((message) => message.to === to.toLowerCase())!.code

let count = 0
/**
 * Pads the counter to four digits, so the first number is 13912340001 and no two calls give the
 * same one.
 */
const newNumber = () => `1391234${String(++count).padStart(4, '0')}`

/**
 * The id is noted only after signing in: a request for a code that brings both an id and a live
 * session is taken as a wish to bind a phone or delete the account.
 */
async function byPhone(visitor: Visitor, telNum: string) {
  await visitor.call(user.getAuthCode, { telNum, areaCode: '+86' })
  const reply = await visitor.call(user.sendCode, { telNum, areaCode: '+86', verifyCode: codeTo(telNum), ...phoneOfMine })
  visitor.uId = reply.uId
  return reply
}

/**
 * Needs an address without an account: a known one is mailed a notice with an empty code, which
 * can't complete the registration.
 */
async function registered(mail: string, password: string) {
  const visitor = new Visitor(server)
  const chosen = { mail, password, passwordConfirm: password, ...phoneOfMine }
  await visitor.call(user.emailCode, chosen)
  const reply = await visitor.call(user.emailRegister, { ...chosen, verifyCode: codeTo(mail) })
  visitor.uId = reply.uId
  return { visitor, reply }
}

it('signs a phone number into one account, whose profile is asked for until it is complete', async () => {
  const visitor = new Visitor(server)
  const number = newNumber()
  const first = await byPhone(visitor, number)
  expect(first).toMatchObject({ code: 200, needReg: 1, needBindPhone: 0, needBindThird: 0 })
  expect(await visitor.call(user.update, { nickName: '想象力的猕猴桃' })).toMatchObject({ says: '请先完善昵称和性别' })

  // Number 73 is the last drawn picture in `nv`, so this tries the upper bound. The host is
  // dropped: what is stored starts from `/static/static1`.
  const portraitUrl = 'https://cdn.example/AIHead/nv/73.jpg'
  const done = await visitor.call(user.update, { nickName: '想象力的猕猴桃', sex: 2, birthday: '2000-02-01', portraitUrl })
  expect(done.user?.userBase).toMatchObject({
    nickName: '想象力的猕猴桃',
    sex: 2,
    birtyday: '2000-02-01',
    portraitUrl: '/static/static1/AIHead/nv/73.jpg',
  })
  expect(done.user?.userAsset.coinNum).toBeGreaterThan(0)
  expect(await visitor.call(user.update, { sex: 1 })).toMatchObject({ says: '注册后性别不能修改' })

  await visitor.call(user.getSysLogout, {})
  // The visitor still names the account, but signing out ended the session behind the cookie.
  expect(await visitor.call(user.getUserInfo, { yUId: first.uId! })).toMatchObject({ code: 401 })
  later()
  expect(await byPhone(visitor, number)).toMatchObject({ uId: first.uId, needReg: 0 })
})

it('shows others neither the purse nor the account, and refuses who claims to be somebody else', async () => {
  const [one, other] = [new Visitor(server), new Visitor(server)]
  await byPhone(one, newNumber())
  const { uId } = await byPhone(other, newNumber())
  // Asking by account id works here because it is the asker's own; the answer supplies the public
  // number that the other visitor needs.
  const own = (await other.call(user.getUserInfo, { yUId: uId! })).userList!.user[0]!
  const seen = await one.call(user.getUserInfo, { yUId: own.userBase.korvaneId })
  expect(seen.userList?.user[0]?.userAsset).not.toHaveProperty('coinNum')
  expect(JSON.stringify(seen)).not.toContain(uId)
  // For anybody but its owner an account id is read as a public number, and finds no one.
  expect(await one.call(user.getUserInfo, { yUId: uId! })).toMatchObject({ says: '没有找到该玩家' })
  // The cookie still belongs to the first account, so the claimed id and the session disagree.
  one.uId = uId
  expect(await one.call(user.update, { nickName: '冒名' })).toMatchObject({ code: 401 })
})

/**
 * Comes as a new visitor each time, so the limit can't depend on a cookie or an earlier session.
 */
const guess = (mail: string, password: string) => new Visitor(server).call(user.emailLogin, { mail, password, ...phoneOfMine })

it('answers a wrong password and an unknown address alike, and stops who tries on', async () => {
  const { reply } = await registered('Juzi@Example.com', 'a&b=c%+#')
  expect(reply).toMatchObject({ code: 200, needReg: 1 })
  expect(await guess('juzi@example.com', 'a&b=c%+#')).toMatchObject({ code: 200, uId: reply.uId })
  expect(await guess('juzi@example.com', 'wrong!')).toEqual(await guess('nobody@example.com', 'wrong!'))
  // With the wrong guess above, these nine make ten, all that the limit allows in 15 minutes. The
  // eleventh try is refused even with the right password. The successful sign-in before them had
  // cleared the count.
  for (let i = 0; i < 9; i++) await guess('juzi@example.com', 'wrong!')
  expect((await guess('juzi@example.com', 'a&b=c%+#')).says).toContain('次数过多')
})

it('resets a password with the mailed code alone, and signs out who was in', async () => {
  const { visitor } = await registered('reset@example.com', 'before1')
  const anybody = new Visitor(server)
  const next = { mail: 'reset@example.com', password: 'after22', passwordConfirm: 'after22', ...phoneOfMine }
  await anybody.call(user.forgotPassword, { mail: next.mail })
  const verifyCode = codeTo(next.mail)
  // Checking the code here doesn't use it up; the reset below needs it again.
  expect(await anybody.call(user.authmailCode, { mail: next.mail, verifyCode })).toMatchObject({ code: 200 })
  expect((await anybody.call(user.resetPassword, { ...next, verifyCode: 'none' })).says).toBe('验证码错误')
  const old = { password: 'before1', passwordConfirm: 'before1' }
  // The old password is refused before the code is spent, so the same code still works on the next
  // try.
  expect((await anybody.call(user.resetPassword, { ...next, ...old, verifyCode })).says).toBe('新密码必须和老密码不同')
  expect(await anybody.call(user.resetPassword, { ...next, verifyCode })).toMatchObject({ code: 200 })
  expect((await anybody.call(user.resetPassword, { ...next, verifyCode })).says).toContain('已失效')
  // The reset ended the session that registration had begun, though somebody else's phone asked
  // for it.
  expect(await visitor.call(user.getUserInfo, { yUId: visitor.uId! })).toMatchObject({ code: 401 })
  expect(await anybody.call(user.emailLogin, { mail: next.mail, password: 'after22', ...phoneOfMine })).toMatchObject({ code: 200 })
})

it('tells only the owner of an address whether it has an account', async () => {
  await registered('known@example.com', 'secret1')
  later()
  const again = await new Visitor(server).call(user.emailCode, { mail: 'known@example.com' })
  const fresh = await new Visitor(server).call(user.emailCode, { mail: 'fresh@example.com' })
  expect(again).toEqual(fresh)
  // The latest message, at 0, went to the fresh address. The one before it tells the known address
  // that it has an account, and carries no code; the replies above gave no hint of that.
  expect(outbox[1]).toMatchObject({ to: 'known@example.com', code: '' })
})

it('refuses messengers that are not connected, and binds the phone of those that are', async () => {
  const visitor = new Visitor(server)
  const refused = await visitor.call(user.wechatLogin, { code: 'x', ...phoneOfMine })
  expect(refused.says).toContain('微信登录暂未开通')

  const number = newNumber()
  const known = await byPhone(new Visitor(server), number)
  // Stands in for Apple's check: the token "good" belongs to one fixed Apple id, and any other
  // token to nobody.
  connectMessenger('apple', async (token) => (token === 'good' ? 'apple-1' : undefined))
  const response = await server.inject({ method: 'POST', url: `/${chat.iosLogin.path}`, payload: { identityToken: 'good' } })
  // Keeps just the name and value before the first semicolon, which is what a client sends back;
  // the rest are attributes.
  visitor.cookie = String(response.headers['set-cookie']).split(';')[0]!
  const { data } = response.json<{ data: { uId: string } }>()
  expect(data).toMatchObject({ needReg: 1, needBindPhone: 1 })
  visitor.uId = data.uId

  // The number has an account already: Apple leads there from now on.
  await visitor.call(user.getAuthCode, { telNum: number })
  // The Apple account is unregistered and the phone's account has no Apple id yet, so the two are
  // joined and the reply names the older one.
  const bound = await visitor.call(user.wehcatBindPhone, {
    type: 2,
    areaCode: '+86',
    telNum: number,
    verifyCode: codeTo(number),
    ...phoneOfMine,
  })
  expect(bound).toMatchObject({ code: 200, uId: known.uId })
  // The connection outlives the case, so it is taken away again.
  connectMessenger('apple', undefined)
})

it('knows its own cookie among others', () => {
  // "user_session" ends in the wanted name, but a name counts only at the start or after a
  // semicolon. The last entry is a request without cookies.
  expect(['session=a', 'user_session=b; session=a; x=c', 'user_session=b', undefined].map(tokenOf)).toEqual([
    'a',
    'a',
    undefined,
    undefined,
  ])
})
