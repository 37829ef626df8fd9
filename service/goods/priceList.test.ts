/*
 * Lists the files that each gift and each row of goods needs and looks for them on disk, so a row
 * added without its artwork fails here.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { gifts, goodsTable } from './priceList'

const moving = new Set(['entrance', 'effect', 'speak'])

test('everything on offer has its pictures and animations', () => {
  const files = [
    ...gifts.flatMap(({ picture, plays }) => [`gift/${picture}.svg`, ...(plays === undefined ? [] : [`svga/gift-${picture}.svga`])]),
    ...goodsTable.flatMap(({ picture, kind, moves }) => [
      ...(kind === 'room' ? [`goods/${picture}-night.svg`, `goods/${picture}-day.svg`] : [`goods/${picture}.svg`]),
      ...(moves || moving.has(kind) ? [`svga/${picture}.svga`] : []),
    ]),
  ]
  // Comparing with an empty list makes a failure name the missing files.
  expect(files.filter((file) => !existsSync(new URL(`../files/${file}`, import.meta.url)))).toEqual([])
})
