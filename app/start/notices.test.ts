/*
 * Feeds notices to receive() and looks at what they change in the stores, the phone's
 * notifications or the session. Globals and mocks are in place before the dynamic imports, because
 * modules may read them while loading. Before each test a player is signed in through the map
 * behind localStorage, and a new pinia empties the stores. hear() wraps the content in an envelope
 * with code 200, which its last argument can override.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import type { SocketEnvelope, SocketEvent } from '../../protocol/socket'

const kept = vi.hoisted(() => new Map<string, string>())
vi.hoisted(() => {
  vi.stubGlobal('location', { origin: 'http://here', host: 'here' })
  vi.stubGlobal('navigator', { userAgent: '', language: '' })
  vi.stubGlobal('screen', {})
  vi.stubGlobal('document', { visibilityState: 'visible', createElement: () => ({}) })
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
    removeItem: (key: string) => kept.delete(key),
  })
})
const session = vi.hoisted(() => ({ endSession: vi.fn() }))
vi.mock('@/session', () => session)
vi.mock('@/socket', () => ({ socket: { close: vi.fn() } }))
vi.mock('@/navigation', () => ({}))
const show = vi.hoisted(() => vi.fn())
vi.mock('@/platform/notifications', () => ({ notifications: { show } }))
const refreshFamily = vi.hoisted(() => vi.fn())
vi.mock('@/components/family/useFamilyRefresh', () => ({ useFamilyRefresh: () => refreshFamily }))

const { useActivity } = await import('@/store/activity')
const { useGame } = await import('@/store/game')
const { useModalManager } = await import('@/store/modal_manager')
const { useNotification } = await import('@/store/notification')
const { useUser } = await import('@/store/user')
const { receive } = await import('./notices')

const hear = (event: SocketEvent, content: unknown, more: object = {}) => receive({ event, content, code: 200, ...more } as SocketEnvelope)
const dot = { id: 1, type: 3, user_id: 1, relation_ids: '', disable_time: 0 }

beforeEach(() => {
  kept.clear()
  // Stored values are JSON text, hence the quotes within the quotes.
  kept.set('uid', '"me"')
  kept.set('userInfo', JSON.stringify({ userBase: { korvaneId: 10_001 } }))
  setActivePinia(createPinia())
})

// The third column is a function because a store must be asked for after beforeEach has set the
// new pinia. For the percentages, 49 of 50 gives 98, while 50 of 50 and 0 of 0 give 0, since
// percent() counts only as long as done is below all. A LoginNotice of type 8 hands on its
// notice_data alone, one of type 2 the whole list.
it.each<[SocketEvent, unknown, () => unknown, unknown]>([
  ['BonusNotice', [{ id: 1 }], () => useUser().winningPrizesList, [{ id: 1, rType: 'win' }]],
  ['RegBonusNotice', [{ id: 2 }], () => useUser().winningPrizesList, [{ id: 2, rType: 'reg' }]],
  ['MedalNotice', [{ id: 5 }, { id: 5 }], () => useGame().waitMedalArr, [{ id: 5 }]],
  ['redDotEvent', [dot], () => useNotification().items, [dot]],
  ['uploadPercent', { successCount: 49, totalCount: 50 }, () => useActivity().json_upload_percent, 98],
  ['uploadPercent', { successCount: 50, totalCount: 50 }, () => useActivity().json_upload_percent, 0],
  ['uploadPercent', { successCount: 0, totalCount: 0 }, () => useActivity().json_upload_percent, 0],
  ['Warning', [{ title: 'a', content: 'b' }], () => useModalManager().getModalData('importantNotice'), { title: 'a', content: 'b' }],
  ['LoginNotice', [{ notice_type: 8, notice_data: { days: 1 } }], () => useModalManager().getModalData('signInReward'), { days: 1 }],
  ['LoginNotice', [{ notice_type: 2 }], () => useModalManager().getModalData('initialTopUp'), [{ notice_type: 2 }]],
])('%s %j', async (event, content, read, result) => {
  await hear(event, content)
  expect(read()).toEqual(result)
})

it('shows nothing for a refused notice, an empty one, or a stranger', async () => {
  // Code 201 and the content 'ping' are stopped by the same check. Without a uid, receive()
  // returns before it gets that far.
  await hear('LoginNotice', [{ notice_type: 2 }], { code: 201 })
  await hear('redDotEvent', 'ping')
  kept.delete('uid')
  await hear('redDotEvent', [dot])
  expect(useModalManager().waiting).toEqual([])
  expect(useNotification().items).toEqual([])
})

/**
 * The conversation stays the same; user_id tells who wrote the message, and 10_001 is the player's
 * own number in userInfo.
 */
const talk = (user_id: number) => ({
  sender_id: 10_002,
  receiver_id: 10_001,
  data: [{ id: user_id, user_id, nickname: '小鹿', msg_type: 1, content: '来吗？' }],
  talk: { receiver_id: 10_002, unread_num: 1 },
})
it('has the phone speak for an app that is out of sight, but not of what the player wrote', async () => {
  await hear('event_talk', talk(10_002))
  expect(show).not.toHaveBeenCalled()
  vi.stubGlobal('document', { visibilityState: 'hidden' })
  await hear('event_talk', talk(10_001))
  await hear('event_talk', talk(10_002))
  // Put back before the expectation, so that a failure here doesn't leave the next tests with a
  // hidden document.
  vi.stubGlobal('document', { visibilityState: 'visible', createElement: () => ({}) })
  expect(show).toHaveBeenCalledExactlyOnceWith('小鹿', '来吗？')
})

it('greets once a day, however often the connection comes back', async () => {
  const greeting = [{ notice_type: 3 }]
  await hear('LoginNotice', greeting)
  // The popup has to be closed first, or the last check couldn't tell a second greeting from the
  // one still open.
  useModalManager().closeModal('groupoid')
  await hear('LoginNotice', greeting)
  expect(useModalManager().currentModal.show).toBe(false)
})

it('signs out whoever signed in elsewhere, known or not', async () => {
  vi.useFakeTimers()
  // 'loginout' is handled ahead of the uid check, so it works with empty storage too.
  kept.clear()
  await hear('loginout', {})
  // receive() doesn't wait for signedOut(), so this returns while leave() still pauses for READ,
  // 1500 ms.
  expect(session.endSession).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1500)
  expect(session.endSession).toHaveBeenCalledOnce()
  vi.useRealTimers()
})

it('a family that takes somebody in is theirs at once, and the popup waits for the home page', async () => {
  await hear('joinFamilySuccess', [{ family_name: '守夜人' }])
  // The effect returns the promise of the refresh and receive() awaits it, so the call has been
  // made by now.
  expect(refreshFamily).toHaveBeenCalledOnce()
  expect(useModalManager().getModalData('joinFamily')).toEqual({ family_name: '守夜人' })
})
