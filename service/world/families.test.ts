/*
 * Tests the robots' families against the ones already in the database, moving the clock and
 * calling liveInFamilies by hand instead of waiting for it to be run.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { createPlayer } from '../accounts/newPlayer'
import { rows, run } from '../database'
import { type Family, levelOf } from '../families/families'
import { apply } from '../families/joining'
import { membersOf } from '../families/members'
import '../operations'
import { liveInFamilies } from './families'
import { newRobot } from './people'

afterEach(() => void vi.useRealTimers())

const homes = rows<Family>('select * from families')
const later = (seconds: number) => void vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + seconds * 1000 })

it('greets newcomers with eight living families, some of which look before they take somebody', () => {
  expect(homes).toHaveLength(8)
  // The family of nine has risen above level 1 through its past points, while one of five is still
  // on it.
  expect(homes.map((home) => [levelOf(home).level > 1, membersOf(home.id).length])).toEqual(
    expect.arrayContaining([
      [true, 9],
      [false, 5],
    ]),
  )
  const [one, other] = [createPlayer({ registered: 1 }), createPlayer({ registered: 1 })]
  const careful = homes.find(({ open }) => !open)!
  // An open family takes the player at once (true); a careful one only notes the application
  // (false).
  expect([apply(one, homes.find(({ open }) => open)!.id), apply(other, careful.id)]).toEqual([true, false])
  liveInFamilies()
  expect(other.familyId).toBe(0)
  // Applications wait 20 seconds at a pace of 1, so 21 is just enough; invitations below wait 8,
  // hence 9.
  later(21)
  liveInFamilies()
  expect(other.familyId).toBe(careful.id)
})

it('lets robots come where they are invited', () => {
  const robot = newRobot()
  const home = homes.at(-1)!
  run('insert into familyInvitations values (?, ?, ?)', home.id, robot.uId, Date.now())
  later(9)
  liveInFamilies()
  expect(robot.familyId).toBe(home.id)
})
