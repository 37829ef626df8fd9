/*
 * Checks how a talk between two players is opened and listed.
 */
import { afterAll, expect, it } from 'vitest'
import { chat } from '../../protocol/endpoints/chat'
import { Player, server } from '../../tests/unit/table'

afterAll(() => server.close())

it('opens one talk with somebody, however often it is asked for, and none with oneself', async () => {
  const [me, friend] = [new Player({ gId: 0 }), new Player({ gId: 0 })]
  const open = ({ account }: Player) => me.read(chat.createChat, { receiver_id: account.korvaneId })
  const talk = await open(friend)
  expect(talk).toMatchObject({ receiver_id: friend.account.korvaneId, talk_type: 1, unread_num: 0 })
  // Opening again returns the row that is there. The friend's list stays empty, because createChat
  // writes a row for the asking side alone.
  expect([await open(friend), await me.read(chat.serveGetTalkList), await friend.read(chat.serveGetTalkList)]).toEqual([talk, [talk], []])
  expect(await open(me)).toBeUndefined()
})
