// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { sampleSeat } from '../../../tests/unit/sample'
import type { GameOver } from '../../../protocol/status'
import { provideStage, useStage } from '../frame/moment'
import type { RoomView } from '../frame/useRoom'
import { isCovered } from '../session/page'
import { useEnding } from './useEnding'

/**
 * The stage is provided by an outer component because a component cannot inject what it provides
 * itself. Both setups run during mount, so `stage` and `ending` are filled by the time this
 * returns.
 */
function mountEnding(room: { isWatching: boolean; result?: GameOver }, options?: Parameters<typeof useEnding>[1]) {
  let stage!: ReturnType<typeof useStage>
  let ending!: ReturnType<typeof useEnding>
  const Ending = {
    setup() {
      stage = useStage()
      ending = useEnding(room as RoomView, options)
      return () => undefined
    },
  }
  mount({
    setup() {
      provideStage()
      return () => h(Ending)
    },
  })
  return { stage, ending }
}

it('a result that has come gives no role away before the last moments begin', async () => {
  vi.useFakeTimers()
  const room = reactive({ isWatching: false } as { isWatching: boolean; result?: GameOver })
  const { stage, ending } = mountEnding(room, { isTold: () => true })

  // Results are remembered by identity for as long as the module lives, and each is shown once. A
  // test therefore needs a result object of its own.
  room.result = {} as GameOver
  await nextTick()
  expect(stage.moment.value).toMatchObject({ isSealed: true, takesKeys: true })
  expect(stage.moment.value!.dress!(sampleSeat(1))).toEqual({ user_identity: undefined })
  expect(ending.finale).toBe(false)

  // Runs the 500 ms delay between the arrival of the result and the finale. After it the seal is
  // lifted, so this composable no longer asks for a moment.
  vi.runAllTimers()
  await nextTick()
  expect([ending.finale, stage.moment.value]).toEqual([true, undefined])
})

// The seat in the result decides, not whether somebody is watching now. Without `user` the board
// comes at once; with it the splash comes first.
it.each([
  ['who watched and has a seat in the next game', undefined, false, 'board'],
  ['who played and has stood up since', sampleSeat(1), true, 'splash'],
] as const)('shows whoever %s what is theirs', async (_who, user, isWatching, shown) => {
  vi.useFakeTimers()
  // The room starts with the opposite value, so that the player changes between watching and
  // sitting in the same tick in which the result arrives.
  const room = reactive({ isWatching: !isWatching } as { isWatching: boolean; result?: GameOver })
  const { ending } = mountEnding(room)
  room.result = { user } as GameOver
  room.isWatching = isWatching
  await nextTick()
  vi.runAllTimers()
  expect({ splash: ending.splash, board: ending.board }).toEqual({ splash: false, board: false, [shown]: true })
})

it('covers the room until it was read: a host who changes the game meanwhile tears nobody away', async () => {
  vi.useFakeTimers()
  const room = reactive({ isWatching: false } as { isWatching: boolean; result?: GameOver })
  const { ending } = mountEnding(room)
  expect(isCovered()).toBe(false)
  room.result = { user: sampleSeat(1) } as GameOver
  // The room is covered from the moment the result is here, before the delay has run and before
  // there is a splash or board to see.
  await nextTick()
  expect(isCovered()).toBe(true)
  vi.runAllTimers()
  // Closing the splash opens the board on the next tick, so the cover holds without a gap. Only
  // closing the board, after which nothing follows, uncovers the room.
  for (const part of ['splash', 'board'] as const) {
    await nextTick()
    expect([ending[part], isCovered()]).toEqual([true, true])
    ending[part] = false
  }
  await nextTick()
  expect(isCovered()).toBe(false)
})
