/*
 * Drives the medal queues of the game store: earned medals enter waitMedalArr, pass to
 * overMedalArr once shown or outranked, and leave it when the service accepts the report. The
 * first test needs a uid in storage, since reportMedals stops without one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import '../../tests/unit/browser'

const API = await import('@/api')
const { useGame } = await import('./game')

const medal = (id: number, picture: string, medal_level: number) => ({ id, color_pic: picture, medal_level, desc: '', surplus_num: 1 })
it('reports every medal that was shown, and keeps what was refused for the next time', async () => {
  setActivePinia(createPinia())
  localStorage.setItem('uid', '"me"')
  const report = vi.spyOn(API.game, 'reportMedal')
  // Id 1 is refused with 500 and stays in overMedalArr; 2 and 3 are dropped into toldMedals, which
  // is why medal 2 is ignored when pushed again.
  report.mockImplementation(async ({ id }) => ({ error: { errno: id === 1 ? 500 : 200, errmsg: '', usermsg: '' } }))
  const game = useGame()
  for (const id of [1, 2, 3]) game.pushOverMedalArr(id)
  await game.reportMedals()
  expect(report.mock.calls.map(([{ id }]) => id)).toEqual([1, 2, 3])
  expect(game.overMedalArr).toEqual(['1'])
  // A connection that opened meanwhile names it once more.
  game.pushWaitMedalArr(medal(2, 'debut', 1))
  expect(game.waitMedalArr).toEqual([])
})

it('tells of a medal that rose several times once, by its highest level, and by what it lacks now', () => {
  setActivePinia(createPinia())
  localStorage.clear()
  const game = useGame()
  for (const earned of [medal(1, 'debut', 1), medal(2, 'speaker', 1), medal(3, 'debut', 2)]) game.pushWaitMedalArr(earned)
  // Medal 3 shares its picture with medal 1, so 1 moves to overMedalArr unseen and 3 joins at the
  // end.
  expect(game.waitMedalArr.map(({ id }) => id)).toEqual([2, 3])
  expect(game.overMedalArr).toEqual(['1'])
  game.pushWaitMedalArr({ ...medal(2, 'speaker', 1), surplus_num: 7 })
  expect(game.waitMedalArr.map(({ surplus_num }) => surplus_num)).toEqual([7, 1])
})
