/*
 * Checks that a picture whose writing fails halfway leaves no file behind, with writeFile replaced
 * by one that fails.
 */
import type * as files from 'node:fs/promises'
import { readdirSync } from 'node:fs'
import { dirname } from 'node:path'
import { expect, it, vi } from 'vitest'
import { kindOf } from './pictures'
import { keepPicture, pathOf } from './store'

vi.mock('node:fs/promises', async (original) => {
  const real = await original<typeof files>()
  return {
    ...real,
    async writeFile(path: string, bytes: Buffer) {
      // Of the 1000 bytes, 500 reach the real folder, so there is something to clear away.
      await real.writeFile(path, bytes.subarray(0, bytes.length / 2))
      throw new Error('The disk is full')
    },
  }
})

it('leaves no half of a picture on a disk that is full', async () => {
  const picture = Buffer.from('ffd8ff'.padEnd(2000, '0'), 'hex')
  await expect(keepPicture('me', 'me', kindOf(picture)!, picture)).rejects.toThrow('full')
  expect(readdirSync(dirname(pathOf('1_me.jpg')!))).toEqual([])
})
