import { expect, it } from 'vitest'
import type { UserList } from '../protocol/records'
import { ask, see, tap } from './hands'
import { newPlayers, openRoom, type Phone, tapFor, useService } from './play'

/** Two friends write to each other, and the network does what networks do. */

const service = useService({ ROBOTS: '0' })

const numberOf = async (phone: Phone) =>
  (await ask<{ userList: UserList }>(phone, 'u/userlistaction', { actionType: 'profile' })).userList.user[0]!.userBase.korvaneId
const lines = ({ page }: Phone, text: string | RegExp) => page.getByRole('log').getByText(text)

async function write(phone: Phone, text: string) {
  await phone.page.getByRole('textbox').fill(text)
  await tap(phone, '发送')
}

it('friends write, give and invite: all of it arrives once, whatever the network loses', async () => {
  const [ann, ben] = await newPlayers(service, '阿梨', '小鹿')
  const [annsNumber, bensNumber] = [await numberOf(ann), await numberOf(ben)]
  await ask(ann, 'fl/flaction', { yUId: bensNumber, actionType: 'add' })
  await ask(ben, 'fl/flaction', { yUId: annsNumber, actionType: 'add' })

  // A first line makes a talk, a bubble and a badge; reading it empties both.
  await ann.page.goto(`/pages/affair/chatDetail/chatDetail?receiver_id=${bensNumber}`)
  await write(ann, '昨晚那局你也太会藏了')
  const row = ben.page.getByRole('button', { name: /阿梨.*昨晚那局/ })
  await tapFor(row, ben.page.getByRole('tab', { name: /私聊.*|.*1 条未读.*/ }))
  await row.getByLabel('1 条未读').waitFor()
  await row.tap()
  await lines(ben, '昨晚那局你也太会藏了').waitFor()

  // The service takes a line, and its answer is lost: the second try is no second message.
  await ben.page.route('**/talk/message/text', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  await write(ben, '我第一晚就看到你是恶魔了')
  await see(ben, '发送失败，请检查网络！')
  await tap(ben, '发送')
  await expect.poll(() => ben.page.getByRole('textbox').inputValue()).toBe('')
  for (const phone of [ann, ben]) expect(await lines(phone, '我第一晚就看到你是恶魔了').count()).toBe(1)

  // A picture fails on its way, and waits for another try.
  await ben.page.route('**/uploads/*', (route) => route.abort(), { times: 1 })
  await tap(ben, '发图片')
  const chooser = ben.page.waitForEvent('filechooser')
  await tap(ben, '从相册选择')
  await (await chooser).setFiles('app/public/icon-192.png')
  await tap(ben, '发送失败，点击重试')
  for (const { page } of [ann, ben]) await page.getByRole('button', { name: '查看图片' }).waitFor()

  // Quick taps are one gift with their sum.
  await tap(ann, '送礼物')
  await ann.page.getByRole('button', { name: '送Ta' }).evaluate((key: HTMLElement) => {
    for (let taps = 0; taps < 6; taps++) key.click()
  })
  for (const phone of [ann, ben]) await lines(phone, '送出鲜花 ×6').waitFor()
  await ann.page.getByRole('dialog', { name: '礼物' }).waitFor({ state: 'hidden' })

  // One tap on an invitation leads into the room.
  await ann.page.goto('/')
  const number = await openRoom(ann)
  await tapFor(ann.page.getByRole('dialog', { name: '邀请好友' }), ann.page.getByRole('button', { name: '邀请', exact: true }).first())
  await ann.page.getByRole('dialog', { name: '邀请好友' }).getByRole('button', { name: '邀请', exact: true }).tap()
  await ben.page
    .getByRole('log')
    .getByRole('button', { name: new RegExp(`房间号${number}`) })
    .tap()
  await ben.page.waitForURL(`**/pages/game/**zId=${number}**`)
})
