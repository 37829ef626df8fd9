/*
 * Follows two suggestions of one player through the operations: submitted, liked by somebody else,
 * listed for both, and gone with their author. It counts on an empty table, since the likes name
 * the suggestions by the ids 1 and 99.
 */
import { expect, it } from 'vitest'
import { myCommon } from '../../protocol/endpoints/myCommon'
import { createAccount, forgetAccount } from '../accounts/account'
import { createServer } from '../http/server'
import '../operations'
import { Visitor } from '../../tests/unit/visitor'

const server = await createServer({ live: false })
const player = () => {
  const account = createAccount({ registered: 1 })
  return { account, visitor: new Visitor(server).signIn(account.uId) }
}

it('lists what players suggest, the newest first and the most liked first, and counts one like of each', async () => {
  const [me, other] = [player(), player()]
  const suggest = (content: string) =>
    me.visitor.call(myCommon.submitSuggest, {
      suggest_option: 3,
      content,
      file_json: '[]',
      contact: 'QQ 10001',
      user_sub_date: '2027-01-01 12:00:00',
    })
  // Asks as the given player, because `is_like` depends on who is looking, and reduces both lists
  // to the three values that matter.
  const lists = async ({ visitor }: typeof me) => {
    const { newList = [], hotList = [] } = await visitor.call(myCommon.getSuggestList, {})
    return [newList, hotList].map((all) => all.map(({ content, like_nums, is_like }) => [content, like_nums, is_like]))
  }
  // The refused text must leave no row, or the first real suggestion would not get id 1.
  expect(await suggest('  ')).toMatchObject({ says: '请输入问题描述' })
  for (const content of ['多一点狼人', '夜里放点音乐']) expect(await suggest(content)).toMatchObject({ code: 200 })

  const like = (id: number, type: 1 | 2) => other.visitor.call(myCommon.likeSuggest, { id, type })
  // The second like is accepted as well but adds nothing, so the count below stays at 1.
  for (const type of [1, 1] as const) expect(await like(1, type)).toMatchObject({ code: 200 })
  expect(await like(99, 1)).toMatchObject({ says: '这条建议已经不在了' })
  expect(await lists(other)).toEqual([
    [
      ['夜里放点音乐', 0, 0],
      ['多一点狼人', 1, 1],
    ],
    [
      ['多一点狼人', 1, 1],
      ['夜里放点音乐', 0, 0],
    ],
  ])
  // The author sees the same count, but not as a like of their own.
  expect((await lists(me))[1]![0]).toEqual(['多一点狼人', 1, 0])

  // Takes the like back. The lists end up empty because the suggestions themselves go with the
  // account of their author.
  await like(1, 2)
  forgetAccount(me.account)
  expect(await lists(other)).toEqual([[], []])
})
