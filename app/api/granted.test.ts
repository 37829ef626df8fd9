/*
 * Checks that `granted` passes on good replies of either host and toasts the reason for refusals.
 */
import '../../tests/unit/browser'
import { expect, it, vi } from 'vitest'

const toast = vi.fn()
vi.mock('@/components/kit/toast', () => ({ toast }))
/**
 * Loaded only now, because the mock's factory needs `toast` to be set.
 */
const { granted } = await import('./granted')

it.each([
  [{ error: { errno: 200 } }, true],
  [{ error: { errno: 201, usermsg: '加入成功' } }, true],
  [{ code: 200 }, true],
  [{ error: { errno: 500, usermsg: '不行' } }, '不行'],
  [{ code: 500, message: '' }, '操作失败，请重试'],
])('%j is granted, or says why not', async (reply, outcome) => {
  toast.mockClear()
  const given = await granted(Promise.resolve(reply as never))
  expect(given ? true : toast.mock.calls[0]?.[0]).toBe(outcome)
})
