/*
 * Compares the sound files on disk with the names in the tables, and keeps each file and their sum
 * within a size limit.
 */
import { existsSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { folders, place } from './tables/index.ts'

const named = Object.entries(folders).flatMap(([folder, cues]) => Object.keys(cues).map((name) => join(place(folder), name)))

test('the tables name every sound file, and only those', () => {
  const there = Object.keys(folders).flatMap((folder) =>
    readdirSync(place(folder))
      .filter((name) => /\.(mp3|wav)$/.test(name))
      .map((name) => join(place(folder), name)),
  )
  // Folders and tables may list names in different orders, so both sides are sorted.
  expect(there.sort()).toEqual([...named].sort())
})

test('sounds stay small: phones fetch most of them before the first game', () => {
  // `statSync` throws on an absent file; the test above reports those.
  const sizes = named.filter(existsSync).map((path) => statSync(path).size)
  expect(Math.max(...sizes)).toBeLessThan(100_000)
  expect(sizes.reduce((sum, size) => sum + size, 0)).toBeLessThan(2_600_000)
})
