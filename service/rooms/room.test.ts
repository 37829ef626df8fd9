import { expect, it, vi } from 'vitest'
import { db, run } from '../database'

it('opens the rooms of before, and stays shut for one that can’t be read', async () => {
  db.exec('create table rooms (zId integer primary key, room text not null)')
  const round = { gId: 5, phase: { status: 1000 }, people: [{ uId: 'a', seat: 0 }], record: [] }
  const saved = { 1000: '{"zId":', 1001: '{"zId":1001,"kind":"2_1"}', 1002: JSON.stringify({ zId: 1002, kind: '7_7', round }), 1003: JSON.stringify({ zId: 1003, kind: '2_1', round }) }
  for (const [zId, room] of Object.entries(saved)) run('insert into rooms values (?, ?)', Number(zId), room)
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { placeOf, rooms } = await import('./room')
  expect([...rooms.keys()]).toEqual([1003])
  expect(placeOf('a')).toBe(rooms.get(1003))
  expect(told.mock.calls.map(([where]) => where)).toEqual([1000, 1001, 1002].map((zId) => `Room ${zId} can't be read:`))
})
