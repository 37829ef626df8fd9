import { expect, it } from 'vitest'
import { changeAccount, createAccount } from '../accounts/account'
import { idleRobot, robots } from './people'

it('no two robots look alike, and none like somebody at the table', () => {
  expect(new Set(robots.map(({ portrait }) => portrait)).size).toBe(robots.length)
  const person = createAccount({ nickName: '阿梨' })
  for (const { portrait } of robots.slice(0, 20)) {
    changeAccount(person, { portrait })
    for (let time = 0; time < 20; time++) expect(idleRobot([person]).portrait).not.toBe(portrait)
  }
})
