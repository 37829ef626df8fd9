/*
 * Checks that inTurn draws one picture at a time and lets others in while one account has many
 * waiting.
 */
import { setImmediate } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { createAccount } from '../accounts/account'
import { inTurn } from './turns'

it('draws one picture at a time, and lets nobody wait for all pictures of somebody else', async () => {
  const [greedy, calm] = [createAccount({}), createAccount({})]
  const drawn: string[] = []
  let atOnce = 0
  const draw = (name: string) => async () => {
    expect(++atOnce).toBe(1)
    await setImmediate()
    drawn.push(name)
    atOnce--
    if (name === 'broken') throw new Error(name)
  }
  const waiting = ['broken', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i'].map((name) => inTurn(greedy, draw(name)))
  // Nine are waiting, so the tenth is refused at once: inTurn throws before it returns a promise.
  expect(() => inTurn(greedy, draw('j'))).toThrow('请稍候')
  await inTurn(calm, draw('calm'))
  expect(drawn.length).toBeLessThan(4)
  // The failure reaches its own caller alone.
  expect((await Promise.allSettled(waiting)).map(({ status }) => status === 'fulfilled')).toEqual([false, ...Array(8).fill(true)])
})
