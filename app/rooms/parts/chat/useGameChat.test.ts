// @vitest-environment happy-dom
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import * as API from '@/api'
import { shownToast } from '@/components/kit/toast'
import { sampleStatus } from '../../../../tests/unit/sample'
import { useMyGame } from '@/store/my_game'
import type { GameLine, GamePartner } from '../../../../protocol/endpoints/chat'
import { firstPartner, unreadOf, withSeat } from './chat'
import { hear } from './heard'
import { useGameChat } from './useGameChat'

vi.mock('@/rooms/session/page', () => ({ openRoomPage: vi.fn(), closeRoomPage: vi.fn() }))

const answer = <T>(data: T, code = 200, message = '') => ({ code, message, data })
/**
 * The receiver is one more than the seat, so seat 15 is written to as 16. That is the number the
 * expected calls to send contain.
 */
const partner = (seat: number, unread_num = 0): GamePartner => ({
  seq_id: seat,
  receiver_id: seat + 1,
  talk_type: 1,
  unread_num,
  msg_text: '',
})
const line = (content: string, id: number): GameLine => ({ id, user_id: 7, avatar: '', content })
/**
 * Ids fall from the first text to the last, newest first, because loadTalk takes the id of the
 * first row as the newest. With '二', '一' the ids are 2 and 1, and the talk shows them the other
 * way round, oldest first.
 */
const said = (...texts: string[]) => answer({ rows: texts.map((text, at) => line(text, texts.length - at)) })

const setUp = () => ({
  list: vi.spyOn(API.gameB, 'game_realList').mockResolvedValue(answer([partner(15, 1), partner(0)])),
  records: vi.spyOn(API.chat, 'getGameChatRecords').mockResolvedValue(said('二', '一')),
  read: vi.spyOn(API.chat, 'setGameChatRead').mockResolvedValue(answer(undefined)),
  send: vi.spyOn(API.chat, 'sendGameChatMessage').mockImplementation(async ({ text }) => answer(line(text, 9))),
})
let api: ReturnType<typeof setUp>
let scope: EffectScope
let chat: ReturnType<typeof useGameChat>
/**
 * Moves the fake clock by nothing, which still runs timers that are due and lets pending promises
 * settle. No part of the second between two messages passes.
 */
const soon = () => vi.advanceTimersByTimeAsync(0)
const texts = () => chat.talk.value.map(({ content }) => content)

// The order matters: useGameChat watches the store immediately and asks for partners at once, so
// the spies, the active Pinia and the running game have to be there first. The scope stands in for
// a component and gives onScopeDispose something to belong to.
beforeEach(async () => {
  vi.restoreAllMocks()
  vi.useFakeTimers()
  setActivePinia(createPinia())
  api = setUp()
  useMyGame().$patch({ gameName: 'game_dvn', gameId: 70 })
  useMyGame().applyStatus(sampleStatus({ game: { status: 14_000 } }))
  scope = effectScope()
  chat = scope.run(() => useGameChat({ partners: (gId) => API.gameB.game_realList({ gId }) }))!
  await soon()
})
// Stopping the scope takes this chat out of the listeners in heard.ts. They are shared by the
// whole module, so a chat left there would hear the lines pushed in later tests.
afterEach(() => {
  scope.stop()
  vi.useRealTimers()
})

it('counts what is unread while closed, and what is open is read', async () => {
  expect(chat.unread.value[0]).toBe(1)
  chat.select(chat.partners.value[0])
  await soon()
  expect([chat.unread.value[0], texts(), api.read.mock.calls.length]).toEqual([0, ['一', '二'], 1])
})

/**
 * Game 70 is the one in the store; a line for another game would be dropped as past. The writer is
 * user 7, who is not the player, so each pushed line counts as unread.
 */
