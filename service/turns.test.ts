/*
 * Checks that Turns runs one work at a time, refuses a player's tenth, and lets another player in
 * between.
 */
import { setImmediate } from 'node:timers/promises'
import { expect, it } from 'vitest'
import { Turns } from './turns'

it('does one thing at a time, and lets nobody wait for all that somebody else wants', async () => {
  const turns = new Turns()
  const done: string[] = []
  let atOnce = 0
  const work = (name: string) => async () => {
    expect(++atOnce).toBe(1)
    await setImmediate()
    done.push(name)
    atOnce--
    if (name === 'broken') throw new Error(name)
  }
  const waiting = ['broken', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i'].map((name) => turns.take('greedy', work(name)).catch(() => undefined))
  await expect(turns.take('greedy', work('j'))).rejects.toThrow('请稍候')
  await turns.take('calm', work('calm'))
  expect(done.length).toBeLessThan(4)
  await Promise.all(waiting)
  // Nine greedy ones and the calm one: the broken one notes its name before it throws, and stops
  // nobody behind it.
  expect(done).toHaveLength(10)
})
