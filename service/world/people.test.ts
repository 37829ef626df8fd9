/*
 * Checks that the robots' portraits are all different, and that idleRobot passes over whoever
 * shares a face or a name with the company.
 */
import { expect, it } from 'vitest'
import { changeAccount, createAccount } from '../accounts/account'
import { idleRobot, robots } from './people'

it('no two robots look alike, and none like somebody at the table, or is called the same', () => {
  expect(new Set(robots.map(({ portrait }) => portrait)).size).toBe(robots.length)
  const person = createAccount({})
  for (const [at, { portrait }] of robots.slice(0, 20).entries()) {
    // The name belongs to the next robot, so face and name each have to rule out a robot of their
    // own.
    const { nickName } = robots[at + 1]!
    changeAccount(person, { portrait, nickName })
    for (let time = 0; time < 20; time++) {
      const met = idleRobot([person])
      expect(met.portrait).not.toBe(portrait)
      expect(met.nickName).not.toBe(nickName)
    }
  }
})
