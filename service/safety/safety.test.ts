/*
 * Plays real-name checks, the ban on payments by minors, and teenager mode through the server's
 * operations. Each test creates an account of its own, because the limits on tries count by
 * account. Answers are compared together with the account object, which shows what a call has
 * really changed.
 */
import { expect, it } from 'vitest'
import { activity } from '../../protocol/endpoints/activity'
import { user } from '../../protocol/endpoints/user'
import { changeAccount, createAccount } from '../accounts/account'
import { db } from '../database'
import { createServer } from '../http/server'
import '../operations'
import { Visitor } from '../../tests/unit/visitor'

const server = await createServer({ live: false })

function signedIn() {
  const account = createAccount({ registered: 1 })
  return { account, visitor: new Visitor(server).signIn(account.uId) }
}

it('verifies a real name once, and keeps neither name nor number', async () => {
  const { visitor, account } = signedIn()
  const verify = (realName: string, idCard: string) => visitor.call(user.realIdCard, { realName, idCard })
  // The number is a valid one, so this refusal can only come from the empty name.
  expect(await verify('', '11010519491231002X')).toMatchObject({ says: '请填写真实姓名' })
  // The same digits with a 1 at the end: they weigh 167, 167 % 11 is 2, and that calls for an X.
  expect(await verify('李雷', '110105194912310021')).toMatchObject({ says: '身份证号有误，请核对后重新输入' })
  expect(account.realNameVerified).toBe(0)
  expect(await verify('李雷', '11010519491231002X')).toMatchObject({ code: 200 })
  expect(account.realNameVerified).toBe(1)
  // Searches every column of all accounts, so a new column that kept the name or the birthday
  // would fail here too.
  expect(JSON.stringify(db.prepare('select * from accounts').all())).not.toMatch(/李雷|194912310/)
})

it('keeps until when somebody is under age, who can buy nothing meanwhile', async () => {
  const account = createAccount({ registered: 1 })
  const phone = new Visitor(server).signIn(account.uId)
  // Whoever was born in June fifteen years back is 14 or 15 all through this year. June is also
  // far enough from New Year that no time zone shifts the year compared below.
  const birth = `${new Date().getFullYear() - 15}0601`
  const digits = `110105${birth}002`
  // The birthday moves with the current year, and the last character with it, so it is worked out
  // here.
  const sum = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2].reduce((total, weight, at) => total + weight * Number(digits[at]), 0)
  const card = { realName: '李雷', idCard: digits + '10X98765432'[sum % 11] }
  expect(await phone.call(user.realIdCard, card)).toMatchObject({ code: 200, minor: 1 })
  // Fifteen years back plus the eighteen to come of age makes three years ahead.
  expect(new Date(account.adultAt).getFullYear()).toBe(new Date().getFullYear() + 3)
  expect((await phone.call(activity.createOrder, { pType: 3, itemId: 1 })).says).toBe('未成年人不能充值')
  // Being a minor takes an `adultAt` later than now, so the present moment already ends it.
  changeAccount(account, { adultAt: Date.now() })
  expect((await phone.call(activity.createOrder, { pType: 3, itemId: 1 })).code).toBe(200)
})

it('turns teenager mode on and off with one password, which nobody replaces and nobody guesses', async () => {
  const { visitor, account } = signedIn()
  const set = (young_status: 1 | 2, pass: string, rePass = pass) => visitor.call(user.setJuvenile, { pass, rePass, young_status })
  // This refusal and the next come before a try is counted.
  expect(await set(1, '258')).toMatchObject({ says: '请输入4位数字密码' })
  expect(await set(1, '2580', '2581')).toMatchObject({ says: '两次输入的密码不一致' })
  expect(await set(1, '2580')).toMatchObject({ code: 200 })
  expect(account).toMatchObject({ young: 1, youngPassword: expect.not.stringContaining('2580') })

  // The mode is already on, so the password is compared instead of stored, even though the call
  // asks to turn it on.
  expect(await set(1, '1111')).toMatchObject({ says: '密码错误' })
  expect(await set(2, '1111')).toMatchObject({ says: '密码错误' })
  expect(await set(2, '2580')).toMatchObject({ code: 200 })
  expect(account.young).toBe(2)

  // A success clears the count, so exactly five wrong tries fit in after this. The sixth call is
  // refused although its password is right.
  await set(1, '2580')
  for (let i = 0; i < 5; i++) await set(2, '0000')
  expect(await set(2, '2580')).toMatchObject({ says: '密码错误次数过多，请一小时后再试' })
  expect(account.young).toBe(1)
})

it('computes few passwords for one player at a time, however many are sent at once', async () => {
  const { visitor } = signedIn()
  const all = await Promise.all(
    Array.from({ length: 30 }, () => visitor.call(user.setJuvenile, { pass: '2580', rePass: '2580', young_status: 1 })),
  )
  // Each call spends its try before it starts computing, and the count is cleared only once a
  // password is done. So five get through and the other 25 find the limit reached.
  expect(all.filter(({ code }) => code === 200)).toHaveLength(5)
})
