/*
 * Runs the red-dot store against a frozen clock: dots go in through `updateRedDotEvent`, and the
 * tests read them back through `showRedDot` or `items`. Where dots are cleared, spies stand in for
 * the service.
 */
import '../../tests/unit/browser'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import * as API from '@/api'
import type { RedDotItem } from '../../protocol/records'
import { dots, useNotification } from './notification'

/**
 * In seconds, as `disable_time` is; the fake clock takes milliseconds, hence the `* 1000` wherever
 * it is set.
 */
const NOW = 1_000_000
/**
 * By default a dot names no single thing and, with a `disable_time` of 0, never runs out.
 */
const dot = (id: number, type: number, relation_ids = '', disable_time = 0): RedDotItem => ({
  id,
  type,
  user_id: 10001,
  relation_ids,
  disable_time,
})

describe('red dots', () => {
  beforeEach(() => {
    setActivePinia(createPinia())
    vi.restoreAllMocks()
    vi.useFakeTimers({ now: NOW * 1000 })
  })

  it('marks a feature, and one thing of it by any of its ids', () => {
    const { updateRedDotEvent, showRedDot } = useNotification()
    updateRedDotEvent({ data: [dot(1, dots.editions, '12, 17')] })
    expect(showRedDot(dots.editions)).toBe(true)
    expect(showRedDot(dots.editions, 17)).toBe(true)
    expect(showRedDot(dots.editions, '12')).toBe(true)
    // Ids match whole: 1 is not found, though 12 and 17 both start with it.
    expect(showRedDot(dots.editions, 1)).toBe(false)
    expect(showRedDot(dots.roles)).toBe(false)
  })

  it('forgets what has run out, and keeps what never does', () => {
    const store = useNotification()
    // Dot 3 ends at exactly `NOW` and no longer shows: the end itself is already too late.
    store.updateRedDotEvent({ data: [dot(1, dots.tasks, '5', NOW + 10), dot(2, dots.tasks, '6'), dot(3, dots.shop, '', NOW)] })
    expect(store.showRedDot(dots.shop)).toBe(false)
    // Moving the clock fires no timers, so `tick` is called by hand. Dot 1 runs out at this
    // second; dot 2 keeps the feature marked.
    vi.setSystemTime((NOW + 10) * 1000)
    store.tick()
    expect(store.showRedDot(dots.tasks, 5)).toBe(false)
    expect(store.showRedDot(dots.tasks)).toBe(true)
  })

  it('lists a dot once that arrives twice', () => {
    const store = useNotification()
    for (const _ of [1, 2]) store.updateRedDotEvent({ data: [dot(1, dots.tasks)] })
    expect(store.items).toHaveLength(1)
  })

  it('clears only what was looked at, and takes over what the service then says', async () => {
    const clear = vi.spyOn(API.notification, 'clearRedDot').mockResolvedValue({ error: { errno: 200, errmsg: '', usermsg: '' } })
    vi.spyOn(API.notification, 'getAllRedDot').mockResolvedValue({ code: 200, message: '', data: [dot(2, dots.banners, '8')] })
    const store = useNotification()
    store.updateRedDotEvent({ data: [dot(1, dots.banners, '7'), dot(2, dots.banners, '8')] })

    await store.clearRedDot({ type: dots.banners, id: 9 })
    expect(clear).not.toHaveBeenCalled()
    await store.clearRedDot({ type: dots.banners, id: 7 })
    // The request carries the dot's own id, 1, not the 7 that was looked at.
    expect(clear.mock.calls).toEqual([[{ id: 1 }]])
    expect([7, 8].map((id) => store.showRedDot(dots.banners, id))).toEqual([false, true])
  })

  it('keeps the dots when the service refuses', async () => {
    // The refusal is an answer with an `errno`, not a rejected promise.
    vi.spyOn(API.notification, 'clearRedDot').mockResolvedValue({ error: { errno: 500, errmsg: '', usermsg: '' } })
    const store = useNotification()
    store.updateRedDotEvent({ data: [dot(1, dots.banners, '7')] })
    await store.clearRedDot({ type: dots.banners })
    expect(store.showRedDot(dots.banners)).toBe(true)
  })
})
