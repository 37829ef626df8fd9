/*
 * Plays whole stories in which the storyteller obeys nightCourse at night instead of his own
 * robot, and checks that no night drags on. Everybody else, and the storyteller in other phases,
 * is still led by dravel.robot. The lengths of the nights gather in an array that the test hands
 * in.
 */
import { afterEach, expect, it, vi } from 'vitest'
import '../../operations'
import { chosen } from '../../catalogue/chosen'
import { official } from '../../catalogue/editions'
import { sharedEditions } from '../../catalogue/shelf'
import { playOut } from '../../../tests/unit/playout'
import { dice } from '../chance'
import type { Game, Moment } from '../game'
import { STORYTELLER } from '../town/town'
import { dravel } from '.'
import { nightCourse } from './nightCourse'
import { nightNews } from './nightNews'
import { NIGHT } from './phases'
import type { Dravel } from './state'

afterEach(() => void vi.restoreAllMocks())

/** Does what the lit key of the night says, and notes how many seconds each night lasts. */
function followKeys(lasted: number[]): Game<Dravel>['robot'] {
  return (state, seat, moment, memory) => {
    // Code that reads Date.now gets the time of the story, not of the machine.
    vi.spyOn(Date, 'now').mockReturnValue(moment.now)
    if (seat !== STORYTELLER || state.status !== NIGHT) return dravel.robot(state, seat, moment, memory)
    const { deeds, news, waits } = nightCourse(state, memory, moment)
    // Deeds come before news, as nightCourse does it: once they are settled, the news can tell
    // what came of them.
    if (deeds) return { name: 'settle', given: { choices: deeds.choices } }
    // Lines that come without words get some, so none goes out empty.
    const lines = nightNews(state, memory).map((line) => ({ ...line, text: line.text || '记下了' }))
    if (news) return { name: 'inform', given: { news: JSON.stringify(lines) } }
    if (waits) return undefined
    // Reached when nothing is left to do; since is when the night began, in milliseconds.
    lasted.push((moment.now - state.since) / 1000)
    return { name: 'switch', given: {} }
  }
}

it('whoever follows the lit key comes through every night, also with roles that players wrote', async () => {
  const { rows } = await sharedEditions('', { page: 1, size: 5, whose: 'all', keywords: '', hot: false })
  for (const edition of [official[0]!, ...rows]) {
    const lasted: number[] = []
    const options: Moment['options'] = chosen(edition)
    playOut(
      { ...dravel, robot: followKeys(lasted) },
      [...Array(8).keys(), STORYTELLER],
      dice({ seed: 0.4 }, edition.id),
      undefined,
      undefined,
      options,
    )
    expect(Math.max(...lasted), edition.name).toBeLessThan(40)
  }
})
