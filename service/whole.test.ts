/*
 * Checks that a call which fails halfway leaves the database and the accounts in memory as they
 * were. Each entry in calls names a late write to break, what to prepare, the call itself and a
 * query that counts its traces. A temporary SQLite trigger makes that write fail, and then the
 * same call runs again without it.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { game } from '../protocol/endpoints/game'
import { user } from '../protocol/endpoints/user'
import { Visitor } from '../tests/unit/visitor'
import { type Account, changeAccount, createAccount, onAccountChange } from './accounts/account'
import { sendCode } from './accounts/codes'
import { hashPassword } from './accounts/passwords'
import { addWork } from './catalogue/works'
import { db, row, run, together } from './database'
import { createServer } from './http/server'
import './operations'
import { outbox } from './outbox/outbox'

const server = await createServer({ live: false })
vi.spyOn(console, 'error').mockImplementation(() => {})
// A test that fails before its own drop would leave the trigger to break the next one.
afterEach(() => db.exec('drop trigger if exists breaks'))

const picture = '/uploads/1_me.jpg'
/**
 * Triggers fire for each row, so an update on uploads breaks only if there is a row to update;
 * this one has the key that the picture's path ends with.
 */
const keep = ({ uId }: Account) => run('insert or replace into uploads (key, uId, at, shown) values (?, ?, 0, 0)', '1_me.jpg', uId)
const mail = 'me@quelmora.test'

interface Call {
  /** One of the later things that it writes. */
  breaksAt: string
  before?(me: Account): unknown
  call(me: Account, phone: Visitor): unknown
  /** Counts what it has left. */
  left: string
}
const calls: Record<string, Call> = {
  'who follows somebody': {
    breaksAt: 'insert on feats',
    call: (_me, phone) => phone.call(game.flaction, { yUId: createAccount({ registered: 1 }).korvaneId, actionType: 'add' }),
    left: 'select count(*) as count from follows where uId = ?',
  },
  'who makes a role with a picture': {
    breaksAt: 'update on uploads',
    before: keep,
    call: ({ uId }) => addWork('role', uId, { name: '守夜人', image: picture, draft: {}, words: '' }),
    left: 'select count(*) as count from works where author = ?',
  },
  'who takes another portrait': {
    breaksAt: 'update on uploads',
    before: keep,
    call: (_me, phone) => phone.call(user.renewpic, { picKey: picture }),
    left: "select count(*) as count from accounts where uId = ? and portrait <> ''",
  },
  'who resets a password that a thief knows': {
    breaksAt: 'delete on sessions',
    before: async (me) => changeAccount(me, { mail, password: await hashPassword('old12345') }),
    async call(_me, phone) {
      await sendCode('reset', mail, phone.ip)
      const next = { password: 'abc12345', passwordConfirm: 'abc12345', deviceId: '', deviceOs: '' }
      return phone.call(user.resetPassword, { mail, verifyCode: outbox[0]!.code, ...next })
    },
    left: 'select count(*) as count from accounts where uId = ? and securedAt > 0',
  },
}

it.each(Object.entries(calls))(
  'a call that ends in its middle leaves nothing behind: %s',
  async (_who, { breaksAt, before, call, left }) => {
    const me = createAccount({ registered: 1, nickName: '阿梨' })
    const phone = new Visitor(server).signIn(me.uId)
    await before?.(me)
    const count = () => row<{ count: number }>(left, me.uId)!.count
    // In SQLite, abort undoes just the failing statement. Earlier writes of the call would stay
    // unless the whole transaction is rolled back, and the count shows that.
    db.exec(`create temp trigger breaks before ${breaksAt} begin select raise(abort, 'The disk is full'); end`)
    // Starting from a promise also catches a call that throws at once instead of rejecting.
    await Promise.resolve()
      .then(() => call(me, phone))
      .catch(() => {})
    expect(count()).toBe(0)
    db.exec('drop trigger breaks')
    await call(me, phone)
    // A count of 1 proves that the query can find the trace, so the 0 before meant something.
    expect(count()).toBe(1)
  },
)

it('everybody hears that a change was taken back, whoever fails at it', () => {
  const me = createAccount({ nickName: '阿梨' })
  let isFull = false
  let shown = ''
  // This listener fails when it is told of the change being taken back. The one after it must hear
  // the old name all the same.
  onAccountChange(() => {
    if (isFull) throw new Error('The disk is full')
  })
  onAccountChange(({ nickName }) => void (shown = nickName))
  const work = () => {
    changeAccount(me, { nickName: '小鹿' })
    isFull = true
    throw new Error('The disk is full')
  }
  expect(() => together(work)).toThrow('full')
  expect([me.nickName, shown]).toEqual(['阿梨', '阿梨'])
})
