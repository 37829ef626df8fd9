/*
 * Tries out deleting an account: each refusal on the way, what stays behind, and that the old
 * contacts can't register again. Outgoing codes are caught by a spy and typed back in by the
 * tests. Both tests use one database, and the second counts on the row that the first leaves in
 * `departures`, so their order matters.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { user } from '../../protocol/endpoints/user'
import { deal, server, sitDown } from '../../tests/unit/table'
import { Visitor } from '../../tests/unit/visitor'
import { rows, run } from '../database'
import * as outbox from '../outbox/outbox'
import { accountOf, changeAccount, findAccount } from './account'
import { createPlayer } from './newPlayer'

afterAll(() => server.close())

const sent = vi.spyOn(outbox, 'deliver').mockResolvedValue()
/**
 * Read at the moment of the call, so it is the code sent last, whoever asked for it.
 */
const lastCode = () => sent.mock.lastCall![0].code

const reason = '我想休息一段时间，以后再来'

function player(phone: string) {
  const account = createPlayer({ registered: 1, nickName: '阿梨', phone: `+86${phone}`, wechat: `wechat of ${phone}` })
  const visitor = new Visitor(server, `10.2.0.${phone.slice(-1)}`).signIn(account.uId)
  // Starts from a request that would pass; `change` spoils one field at a time.
  const leave = async (change: object = {}) =>
    (await visitor.call(user.loginoff, { telNum: phone, verifyCode: lastCode(), reason, ...change })).says
  return { account, visitor, leave }
}

it('deletes an account with a code to its own phone, whose number never comes back', async () => {
  const phone = '13900000011'
  const { account, visitor, leave } = player(phone)
  await visitor.call(user.getAuthCode, { telNum: phone })
  // Never paid: a comparison with null is not true in SQL, so this order holds nothing up. The
  // next one, paid just now, does.
  run("insert into orders (orderId, uId, itemId, createdAt, paidAt) values ('begun', ?, 1, 1, null)", account.uId)
  run("insert into orders (orderId, uId, itemId, createdAt, paidAt) values ('paid', ?, 1, 1, ?)", account.uId, Date.now())
  // Both reasons to wait now hold at once. The 14 days are checked before the orders, so they are
  // named first, and the order only once `securedAt` is back at 0.
  changeAccount(account, { securedAt: Date.now() })

  expect(await leave({ telNum: '13900000012' })).toContain('已绑定的手机号')
  // Nine characters, one short of the ten that are asked for.
  expect(await leave({ reason: '九个字九个字九个字' })).toContain('至少十个字')
  expect(await leave({ verifyCode: 'none' })).toBe('验证码错误')
  expect(await leave()).toContain('14天')
  changeAccount(account, { securedAt: 0 })
  expect(await leave()).toContain('三个月')
  run("delete from orders where orderId = 'paid'")
  // The code was right each time, and is still good.
  expect(await leave()).toBe('')
  expect(accountOf(account.uId)).toBeUndefined()
  // A single row: the refused attempts before it wrote none.
  expect(rows('select reason from departures')).toEqual([{ reason }])
  expect(JSON.stringify(rows('select * from departed'))).not.toContain(phone)

  // Somebody not signed in, at another address: only the number itself ties them to the deleted
  // account.
  const stranger = new Visitor(server, '10.2.0.99')
  await stranger.call(user.getAuthCode, { telNum: phone })
  expect(
    await stranger.call(user.sendCode, { telNum: phone, areaCode: '+86', verifyCode: lastCode(), deviceId: '', deviceOs: '' }),
  ).toMatchObject({
    says: '该账号已注销，不能再次注册',
  })
  expect(findAccount('phone', `+86${phone}`)).toBeUndefined()
  // Each contact is kept as a digest of its own, so the wechat alone is enough to be refused.
  expect(() => createPlayer({ wechat: account.wechat })).toThrow('已注销')
})

it('keeps whoever plays until the game is over', async () => {
  const table = await sitDown(5)
  await deal(table, [10, 11, 12, 3, 1])
  const phone = '13900000021'
  const [someone] = table.players
  changeAccount(someone!.account, { phone: `+86${phone}` })
  await someone!.call(user.getAuthCode, { telNum: phone })
  expect((await someone!.call(user.loginoff, { telNum: phone, verifyCode: lastCode(), reason })).says).toContain('游戏中')
  // The reason is written before `forgetAccount` refuses, so the count shows that it was taken
  // back: the one row left is from the test above.
  expect([accountOf(someone!.account.uId), rows('select 1 from departures').length]).toEqual([someone!.account, 1])
})
