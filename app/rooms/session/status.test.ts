/*
 * Checks what the game store keeps and replaces when statuses come in, and how a game's scene is
 * merged with the common one. The store tests feed whole statuses into a fresh Pinia and compare
 * object identity or derived flags. The scene test calls sceneOf directly, without a store.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { markRaw } from 'vue'
import '../../../tests/unit/browser'
import { useMyGame } from '@/store/my_game'
import type { RoomGame } from '../game'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { sceneOf } from './scene'

vi.mock('@/rooms/session/page', () => ({ openRoomPage: async () => true, closeRoomPage: () => {} }))

/**
 * Each argument after the phase makes one seat, numbered from 0: table(1000, 0, 0, 1) seats three
 * players, of whom seat 2 is ready.
 */
const table = (phase: number, ...ready: (0 | 1)[]) =>
  sampleStatus({
    game: { status: phase },
    zroom: { lockSeats: ['8'] },
    userList: { userNum: ready.length, user: ready.map((isReady, seqId) => sampleSeat(seqId, { isReady })) },
  })

beforeEach(() => setActivePinia(createPinia()))

describe('reading a status', () => {
  it('keeps every part that is as before, so that it is not drawn again, and the whole when only time went by', () => {
    const room = useMyGame()
    room.applyStatus(table(1000, 0, 0, 1))
    const { status, seats, locked } = room
    const later = table(1000, 0, 0, 1)
    room.applyStatus({ ...later, version: 2, game: { ...later.game, serverTime: 60 } })
    // Only the server time differs, so the old object stays, yet the version still moves on to 2.
    expect(room.status).toBe(status)
    expect(room.version).toBe(2)
    room.applyStatus(table(1000, 0, 1, 1))
    // Seat 1 became ready and is a new object; its neighbours are the very same ones.
    expect(room.seats.map((entry, at) => entry === seats[at])).toEqual([true, false, true])
    expect(room.locked).toBe(locked)
  })

  it.each([
    [1000, false],
    [3000, false],
    [4000, true],
    [14_000, true],
    [15_000, false],
  ])('phase %i: a game runs: %s', (phase, runs) => {
    const room = useMyGame()
    // Both bounds are exclusive: 3000 and 15000 don't count as running, 4000 and 14000 do.
    room.played = markRaw({ running: [3000, 15_000] } as unknown as RoomGame)
    room.applyStatus(table(phase))
    expect(room.isRunning).toBe(runs)
  })
})

it('a game that forgets something shows what every room shows', () => {
  const status = sampleStatus({ game: { status: 4000, overTime: 60 }, floor: 2, maySpeak: 0 })
  // The sample gives no round, so the tip comes out undefined and the common one must show
  // through, while the extra panel is kept.
  const game = { scene: ({ game: { round } }: typeof status) => ({ tip: round ? '第一轮' : undefined, panel: 'cards' }) }
  expect(sceneOf(game, status)).toEqual({
    tip: '游戏进行中',
    until: 60,
    time: 'night',
    floor: 2,
    maySpeak: false,
    place: 0,
    panel: 'cards',
  })
})
