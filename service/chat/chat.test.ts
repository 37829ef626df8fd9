/*
 * Plays whole conversations between two players through the chat and game operations, then
 * compares what each side reads back. Both players are new for each test. Blocks, follows, coins
 * and uploads are set directly in the service, so only the messaging itself goes through a
 * player's call. The small helpers build on each other: one sends an operation to another player,
 * and those for writing, gifts and pages fill in its fields.
 */
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import type { Endpoint } from '../../protocol/endpoint'
import { chat } from '../../protocol/endpoints/chat'
import { game } from '../../protocol/endpoints/game'
import type { ChatMessage, Conversation } from '../../protocol/records'
import type { SocketEvents } from '../../protocol/socket'
import { changeAccount } from '../accounts/account'
import { setBlocked } from '../accounts/blocks'
import { follow } from '../accounts/follows'
import { row, rows, run } from '../database'
import { Player, server, sitDown } from '../../tests/unit/table'
import { book } from '../money/ledger'
import * as socket from '../socket'
import { eraseCleared } from './talks'

afterAll(() => server.close())

/**
 * Empty until `beforeEach` runs, so only test bodies and the helpers they call may use these two.
 */
let [me, friend] = [] as unknown as [Player, Player]
beforeEach(() => {
  me = new Player({ gId: 0 })
  friend = new Player({ gId: 0 })
})

type Reply<Out> = { code: number; says: string; data: Out }
/**
 * `given` is spread last, so it adds fields and could also replace `receiver_id` or `talk_type`.
 * Players are addressed by `korvaneId`, never by `uId`.
 */
const ask = <In, Out>(from: Player, operation: Endpoint<In, Out>, to: Player, given: object = {}) =>
  from.call(operation as Endpoint<object, Out>, { receiver_id: to.account.korvaneId, talk_type: 1, ...given }) as unknown as Promise<
    Reply<Out>
  >
const write = (from: Player, to: Player, text: string, requestId?: string) => ask(from, chat.getSendUserChat, to, { text, requestId })
const talks = (player: Player): Promise<Conversation[]> => player.read(chat.serveGetTalkList)
/**
 * A `record_id` of 0 asks for the newest page. The `record_id` in the answer is what the next call
 * passes to get the older one.
 */
const page = async (player: Player, other: Player, record_id = 0) => (await ask(player, chat.ServeTalkRecords, other, { record_id })).data
const texts = async (player: Player, other: Player) => (await page(player, other)).rows.map(({ content }) => content)

/** Writing is a task of the day, and its dot is for the writer alone. */
const besideDots = (calls: Parameters<typeof socket.tell>[]) => calls.filter(([, event]) => event !== 'redDotEvent')

it('carries a message to both phones, with the talk as it stands there now', async () => {
  // Makes everybody count as connected, so that what is told doesn't depend on a real socket.
  vi.spyOn(socket, 'hears').mockReturnValue(true)
  const tell = vi.spyOn(socket, 'tell')
  const { data } = await write(me, friend, ' 昨晚那局\n<b>你</b>也太会藏了 ')
  expect(data).toMatchObject({ content: '昨晚那局 <b>你</b>也太会藏了', user_id: me.account.korvaneId, send_status: 1, msg_type: 1 })
  const told = besideDots(tell.mock.calls).map(([uId, , content]) => {
    const { data: lines, talk } = content as SocketEvents['event_talk']
    return [uId, lines, talk.receiver_id, talk.unread_num] as unknown[]
  })
  // `told` was copied out of the spy beforehand, since restoring may clear the recorded calls.
  vi.restoreAllMocks()
  // The order counts: the writer is told first, with nothing unread, then the receiver with one
  // unread. In each talk `receiver_id` is the other person, so the two differ.
  expect(told).toEqual([
    [me.account.uId, [data], friend.account.korvaneId, 0],
    [friend.account.uId, [data], me.account.korvaneId, 1],
  ])
  // The first entry of each call is the `uId` it was addressed to, which no phone gets to see; it
  // is cut off before looking for a leak.
  expect(JSON.stringify([told.map(([, ...rest]) => rest), await talks(friend)])).not.toContain(me.account.uId)

  const [talk] = await talks(friend)
  expect(talk).toMatchObject({ msg_text: data.content, unread_num: 1, name: '玩家' })
  expect(talk!.updated_at).toMatch(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)
  await ask(friend, chat.clearUnread, me)
  expect((await talks(friend))[0]!.unread_num).toBe(0)
})

