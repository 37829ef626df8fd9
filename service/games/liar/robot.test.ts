/*
 * Plays 80 games for each recipe, all drawing from one seeded source, and requires that seat 0
 * wins fewer than half of them.
 */
import { expect, it } from 'vitest'
import { playOut } from '../../../tests/unit/playout'
import { recipes } from '../../../tests/unit/recipes'
import { dice } from '../chance'

it.each(recipes)('a player who is $name can be beaten', ({ game }) => {
  const random = dice({ seed: 0.3 })
  const games = Array.from({ length: 80 }, () => playOut(game, [0, 1, 2, 3], random))
  expect(games.filter((end) => game.outcome!(end).endings[0]!.won).length / games.length).toBeLessThan(0.5)
})
