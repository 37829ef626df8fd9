import { afterAll, expect, it, vi } from 'vitest'
import { game } from '../protocol/endpoints/game'
import { db, onCommit, row, rows, together, upgrade } from './database'
import { deal, server, sitDown } from '../tests/unit/table'
import { book } from './money/ledger'
import type { Room } from './rooms/room'

afterAll(() => server.close())

/** The file may grow no more, and the room has become too large for it. */
function fillDisk(room: Room) {
  db.exec(`pragma max_page_count = ${row<{ page_count: number }>('pragma page_count')!.page_count}`)
  room.notice = 'x'.repeat(500_000)
  return () => {
    db.exec('pragma max_page_count = 1000000')
    room.notice = ''
  }
}

it('while the disk is full, nobody loses anything and games wait', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const table = await sitDown(5)
  const { room, teller, players, wait } = table
  await deal(table, [10, 11, 12, 3, 1])
  const [giver, friend] = players.map(({ account }) => account)
  book(giver!, 'welcome', { coins: 5 })
  const now = () => ({
    coins: giver!.coins,
    charm: friend!.charm,
    status: room.round.state.status,
    gId: room.round.gId,
    lines: room.round.record.length,
    shown: room.feed.length,
  })
  const give = () =>
    players[0]!.ask(game.sendGift, {
      requestId: 'one',
      giftArr: JSON.stringify([{ gId: room.round.gId, yUId: friend!.korvaneId, giftId: 1, giftCount: 1, giftType: 1 }]),
    })

  const before = now()
  const clear = fillDisk(room)
  expect(await give()).toContain('请稍后再试')
  expect(await teller.ask(game.dravelOver, { type: 3 })).toContain('请稍后再试')
  wait()
  expect(now()).toEqual(before)

  clear()
  expect(await give()).toBe('')
  expect(await teller.ask(game.dravelOver, { type: 3 })).toBe('')
  expect(now()).toMatchObject({ coins: before.coins - 1, charm: before.charm + 1, status: 1000 })
  expect(row('select coins from accounts where uId = ?', giver!.uId)).toMatchObject({ coins: giver!.coins })
})

it('others hear of a change once it is on the disk, and of none that was taken back', () => {
  const heard: string[] = []
  const work = (name: string, fails = false) =>
    together(() => {
      together(() => onCommit(() => heard.push(name)))
      heard.push(`${name} is written`)
      if (fails) throw new Error('full')
    })
  work('one')
  expect(() => work('two', true)).toThrow('full')
  onCommit(() => heard.push('three'))
  expect(heard).toEqual(['one is written', 'one', 'two is written', 'three'])
})

const books = () => rows<{ book: string }>('select book from shelf').map(({ book }) => book)

it('takes each step of an upgrade once, all new ones or none, and refuses a file from the future', () => {
  const steps = ['create table shelf (book text)', "insert into shelf values ('one')", "insert into shelf values ('two')"] as const
  upgrade('shelf', steps[0], steps[1])
  upgrade('shelf', steps[0], steps[1])
  expect(books()).toEqual(['one'])
  expect(() => upgrade('shelf', ...steps, 'insert into nowhere values (1)')).toThrow('nowhere')
  expect(books()).toEqual(['one'])
  upgrade('shelf', ...steps)
  expect(books()).toEqual(['one', 'two'])

  vi.spyOn(console, 'error').mockImplementation(() => {})
  const exit = vi.spyOn(process, 'exit').mockImplementation((() => {
    throw new Error('gave up')
  }) as never)
  expect(() => upgrade('shelf', steps[0])).toThrow('gave up')
  exit.mockRestore()
})
