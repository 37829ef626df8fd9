/*
 * Plays whole stories in which the storyteller's night moves come from nightCourse alone, and
 * expects a winner at the end of each. Outside the night the usual robot acts. At night, deeds are
 * settled first, then news is sent, and only when nothing is left to wait for does the night turn
 * to day.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { EVIL_WON, GOOD_WON, phase } from '../../../protocol/games/drovask'
import '../../operations'
import { chosen } from '../../catalogue/chosen'
import { official } from '../../catalogue/official'
import { sharedEditions } from '../../catalogue/editions'
import { playOut } from '../../../tests/unit/playout'
import { dice } from '../chance'
import type { Game } from '../game'
import { STORYTELLER } from '../town/town'
import { storyteller } from '.'
import { nightCourse } from './nightCourse'
import { nightNews } from './nightNews'
import type { ToldTown } from './state'

afterEach(() => void vi.restoreAllMocks())

/** Robots choose within seconds, and nobody waits longer for them. */
const LONGEST = 40_000

/** Does what the lit key of the night says. */
const followKeys: Game<ToldTown>['robot'] = (state, seat, moment, memory) => {
  // nightNews measures its patience by Date.now() while mayStillChoose goes by the moment, so both
  // clocks must show the same time, or the news would never stop or start waiting as the story
  // advances.
  vi.spyOn(Date, 'now').mockReturnValue(moment.now)
  if (seat !== STORYTELLER || state.status !== phase.night) return storyteller.robot(state, seat, moment, memory)
  const course = nightCourse(state, memory, moment)
  // A lit key that leads nowhere would keep the night going, so this names the course on which it
  // got stuck.
  if (moment.now - state.since > LONGEST) throw new Error(`The night does not end: ${JSON.stringify(course)}`)
  if (course.deeds) return { name: 'settle', given: { choices: course.deeds.choices } }
  const lines = nightNews(state, memory).map((line) => ({ ...line, text: line.text || '记下了' }))
  if (course.news) return { name: 'inform', given: { news: JSON.stringify(lines) } }
  return course.waits ? undefined : { name: 'switch', given: {} }
}

it('whoever follows the lit key comes through every night, also with roles that players wrote', async () => {
  const { rows } = await sharedEditions('', { page: 1, size: 5, whose: 'all', keywords: '', hot: false })
  const table = [...Array(8).keys(), STORYTELLER]
  for (const edition of [official[0]!, ...rows]) {
    const random = dice({ seed: 0.4 }, edition.id)
    const end = playOut({ ...storyteller, robot: followKeys }, table, random, undefined, undefined, chosen(edition))
    expect([GOOD_WON, EVIL_WON], edition.name).toContain(end.result)
  }
})
