// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import * as API from '@/api'
import { useMyGame } from '@/store/my_game'
import { phase } from '../../../protocol/games/korvane'
import { storedRoom } from '../frame/useRoom'
import { sampleSeat, sampleStatus } from '../../../tests/unit/sample'
import { voiceRoom } from './korvane'
import { useChoices } from './useChoices'

// Vitest hoists this above the imports, so useChoices already gets the mocked module when it
// loads.
vi.mock('../session/taps')

// The second tap on seat 1 fails the fits rule, so the pick stays instead of being toggled off,
// and no third request goes out. Every request is rejected here, which must not undo a pick
// either.
it('lets an assassin think of somebody else, but not of nobody: the service holds the last one', async () => {
  setActivePinia(createPinia())
  useMyGame().$patch({ gameName: 'game_krv', played: voiceRoom as never })
  const preAttack = vi.spyOn(API.game, 'preAttack').mockRejectedValue(new Error('away'))
  // The scope owns the watchers, since no component is there to do it.
  const { attack, pick } = effectScope().run(() => useChoices(storedRoom(voiceRoom)))!
  const assassin = sampleSeat(2, { attackCoin: 0 }, { isSelf: 1 })
  const game = { status: phase.attack, taskResult: {}, statusData: { doneSeqIdList: [] } }
  useMyGame().applyStatus(sampleStatus({ game, user: assassin, userList: { userNum: 3, user: [sampleSeat(0), sampleSeat(1), assassin] } }))
  await flushPromises()
  for (const seat of [0, 1, 1]) {
    expect(pick(sampleSeat(seat))).toBe(true)
    // Without this wait the watcher would see the taps on 0 and 1 as one change and send only the
    // last.
    await flushPromises()
  }
  expect([attack.picks.value, preAttack.mock.calls.map(([{ seqId }]) => seqId)]).toEqual([[1], [0, 1]])
})