const push = (seat: number, text: string, id: number) => hear({ gId: 70, receiver_id: seat + 1, talk_type: 1, data: [line(text, id)] })
it('a pushed line is there without a question, once, and read where its conversation is open', async () => {
  push(0, '在吗', 5)
  // Seat 15 had one unread line and seat 0 now has one as well, which makes 2. The newest is seat
  // 0 because unreadOf takes the last partner in the list with unread lines.
  expect(chat.unread.value).toEqual([2, expect.objectContaining({ seq_id: 0, msg_text: '在吗' })])
  chat.select(chat.partners.value[0])
  await soon()
  // The same id comes twice and is merged into one line. The conversation is open, so its count
  // stays 0 and the one unread line left is that of seat 0. The list was not asked for again.
  for (let time = 0; time < 2; time++) push(15, '三', 6)
  expect([texts(), chat.unread.value[0], api.list.mock.calls.length, api.read.mock.calls.length]).toEqual([['一', '二', '三'], 1, 1, 1])
  // Lines that came into the open conversation are reported as read only when it closes, hence the
  // second call.
  chat.select(undefined)
  await soon()
  expect(api.read).toHaveBeenCalledTimes(2)
})

it('by day there are more people to write to', async () => {
  api.list.mockResolvedValueOnce(answer([partner(15), partner(0), partner(3)]))
  useMyGame().applyStatus(sampleStatus({ game: { status: 7000 } }))
  await soon()
  expect(chat.partners.value).toHaveLength(3)
})

it('a late reply does not put one conversation into another', async () => {
  let late!: (reply: ReturnType<typeof said>) => void
  // The first request hangs until `late` is called. By then seat 0 is chosen, so loadTalk finds
  // that its partner is no longer the chosen one and drops the rows.
  api.records.mockReturnValueOnce(new Promise((done) => (late = done)))
  chat.select(chat.partners.value[0])
  api.records.mockResolvedValueOnce(said('给0号'))
  chat.select(chat.partners.value[1])
  await soon()
  late(said('给说书人'))
  await soon()
  expect(texts()).toEqual(['给0号'])
})

it('what was not sent stays in the line, and belongs to its partner', async () => {
  chat.select(chat.partners.value[0])
  chat.draft.value = '3号'
  api.send.mockResolvedValueOnce(answer(undefined, 500, '现在不能私聊'))
  // say() goes through pause, which runs on the fake clock, so the clock has to move while the
  // message is on its way. The refusal leaves `accepted` untouched, and the next attempt need not
  // wait a second.
  await Promise.all([chat.send(), soon()])
  expect([chat.draft.value, shownToast.value?.text]).toEqual(['3号', '现在不能私聊'])
  chat.select(chat.partners.value[1])
  expect(chat.draft.value).toBe('')
  chat.select(chat.partners.value[0])
  await Promise.all([chat.send(), soon()])
  expect([chat.draft.value, api.send.mock.calls.map(([{ receiver_id, text }]) => [receiver_id, text])]).toEqual([
    '',
    [
      [16, '3号'],
      [16, '3号'],
    ],
  ])
})

it('a second message waits until a second has passed', async () => {
  chat.select(chat.partners.value[0])
  chat.draft.value = '3号'
  await Promise.all([chat.send(), soon()])
  chat.draft.value = '5号'
  const second = chat.send()
  // The first message was accepted at this same fake moment, so the second waits the full 1000 ms:
  // nothing is sent after 900, and it goes out with the last 100.
  await vi.advanceTimersByTimeAsync(900)
  expect(api.send).toHaveBeenCalledTimes(1)
  await vi.advanceTimersByTimeAsync(100)
  await second
  expect(api.send).toHaveBeenCalledTimes(2)
})

// Seat 0 is a real request, not a missing one, and a seat that nobody in the list has gives
// undefined rather than another partner.
it('opens on the seat that was asked for, else on who wrote, else on the first', () => {
  const partners = [partner(15), partner(0, 2), partner(3, 1)]
  expect(
    [firstPartner(partners, 0), firstPartner(partners), firstPartner([partner(15)]), firstPartner(partners, 9)].map(
      (found) => found?.seq_id,
    ),
  ).toEqual([0, 0, 15, undefined])
  expect(unreadOf(partners)).toEqual([3, partners[2]])
  expect([withSeat('', 2), withSeat('3号', 4), withSeat('我选', 0)]).toEqual(['3号', '3号、5号', '我选1号'])
})
