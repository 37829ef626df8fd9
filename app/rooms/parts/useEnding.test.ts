// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { sampleSeat } from '../../../tests/unit/sample'
import type { GameOver } from '../../../protocol/status'
import { provideStage, useStage } from '../frame/moment'
import type { RoomView } from '../frame/useRoom'
import { useEnding } from './useEnding'

it('a result that has come gives no role away before the last moments begin', async () => {
  vi.useFakeTimers()
  const room = reactive({ isWatching: false } as { isWatching: boolean; result?: GameOver })
  let stage!: ReturnType<typeof useStage>
  let ending!: ReturnType<typeof useEnding>
  const Ending = {
    setup() {
      stage = useStage()
      ending = useEnding(room as RoomView, { isTold: () => true })
      return () => undefined
    },
  }
  mount({
    setup() {
      provideStage()
      return () => h(Ending)
    },
  })

  room.result = {} as GameOver
  await nextTick()
  expect(stage.moment.value).toMatchObject({ isSealed: true, takesKeys: true })
  expect(stage.moment.value!.dress!(sampleSeat(1))).toEqual({ user_identity: undefined })
  expect(ending.finale).toBe(false)

  vi.runAllTimers()
  await nextTick()
  expect([ending.finale, stage.moment.value]).toEqual([true, undefined])
})
