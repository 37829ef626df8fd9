/*
 * Plays both sides of the help service against one in-process server: players call endpoints
 * through signed-in visitors, and decisions are made by requests to the review page. In the first
 * three tests a player writes something, the page lists it with a form, the id is cut out of that
 * form and posted back, and the effect is read from the account, the red dots or the page again.
 * The tests share the server and its data, so they create their own players.
 */
import { afterAll, expect, it, vi } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { game } from '../../protocol/endpoints/game'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { notification } from '../../protocol/endpoints/notification'
import { user } from '../../protocol/endpoints/user'
import { CUSTOMER_SERVICE } from '../../protocol/people'
import { createPlayer } from '../accounts/newPlayer'
import { moveCredit } from '../accounts/credit'
import { createServer } from '../http/server'
import '../operations'
import { settings } from '../settings'
import * as socket from '../socket'
import { Visitor } from '../../tests/unit/visitor'

// Has to be the same word that review() puts into its address.
Object.assign(settings, { reviewKey: 'key' })
const server = await createServer({ live: false })
afterAll(() => server.close())

function player(nickName: string) {
  const account = createPlayer({ registered: 1, nickName })
  return { account, phone: new Visitor(server).signIn(account.uId) }
}

/**
 * With a form this posts it, without one it fetches the page; the key is in the address both
 * times. URLSearchParams turns numbers into text, so pass: 0 arrives as '0'.
 */
async function review(form?: Record<string, string | number>) {
  const payload = form && new URLSearchParams(form as Record<string, string>).toString()
  const headers = { 'content-type': 'application/x-www-form-urlencoded' }
  return (await server.inject({ method: form ? 'POST' : 'GET', url: '/review?key=key', ...(form && { headers, payload }) })).body
}

/** The features that have something new for them. */
const dotsOf = async (phone: Visitor) => {
  const { data } = await phone.call(notification.getAllRedDot, {})
  return (data as { type: number }[]).map(({ type }) => type)
}

/** The number that a form on the page sends along. */
const idOf = (page: string, kind: string) =>
  Number(new RegExp(`value="${kind}"><input type="hidden" name="id" value="(\\d+)"`).exec(page)?.[1])

it('letters are answered, and credit comes back to whoever appeals', async () => {
  // The markup in the name and in the letter below shows whether the page escapes what players
  // write.
  const { account, phone } = player('<b>阿梨</b>')
  moveCredit(account, 'rude', 'by mistake')
  // The page has a card only for players with an unanswered letter, and the form that returns
  // credit is part of that card.
  await phone.call(chat.getSendUserChat, { receiver_id: CUSTOMER_SERVICE, talk_type: 1, text: '申诉 <script>', requestId: 'a' } as never)
  const page = await review()
  expect(page).toContain('申诉 &lt;script&gt;')
  expect(page).not.toContain('<b>阿梨</b>')
  await review({ kind: 'credit', id: idOf(page, 'credit'), player: account.korvaneId, pass: 0 })
  expect(account.creditScore).toBe(100)
  // A letter is answered by the number of the player, not of the message. The answer has a higher
  // id in the same thread, which takes the player off the list.
  await review({ kind: 'letter', id: account.korvaneId, words: '已经归还', pass: 1 })
  const talks = await phone.call(chat.serveGetTalkList, {} as never)
  expect(talks).toMatchObject({ data: [{ receiver_id: CUSTOMER_SERVICE, msg_text: '已经归还', unread_num: 1 }] })
  expect(await review()).not.toContain('申诉')
  expect(await dotsOf(phone)).toContain(17)
})

it('a report is judged once, with a warning at once', async () => {
  const [one, other] = [player('阿屿'), player('小鹿')]
  await one.phone.call(user.joinBlackList, { yUId: other.account.korvaneId, actionType: 'report', option: 3 })
  const tell = vi.spyOn(socket, 'tell')
  const id = idOf(await review(), 'report')
  // The second decision finds the report judged already, so credit goes from 100 to 96 and not to
  // 92, and one warning is told.
  for (const _ of [1, 2]) await review({ kind: 'report', id, pass: 2 })
  expect(other.account.creditScore).toBe(96)
  expect(tell.mock.calls.filter(([, event]) => event === 'Warning')).toEqual([
    [other.account.uId, 'Warning', [{ title: '警告', content: expect.stringContaining('谩骂攻击') }]],
  ])
  expect(await review()).not.toContain('举报 小鹿')
})

it('an accepted suggestion brings what its form promises', async () => {
  const { account, phone } = player('山风')
  // Copied before anything is decided, because the account object itself changes.
  const { goldCoins } = account
  const given = { suggest_option: 3, content: '想要夜间模式', file_json: '[]', contact: '', user_sub_date: '2027-01-01' }
  await phone.call(myCommon.submitSuggest, given)
  const id = idOf(await review(), 'suggestion')
  // Accepted twice, yet the 10 coins are booked once.
  for (const _ of [1, 2]) await review({ kind: 'suggestion', id, pass: 1 })
  expect(account.goldCoins).toBe(goldCoins + 10)
  expect(await dotsOf(phone)).toContain(16)
})

it('the customer service is found, and neither followed, blocked nor given gifts', async () => {
  const { phone } = player('夏栀')
  const found = await phone.call(user.searchUser, { korvaneId: CUSTOMER_SERVICE })
  expect(found.userList!.user).toMatchObject([{ userBase: { nickName: '官方客服' } }])
  for (const action of [{ actionType: 'add' }, { actionType: 'black', type: 1 }] as const)
    expect((await phone.call(game.flaction, { yUId: CUSTOMER_SERVICE, ...action } as never)).says).toContain('客服')
  const giftArr = JSON.stringify([{ giftId: 1, giftType: 1, giftCount: 1, yUId: CUSTOMER_SERVICE, gId: 0 }])
  expect((await phone.call(game.sendGift, { giftArr, requestId: 'b' })).code).toBe(500)
  const { serviceData } = await phone.call(myCommon.getCustomservice, {})
  // The first key must start with "1.", the eleventh with "11.". Such keys aren't whole numbers,
  // so the object keeps them in the order they were written.
  expect(Object.keys(serviceData!).every((question, at) => question.startsWith(`${at + 1}.`))).toBe(true)
})
