/*
 * Lets robots play six random games of each edition on the first page of the shelf, up to ten
 * editions. Every game must end with a winning side, and what is said to the storyteller is
 * collected to check the unusual roles.
 */
import { describe, expect, it } from 'vitest'
import '../../../operations'
import { chosen } from '../../../catalogue/editions'
import { roleOf } from '../../../catalogue/roles'
import { sharedEditions } from '../../../catalogue/shelf'
import { playOut } from '../../playout'
import { isUnread } from '../../town/rulebook'
import { STORYTELLER } from '../../town/town'
import type { Dravel } from '../state'
import { dravel } from '..'

/** What players made, in the hands of robots. */
const editions = sharedEditions('', { page: 1, size: 10, whose: 'all', keywords: '', hot: false }).rows

describe.each(editions)('“$name”', (edition) => {
  it('is played to its end, and nobody sits helpless with a strange card', () => {
    // Chance is real here, so a failure may not come back on the next run.
    for (let time = 0; time < 6; time++) {
      const said: string[] = []
      let dealt: Dravel | undefined
      const listen = (_seat: number, text: string, to?: number) => void (to === STORYTELLER && said.push(text))
      const end = playOut(dravel, [...Array(edition.max_player).keys(), STORYTELLER], Math.random, (state) => (dealt = state), listen, chosen(edition))
      // A result of 3, where nobody won, fails as well.
      expect([1, 2]).toContain(end.result)
      // Only unread roles that wake on the first night count; a deal without them checks nothing
      // further.
      const strange = Object.values(dealt!.players).map(({ role }) => role).filter((role) => isUnread(role) && roleOf(role)!.own!.wakes.first)
      for (const role of strange) expect(said.some((text) => text.includes(roleOf(role)!.name))).toBe(true)
    }
  })
})
