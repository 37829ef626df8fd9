// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, ref } from 'vue'
import * as API from '@/api'
import { connected, listening } from '@/connection'
import { pageKey } from '@/page'
import { useDialogue } from '@/store/dialogue'
import type { ChatMessage, Conversation } from '../../../protocol/records'
import { followedInvitation, hearTalk, refreshTalks } from './talks'
import { useTalk } from './useTalk'

const [ME, FRIEND, OTHER] = [100_001, 100_002, 100_003]
const message = (id: number, user_id = FRIEND) => ({ id, user_id, content: String(id), msg_type: 1 }) as ChatMessage
const talkWith = (receiver_id: number, unread_num = 0) => ({ id: receiver_id, receiver_id, unread_num, name: '小鹿' }) as Conversation
/**
 * A push, handed straight to hearTalk. Its row with one unread replaces the row that the talk had,
 * and its id stays the last heard one in talks.ts, even into the next test.
 */
const hear = (from: number, id: number) =>
  hearTalk({ sender_id: from, receiver_id: ME, data: [message(id, from)], talk: talkWith(from, 1) })

/** What the service holds: all ids up to this one. */
let newest = 0
const answer = <T>(data: T) => ({ code: 200, message: '', data })
const setUp = () => ({
  records: vi.spyOn(API.chat, 'ServeTalkRecords').mockImplementation(async ({ record_id }) => {
    // Id 0 asks for the newest rows, another id for those before it. With newest at 20 the first
    // page is 20 down to 6; asking before 6 gives 5 down to 1, fewer than 15, so the beginning is
    // reached.
    const last = record_id ? record_id - 1 : newest
    const rows = Array.from({ length: Math.min(15, last) }, (_, at) => message(last - at))
    return answer({ rows, record_id: rows.at(-1)?.id ?? record_id, limit: 15 })
  }),
  send: vi.spyOn(API.chat, 'getSendUserChat').mockImplementation(async () => answer(message(++newest, ME))),
  read: vi.spyOn(API.chat, 'clearUnread').mockResolvedValue(answer({})),
  list: vi.spyOn(API.chat, 'serveGetTalkList').mockResolvedValue(answer([talkWith(FRIEND, 2), talkWith(OTHER, 3)])),
})
let api: ReturnType<typeof setUp>

/**
 * useTalk ties its clean-up to the scope it is called in, so it runs in the setup of a small app,
 * and close ends that scope by unmounting.
 */
function openTalk(other = FRIEND) {
  let talk!: ReturnType<typeof useTalk>
  const app = createApp({ setup: () => ((talk = useTalk(other)), () => null) })
  app.provide(pageKey, { onTop: ref(true), layers: ref(null), route: {} as never })
  app.mount(document.createElement('div'))
  return { talk, close: () => app.unmount() }
}
const soon = () => new Promise((next) => setTimeout(next, 5))
const ids = ({ messages }: ReturnType<typeof useTalk>) => messages.value.map(({ id }) => id)

beforeEach(async () => {
  localStorage.clear()
  // Without a uid, tellRead sends nothing and the counts of read calls below would stay at zero.
  localStorage.setItem('uid', '"me"')
  setActivePinia(createPinia())
  api = setUp()
  newest = 20
  // Needs the stubs from setUp. Both talks then have a row, so opening one doesn't ask createChat,
  // which has no stub here.
  await refreshTalks()
})
afterEach(() => vi.restoreAllMocks())

it('the badge is the sum of the bubbles, and what arrives in an open talk is read', async () => {
  expect(useDialogue().unread).toBe(5)
  const { close } = openTalk()
  expect(useDialogue().unread).toBe(3)
  hear(FRIEND, 21)
  hear(OTHER, 22)
  expect(useDialogue().records.map(({ receiver_id, unread_num }) => [receiver_id, unread_num])).toEqual([
    [OTHER, 1],
    [FRIEND, 0],
  ])
  close()
  // One call for looking at the talk, one for looking away.
  expect(api.read).toHaveBeenCalledTimes(2)
  hear(FRIEND, 23)
  expect(useDialogue().unread).toBe(2)
})