it('takes one sending once, however often its answer was lost', async () => {
  // Both are under way at once with the same `requestId`, so the second can't count on the first
  // having finished. The same words under 'b' are a new message, which leaves two in the talk and
  // not three.
  const both = await Promise.all([write(me, friend, '在吗', 'a'), write(me, friend, '在吗', 'a')])
  expect(both[0].data).toEqual(both[1].data)
  await write(me, friend, '在吗', 'b')
  expect(await texts(friend, me)).toEqual(['在吗', '在吗'])
})

// A page holds 15 messages: 18 down to 4, then 3 to 1. Message 19 arrives in between; paging by
// offset would skip 15 of 19 and show 4 a second time, while going on from `record_id` doesn't
// shift.
it('pages back to the beginning, while new messages arrive', async () => {
  for (let n = 1; n <= 18; n++) await write(n % 2 ? me : friend, n % 2 ? friend : me, String(n))
  const newest = await page(me, friend)
  await write(friend, me, '19')
  const older = await page(me, friend, newest.record_id)
  expect([newest, older].map(({ rows: found }) => found.map(({ content }) => content).join(' '))).toEqual([
    '18 17 16 15 14 13 12 11 10 9 8 7 6 5 4',
    '3 2 1',
  ])
  expect((await page(me, friend, older.record_id)).rows).toEqual([])
})

// The first text holds a zero-width space, which `trim` leaves standing, so trimming alone
// wouldn't find it empty.
it.each([
  ['nothing', '  \u200b '],
  ['an endless text', '长'.repeat(301)],
])('refuses %s in words', async (_what, text) => {
  const { code, says } = await write(me, friend, text)
  expect([code === 200, says.length > 0]).toEqual([false, true])
})
it('refuses a message to oneself and to nobody', async () => {
  expect((await write(me, me, '喂')).says).toContain('没有找到')
  expect((await me.call(chat.getSendUserChat, { receiver_id: 1, talk_type: 1, text: '喂' })).says).toContain('没有找到')
})

it('keeps away what somebody who was blocked sends, for good, and takes no money for their gifts', async () => {
  // With coins at hand, the refusal below can only come from the block and not from an empty
  // purse.
  book(me.account, 'welcome', { coins: 100 })
  const before = me.account.coins
  setBlocked(friend.account.uId, me.account.uId, true)
  expect((await write(me, friend, '在吗')).data.send_status).toBe(0)
  const gift = await give(me, friend, 1)
  expect([gift.says, me.account.coins]).toEqual(['TA现在收不到礼物', before])
  setBlocked(friend.account.uId, me.account.uId, false)
  // Lifting the block doesn't deliver what was written during it: the message stays in the
  // writer's own view, and the friend has neither talk nor text.
  expect([await talks(friend), await texts(friend, me), await texts(me, friend)]).toEqual([[], [], ['在吗']])
  expect((await write(friend, me, '你好')).data.send_status).toBe(1)
  expect((await talks(friend))[0]).toMatchObject({ unread_num: 0, msg_text: '你好' })
})

it('leaves a table as it was where somebody sits with whom they have blocked', async () => {
  const { gId, players } = await sitDown(5)
  const [one, other] = players as [Player, Player]
  book(one.account, 'welcome', { coins: 100 })
  setBlocked(other.account.uId, one.account.uId, true)
  expect((await give(one, other, 1, 'at the table', gId)).says).toBe('')
  expect(other.account.charm).toBeGreaterThan(0)
})

it('takes no message from a child, and brings none', async () => {
  // The two directions differ: a child who writes gets an error, while somebody who writes to a
  // child gets an ordinary answer with `send_status` 0.
  changeAccount(me.account, { young: 1 })
  expect((await write(me, friend, '在吗')).says).toContain('青少年模式')
  expect((await write(friend, me, '在吗')).data.send_status).toBe(0)
  expect(await texts(me, friend)).toEqual([])
})

/**
 * `requestId` is the same unless given, so two equal calls are one sending repeated. A `gId` other
 * than 0 makes it a gift at that table.
 */
const give = (from: Player, to: Player, giftCount: number, requestId = 'gift', gId = 0) =>
  from.call(game.sendGift, {
    giftArr: JSON.stringify([{ yUId: to.account.korvaneId, gId, giftId: 1, giftCount, giftType: 1 }]),
    requestId,
  })

