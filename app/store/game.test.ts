import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import '../../tests/unit/browser'

const API = await import('@/api')
const { useGame } = await import('./game')

it('reports every medal that was shown, and keeps what was refused for the next time', async () => {
  setActivePinia(createPinia())
  localStorage.setItem('uid', '"me"')
  const report = vi.spyOn(API.game, 'reportMedal')
  report.mockImplementation(async ({ id }) => ({ error: { errno: id === 1 ? 500 : 200, errmsg: '', usermsg: '' } }))
  const game = useGame()
  for (const id of [1, 2, 3]) game.pushOverMedalArr(id)
  await game.reportMedals()
  expect(report.mock.calls.map(([{ id }]) => id)).toEqual([1, 2, 3])
  expect(game.overMedalArr).toEqual(['1'])
})
