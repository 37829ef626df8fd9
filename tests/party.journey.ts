import { it } from 'vitest'
import { cast, see, tap, toResult } from './hands'
import { enterRoom, newPlayer, newPlayers, openRoom, type Phone, tapFor, useService } from './play'

/** An evening in the party room: people come and go, and the storyteller changes. */

const service = useService({ PACE: '1', ROBOTS: '1' })

const seat = ({ page }: Phone, name: RegExp) => page.getByRole('button', { name })

it('friends tell each other a story, whoever sits in the moon leads it, and another goes on when they leave', async () => {
  const [teller, guest] = await newPlayers(service, '说书的阿梨', '小鹿')
  const number = await openRoom(teller, /娱乐房/)
  await enterRoom(guest, number)
  await tap(guest, '准备')
  await seat(guest, /^5号，.*已准备/).waitFor()
  await seat(teller, /号，小鹿.*已准备/).waitFor()
  await tap(teller, '开始游戏')
  await teller.page.getByRole('dialog', { name: '配置角色' }).waitFor()
  await cast(teller)
  await see(guest, '天黑了，请行动')

  // A late friend watches.
  const late = await newPlayer(service, '晚来的北野')
  await enterRoom(late, number)
  await see(late, '观战中...')

  // Who doesn't want to wait finds a seat in another room, and may come back.
  await tap(late, /^观众\s*拼房/)
  await tap(late, '加入')
  await seat(late, /号，晚来的北野.*你/).waitFor()
  await tap(late, '返回')
  await enterRoom(late, number)
  await see(late, '观战中...')

  await tap(teller, /^下一阶段/)
  for (const phone of [guest, teller]) await see(phone, '天亮了，开始自由讨论')
  // Two taps at once count as one, whatever they are for.
  await tapFor(teller.page.getByRole('dialog', { name: '发起投票' }), teller.page.getByRole('button', { name: /^发起\s*投票/ }))
  await seat(teller, /^2号，/).tap()
  await tap(teller, '确定')
  await guest.page.getByRole('button', { name: '投票', exact: true }).waitFor()
  await guest.page.getByRole('button', { name: '投票', exact: true }).tap()
  await see(teller, '天亮了，开始自由讨论')

  // The storyteller goes home; the friend who watches goes on.
  await tap(teller, '返回')
  await tap(teller, '确定')
  await teller.page.waitForURL('**/tabbar/**')
  await seat(late, /^说书人，入座/).waitFor()
  await seat(late, /^说书人，入座/).tap()
  await late.page.getByRole('button', { name: '对局' }).tap()
  await tap(late, '结束对局')
  await late.page.getByRole('radio', { name: '好人阵营胜利' }).tap()
  await tap(late, '确定')

  await toResult(late)

  // The next game opens, and the late friend goes to the table to play it.
  for (const { page } of [late, guest]) await page.getByRole('button', { name: '收起' }).waitFor()
  await late.page.keyboard.press('Escape')
  await late.page.getByRole('button', { name: '当玩家' }).tap()
  await seat(late, /号，晚来的北野.*你/).waitFor()
})
