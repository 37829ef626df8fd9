import { expect, it, vi } from 'vitest'
import { db, run } from '../database'

it('opens the rooms of before, and stays shut for one that can’t be read', async () => {
  db.exec('create table rooms (zId integer primary key, room text not null)')
  const round = { gId: 5, phase: { status: 1000 }, people: [{ uId: 'a', seat: 0 }], record: [] }
  const saved = {
    1000: '{"zId":',
    1001: '{"zId":1001,"kind":"2_1"}',
    1002: JSON.stringify({ zId: 1002, kind: '7_7', round }),
    1003: JSON.stringify({ zId: 1003, kind: '2_1', round }),
  }
  for (const [zId, room] of Object.entries(saved)) run('insert into rooms values (?, ?)', Number(zId), room)
  // Two newer rooms: the record of one is that of its game, the other's is older.
  db.exec('create table phases (zId integer primary key, phase text not null)')
  db.exec('create table records (zId integer primary key, record text not null)')
  for (const zId of [1004, 1005]) {
    run('insert into rooms values (?, ?)', zId, JSON.stringify({ zId, kind: '2_1', round: { gId: zId, people: [] } }))
    run('insert into phases values (?, ?)', zId, '{"status":7000}')
    run('insert into records values (?, ?)', zId, '{"gId":1004,"record":[{"mId":1,"content":"大家好"}]}')
  }
  // Without the id of its game, this one would spoil those of all games to come.
  run('insert into rooms values (?, ?)', 1006, JSON.stringify({ zId: 1006, kind: '2_1', round: { ...round, gId: undefined } }))
  run('insert into records values (?, ?)', 1006, '{"gId":1006,"record":[]}')
  // A phase that its game doesn't know, whose people would never get out again.
  run(
    'insert into rooms values (?, ?)',
    1007,
    JSON.stringify({ zId: 1007, kind: '2_1', round: { ...round, phase: { status: 777 }, gId: 7 } }),
  )
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { placeOf, roomOfGame, rooms } = await import('./room')
  expect([...rooms.values()].map(({ zId, round }) => [zId, round.state.status, round.record.length])).toEqual([
    [1003, 1000, 0],
    [1004, 7000, 1],
    [1005, 7000, 0],
    [1007, 1000, 1],
  ])
  expect(roomOfGame(7)).toBe(rooms.get(1007))
  expect(rooms.get(1007)!.round.gId).not.toBe(7)
  expect(placeOf('a')).toBe(rooms.get(1007))
  expect(told.mock.calls.map(([where]) => where)).toEqual([1000, 1001, 1002, 1006].map((zId) => `Room ${zId} can't be read:`))
})