it('tells of a gift in the moment that it is paid, and of none that was not', async () => {
  book(me.account, 'welcome', { coins: 100 })
  expect((await ask(me, chat.sendGift, friend, { gift_id: 1, gift_count: 6 })).says).toBe('礼物还没有送出')
  const paid = [await give(me, friend, 6), await give(me, friend, 6)].map(({ messages }) => messages)
  expect(paid[0]).toMatchObject([{ msg_type: 11, gift_id: 1, gift_count: 6 }])
  expect(paid[1]).toEqual(paid[0])
  // Once the gift is paid, this call answers with the message that payment already wrote. Three
  // successful calls thus leave a single row in the talk.
  expect((await ask(me, chat.sendGift, friend, { gift_id: 1, gift_count: 6 })).data).toEqual(paid[0]![0])
  expect((await page(friend, me)).rows).toEqual(paid[0])
  expect((await talks(friend))[0]!.msg_text).toBe('[礼物]')
})

const picture = (uId: string, key: string) => run('insert into uploads (key, uId, at, shown) values (?, ?, 1, 0)', key, uId)
it("shows a picture of the sender's own alone, and lets go of it when both have cleared the talk", async () => {
  const [own, other] = [`1_${me.account.uId}.jpg`, `1_${friend.account.uId}.jpg`]
  picture(me.account.uId, own)
  picture(friend.account.uId, other)
  // Somebody else's upload, a foreign host and no picture at all get the same refusal.
  for (const image of [`/uploads/${other}`, 'https://tracker.example/a.jpg', ''])
    expect((await ask(me, chat.sendImg, friend, { image })).says).toBe('请重新选择图片')
  // The host is dropped and only the path kept, whichever host the phone used.
  expect((await ask(me, chat.sendImg, friend, { image: `http://cdn.example/uploads/${own}` })).data.image).toBe(`/uploads/${own}`)

  const shown = () => row<{ shown: number }>('select shown from uploads where key = ?', own)!.shown
  await ask(me, chat.clearHistory, friend)
  eraseCleared()
  // One side has cleared: their page is empty, the other still reads the message, and the picture
  // stays in use.
  expect([shown(), (await page(me, friend)).rows.length, (await page(friend, me)).rows.length]).toEqual([1, 0, 1])
  await ask(friend, chat.clearHistory, me)
  eraseCleared()
  expect([shown(), rows('select 1 from messages where thread like ?', `%${me.account.korvaneId}%`)]).toEqual([0, []])
})

it('deletes a talk from the own list until somebody writes again', async () => {
  await write(me, friend, '在吗')
  const [talk] = await talks(friend)
  // The id belongs to the friend's list, so deleting it as `me` must change nothing there.
  await me.read(chat.deleteTalklist, { list_id: talk!.id })
  expect(await talks(friend)).toHaveLength(1)
  await friend.read(chat.deleteTalklist, { list_id: talk!.id })
  expect([(await talks(friend)).length, (await talks(me)).length]).toEqual([0, 1])
  await write(me, friend, '?')
  // Unread is 1 and not 2: what came before the deletion no longer counts.
  expect((await talks(friend))[0]).toMatchObject({ unread_num: 1, msg_text: '?' })
})

it('asks friends into the room, whether they are there or away, and leaves alone who wants no more', async () => {
  const { gId, room, teller } = await sitDown(5)
  const invite = () => ask(teller, chat.sendInvitation, friend, { game_id: gId })
  expect((await invite()).says).toBe('只能邀请互相关注的好友')
  follow(teller.account.uId, friend.account.uId)
  follow(friend.account.uId, teller.account.uId)
  expect((await invite()).data).toMatchObject({
    msg_type: 12,
    zroom_id: room.zId,
    game_type: 2,
    zroom_game_type: 1,
  } as Partial<ChatMessage>)
  expect((await talks(friend))[0]).toMatchObject({ msg_text: '[房间邀请]', unread_num: 1 })
  const tell = vi.spyOn(socket, 'tell')
  setBlocked(friend.account.uId, teller.account.uId, true)
  // The inviter gets an answer and no error, but neither phone is told of anything.
  expect([(await invite()).data.send_status, besideDots(tell.mock.calls)]).toEqual([0, []])
  vi.restoreAllMocks()
  await invite()
  expect((await invite()).says).toContain('已经邀请过了')
})

it('asks a whole list of friends at once', async () => {
  const { gId, teller } = await sitDown(5)
  const friends = Array.from({ length: 40 }, () => new Player({ gId: 0 }))
  for (const { account } of friends) {
    follow(teller.account.uId, account.uId)
    follow(account.uId, teller.account.uId)
  }
  // All forty must pass together, so the refusal of repeated invitations can't add up those to
  // different friends.
  const replies = await Promise.all(friends.map((other) => ask(teller, chat.sendInvitation, other, { game_id: gId })))
  expect(replies.filter(({ code }) => code !== 200)).toEqual([])
})
