/*
 * Plays whole games with robots in all seats, the storyteller's included, and looks at how they
 * end. The games are random, so most checks repeat them, and what was said or dealt is gathered
 * through the callbacks of the playout.
 */
import { describe, expect, it } from 'vitest'
import '../../../operations'
import { NOBODY_WON } from '../../../../protocol/games/drovask'
import { chosen } from '../../../catalogue/chosen'
import { roleOf } from '../../../catalogue/roles'
import { sharedEditions } from '../../../catalogue/editions'
import { playOut } from '../../../../tests/unit/playout'
import { GLUTTON, SCARLET } from '../../town/roles'
import { isUnread } from '../../town/rulebook'
import { STORYTELLER } from '../../town/town'
import type { ToldTown } from '../state'
import { storyteller } from '..'

/** A game of robots with these roles, and all states on its way. */
function play(roles: number[], players: number) {
  const states: ToldTown[] = []
  playOut(storyteller, [...Array(players).keys(), STORYTELLER], Math.random, (state) => void states.push(state), undefined, {
    roles: String(roles),
  })
  return states
}

it('whoever follows a demon becomes the one that fell', () => {
  for (let time = 0; time < 10; time++) {
    // Gathers the roles of all players in all states, so a role that somebody took over on the way
    // shows up too.
    const dealt = play([GLUTTON, SCARLET, 7, 9, 13, 14, 15, 16, 17], 7).flatMap(({ players }) =>
      Object.values(players).map(({ role }) => role),
    )
    expect(dealt).toContain(GLUTTON)
    // This role isn't among those given, so it could appear only if the heir became some other
    // demon than the one that fell.
    expect(dealt).not.toContain(1)
  }
})

// In the first row the drunk, role 6, is drawn with all three townsfolk, which leaves no disguise.
// In the second, five roles can't serve six players.
it.each([
  ['the drunk finds nobody to be', [1, 3, 13, 14, 15, 6], 6],
  ['there are too few roles', [1, 3, 13, 14, 15], 6],
])('a story ends where %s, and everybody hears why', (_why, roles, players) => {
  const said: string[] = []
  const end = playOut(storyteller, [...Array(players).keys(), STORYTELLER], Math.random, undefined, (_seat, text) => void said.push(text), {
    roles: String(roles),
  })
  // Compares the whole list, so the reason must be said exactly once and nothing else besides.
  expect([end.result, said]).toEqual([NOBODY_WON, ['这个剧本的角色不够这么多人玩，请换一个剧本']])
})

/** What players made, in the hands of robots. */
const editions = (await sharedEditions('', { page: 1, size: 10, whose: 'all', keywords: '', hot: false })).rows

describe.each(editions)('“$name”', (edition) => {
  it('is played to its end, and nobody sits helpless with a strange card', () => {
    const said: string[] = []
    // Roles dealt in any of the games that stand in no book but wake in the first night.
    const strange = new Set<number>()
    // A role counts as heard when some whisper to the storyteller names it, as the question of a
    // puzzled robot does.
    const unheard = () => [...strange].filter((role) => !said.some((text) => text.includes(roleOf(role)!.name)))
    // A night may be over before each of them had a turn, but not every night.
    for (let time = 0; time < 6 || (unheard().length && time < 60); time++) {
      let dealt: ToldTown | undefined
      // Keeps just what was whispered to the storyteller; talk at the table has no receiver.
      const listen = (_seat: number, text: string, to?: number) => void (to === STORYTELLER && said.push(text))
      const end = playOut(
        storyteller,
        [...Array(edition.max_player).keys(), STORYTELLER],
        Math.random,
        (state) => (dealt = state),
        listen,
        chosen(edition),
      )
      // One of the two sides must win. A game given up for want of roles would fail here.
      expect([1, 2]).toContain(end.result)
      for (const { role } of Object.values(dealt!.players)) if (isUnread(role) && roleOf(role)!.own!.wakes.first) strange.add(role)
    }
    expect(unheard()).toEqual([])
  })
})
