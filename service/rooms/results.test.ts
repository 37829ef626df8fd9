import { expect, it } from 'vitest'
import type { RoomTypeCode } from '../../protocol/rooms'
import { type Account, createAccount } from '../accounts/account'
import { finishedGame } from '../history/finished'
import { finishGame } from './results'
import { enter, openNextGame, openRoom } from './room'

const player = () => createAccount({ registered: 1 })

/** Games one after the other, which the first of them wins. Answers which of them count. */
function playOn(kind: RoomTypeCode, people: Account[], times: number) {
  const room = openRoom({ kind, size: 12 })!
  people.forEach((account, seat) => (enter(room, account).seat = seat))
  return Array.from({ length: times }, () => {
    const { gId } = room.round
    finishGame(room, {
      result: 2,
      counts: true,
      endings: { 0: { role: 1, won: true, experience: 20 }, 1: { role: 2, won: false, experience: 10 } },
    })
    openNextGame(room)
    return finishedGame(gId)!.counts
  })
}

it('lets nobody win a story every minute whose winner somebody names, with whomever they play', () => {
  const winner = player()
  expect(playOn('2_1', [winner, player()], 5)).toEqual(Array(5).fill(true))
  expect(playOn('2_1', [winner, player()], 3)).toEqual([true, false, false])
  expect([winner.games, winner.wins, winner.experience]).toEqual([6, 6, 120])
  // Where the rules name the winner, a game is as long as it is.
  expect(playOn('3_1', [winner, player()], 8)).toEqual(Array(8).fill(true))
})
