// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { effectScope, nextTick, reactive, ref } from 'vue'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/drovask'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { useStoryActions } from './useStoryActions'

const doNothing = () => {}

it('a finger that still taps when the day has broken does not bring the next night', async () => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  useMyGame().status = sampleStatus({ storyPlayer: sampleSeat(15, {}, { isSelf: 1 }) })
  // Reactive, because the composable watches the phase: a plain object would change without waking
  // its watchers.
  const room = reactive({
    phase: phase.night as number,
    status: { game: { round: 3, statusData: {} } },
    seats: [],
    scene: { place: 0 },
    game: { id: 7 },
  })
  const scope = effectScope()
  const keys = scope.run(() => useStoryActions(room as never, { nextStage: doNothing } as never, ref(false), doNothing, doNothing))!
  // An action's text is either a list of lines or a plain string; on a string, text[0] is just its
  // first character and can't match the label.
  const mayLeadOn = () => !keys.value.find(({ text }) => text[0] === '下一阶段:')!.disabled

  expect(mayLeadOn()).toBe(true)
  // The watcher on the phase isn't immediate, so the key starts enabled and this change is the
  // first to block it. Watchers run asynchronously, hence the nextTick before looking.
  room.phase = phase.day
  await nextTick()
  expect(mayLeadOn()).toBe(false)
  // Outlasts the 700 ms block.
  vi.advanceTimersByTime(1000)
  expect(mayLeadOn()).toBe(true)
  scope.stop()
})