it('an invitation that was followed from its banner is read, unless more waits in its talk', () => {
  hear(FRIEND, 21)
  followedInvitation(OTHER)
  // The push left the friend's talk at 1 beside the other's 3. As 3 isn't 1, following the other's
  // invitation changed nothing.
  expect(useDialogue().unread).toBe(4)
  followedInvitation(FRIEND)
  expect([useDialogue().unread, api.read.mock.calls]).toEqual([3, [[{ receiver_id: FRIEND }]]])
})

it('reads back to the beginning, each message once', async () => {
  const { talk, close } = openTalk()
  await soon()
  hear(FRIEND, 21)
  // The second call finds the first one still loading and returns, so 5 to 1 are fetched once and
  // join 6 to 21.
  await Promise.all([talk.older(), talk.older()])
  expect([ids(talk), talk.ended.value]).toEqual([Array.from({ length: 21 }, (_, at) => at + 1), true])
  close()
})

it('after a long absence the talk begins anew from the newest, without a gap', async () => {
  listening.value = false
  const { talk, close } = openTalk()
  await soon()
  newest = 49
  talk.form.text = '在吗'
  // The reply puts the own message 50 into the list, but loaded stays at 20. The next load
  // therefore notices that 50 down to 36 doesn't reach back, and drops 6 to 20 rather than hide
  // the gap.
  await talk.say()
  listening.value = true
  await soon()
  expect([ids(talk)[0], ids(talk).at(-1), talk.ended.value]).toEqual([36, 50, false])
  newest = 52
  listening.value = false
  await soon()
  listening.value = true
  await soon()
  // This time 52 down to 38 reaches back to 50, so 36 and 37 stay: 36 to 52 makes 17.
  expect(ids(talk)).toHaveLength(17)
  close()
})

it('a page that was lost comes by itself, and hides no gap', async () => {
  listening.value = true
  const { talk, close } = openTalk()
  await soon()
  const back = async () => {
    connected.value = false
    await soon()
    connected.value = true
    await soon()
  }
  api.records.mockRejectedValueOnce(new Error('offline'))
  // The failed read sets wantsOlder, which fetches 5 to 1 again once the connection is back.
  await talk.older()
  await back()
  expect(ids(talk)).toHaveLength(20)

  listening.value = false
  await soon()
  newest = 49
  api.records.mockRejectedValueOnce(new Error('offline'))
  listening.value = true
  await soon()
  // The push makes 50 the last heard id, but the load that failed has kept its older edge in
  // wanted. Measured against 50, the next page would pass as whole and the gap below 36 would go
  // unseen.
  hear(FRIEND, ++newest)
  await back()
  expect([ids(talk)[0], ids(talk).at(-1)]).toEqual([36, 50])
  close()
})

it('a line that got no answer stays, also for the next visit, and goes out again as the same one', async () => {
  api.send.mockRejectedValueOnce(new Error('offline'))
  const first = openTalk()
  first.talk.form.text = '在吗'
  await first.talk.say()
  await soon()
  first.close()
  const { talk, close } = openTalk()
  expect(talk.form.text).toBe('在吗')
  // The first try left its id beside the text, so this one reuses it, and the second call stops at
  // the sending flag: two requests in all, one id.
  await Promise.all([talk.say(), talk.say()])
  const sent = api.send.mock.calls.map(([{ requestId }]) => requestId)
  expect([sent.length, new Set(sent).size, talk.form.text, ids(talk).at(-1)]).toEqual([2, 1, '', 21])
  talk.form.text = '在吗'
  await talk.say()
  // A reply clears the kept id, so the same words written again count as a new message.
  expect(api.send.mock.calls.at(-1)![0].requestId).not.toBe(sent[0])
  close()
})

it('a late page of a closed talk is dropped', async () => {
  const { close } = openTalk()
  // Closed while the first read is unanswered: gone is set by then, so read gives nothing and load
  // returns before it writes.
  close()
  useDialogue().$reset()
  await soon()
  expect(useDialogue().chatList).toEqual({})
})
