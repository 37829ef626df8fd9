/*
 * Checks where the back action of a phone-binding code leads, with navigation mocked so that the
 * address can be read.
 */
import '../../../../tests/unit/browser'
import { expect, it, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { codeKind } from './codeKinds'

const relaunch = vi.hoisted(() => vi.fn())
vi.mock('@/navigation', () => ({ relaunch, back: vi.fn() }))

it.each([
  ['signing in', undefined, '/pages/users/login/getPhone?type=wx'],
  ['leaving', 'leaving', '/pages/users/login/getPhone?type=wx&from=leaving'],
])('leads back from a code to the number, which knows that it was asked for while %s', (_when, from, page) => {
  // codeKind answers undefined without an address, and for 'wx' that address is the stored phone.
  storage.set('phone', '13900000000')
  codeKind('wx', '', from)!.back()
  expect(relaunch).toHaveBeenLastCalledWith(page)
})
