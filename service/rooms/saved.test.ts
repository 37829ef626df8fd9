/*
 * Checks that the disk gives back what a room holds in memory. Each test alters a room, hands it
 * to `changed` and reads it again through `savedRooms`. Both tests use the one shared database, so
 * rooms are told apart by `zId`.
 */
import { expect, it } from 'vitest'
import { db } from '../database'
import { note } from './record'
import { changed, openNextGame, openRoom, type Room } from './room'
import { savedRooms } from './saved'

const roundOnDisk = (room: Room) =>
  savedRooms()
    .find(({ zId }) => zId === room.zId)!
    .read().round

it('a room is found again with each line of its record, said between phases or told by them, and none of an earlier one', () => {
  const room = openRoom({ kind: '2_1', size: 5 })!
  const found = () => roundOnDisk(room)
  let count = 0
  function go(steps: number, told: (step: number) => number) {
    for (let step = 1; step <= steps; step++) {
      const lines = told(step)
      // `save` compares states by identity, so a step with exactly one line keeps the state and
      // its line takes a place in `recordLines`; other steps bring a new state object.
      if (lines !== 1) room.round.state = { ...room.round.state, since: ++count }
      for (let line = 0; line < lines; line++) note(room, { mType: 1, content: String(++count) })
      changed(room, true)
      const { state, record } = found()
      expect(state).toEqual(room.round.state)
      expect(record.slice(-room.round.record.length)).toEqual(room.round.record)
    }
  }
  changed(room)
  go(40, () => 1)
  // The game begins: what was said before belongs to no game.
  room.round = { ...room.round, state: { ...room.round.state, status: 7000 }, record: [] }
  changed(room)
  expect(found().record).toEqual([])
  // These 300 steps tell 717 lines, so the 256 places are used in turn more than twice. Twelve
  // lines exceed `FEW` and get places, while two or three can lie with the state.
  go(300, (step) => [2, 1, 0, 1, 12, 0, 0, 3][step % 8]!)
  openNextGame(room)
  changed(room)
  expect(found()).toMatchObject({ gId: room.round.gId, record: [] })
  go(5, () => 1)
  expect(found().record).toHaveLength(5)

  // After a restart nobody knows any more which lines the disk has.
  const reopened = { ...room }
  // The copy is a new key in `kept`: the placed lines are erased, and all six, being no more than
  // `FEW`, lie with the state.
  note(reopened, { mType: 1, content: '我回来了' })
  changed(reopened, true)
  expect(found().record).toEqual(reopened.round.record)
})

it('what a full disk did not take is written with the next change, whatever that one is about', () => {
  const room = openRoom({ kind: '2_1', size: 5 })!
  note(room, { mType: 1, content: '上一局' })
  changed(room)
  db.exec("create temp trigger breaks before insert on phases begin select raise(abort, 'The disk is full'); end")
  openNextGame(room)
  expect(() => changed(room)).toThrow('full')
  db.exec('drop trigger breaks')
  note(room, { mType: 1, content: '这一局' })
  // The failed write dropped the room from `kept`, so its text with the new `gId` is written too,
  // despite `true`.
  changed(room, true)
  expect(roundOnDisk(room)).toMatchObject({ gId: room.round.gId, record: [{ content: '这一局' }] })
})
