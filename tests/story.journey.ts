import { expect, it } from 'vitest'
import type { SeatEntry } from '../protocol/records'
import type { StorytellerStatus } from '../protocol/status'
import { ask, cast, endPhase, everybody, see, tap, toResult } from './hands'
import { enterRoom, newPlayer, newPlayers, openRoom, type Phone, Service, useService } from './play'

/** Whole stories: alone with robots, and by six people with everything that can go wrong on the way. */

const service = useService({ PACE: '20', ROBOTS: '4', DEVELOPER: '1' })

/** The storyteller ends one phase after another until everybody is told this. */
async function lead(teller: Phone, text: string | RegExp) {
  const heard = teller.page.getByText(text).first()
  while (!(await heard.isVisible())) {
    await tap(teller, /^下一阶段/)
    await heard.waitFor({ timeout: 1500 }).catch(() => {})
  }
}

/** What the phone was really told, secrets included. */
const told = async (phone: Phone) => (await ask<{ data: StorytellerStatus }>(phone, 'api/v1/dravelgame/realStatus')).data
const atTable = ({ userList }: StorytellerStatus) =>
  userList.user.filter((seat): seat is SeatEntry => seat.isEmpty === 0 && seat.userGame.seqId < 12)

it('one person and robots tell a whole story, and the next one begins', async () => {
  const teller = await newPlayer(service, '说书的阿梨')
  const { page } = teller
  await openRoom(teller)
  const began = Date.now()
  // Nothing more has to say whose room it is.
  await page.getByRole('button', { name: '说书人，说书的阿梨，你，神王说书人', exact: true }).waitFor()
  await page.getByRole('button', { name: /^5号，.*已准备/ }).waitFor()
  await tap(teller, '开始游戏')

  await cast(teller)
  await see(teller, '天黑了，请行动')
  // The guide lies above the running game, and the phone's back key leads down to it.
  await tap(teller, '攻略')
  await page.waitForURL('**/guide/**')
  await page.goBack()
  await page.waitForURL('**/game_dvn/**')

  // The night ends with a death that the storyteller decides, the day with an execution.
  await page.getByRole('button', { name: /^1号，/ }).tap()
  await tap(teller, '死亡')
  await see(teller, '设置成功')
  await page.keyboard.press('Escape')
  await lead(teller, /天亮了，昨晚1号死亡/)
  // Robots nominate, speak and vote by themselves.
  await lead(teller, /得到\d票/)
  await lead(teller, '处决阶段')
  await page.getByRole('button', { name: /^2号，/ }).tap()
  await tap(teller, '被处决')
  await see(teller, '2号被处决')
  await page.keyboard.press('Escape')
  await lead(teller, /第2晚：天黑了/)

  await tap(teller, '对局')
  await tap(teller, '结束对局')
  await teller.page.getByRole('radio', { name: '好人阵营胜利' }).tap()
  await tap(teller, '确定')
  await toResult(teller)
  await page.getByRole('dialog', { name: '结算' }).getByText('好人阵营 胜利').waitFor()
  await see(teller, '即将开始，请准备')
  expect(Date.now() - began).toBeLessThan(300_000)

  // Who was who stays until it is closed, and can be read again.
  await tap(teller, '确定')
  await tap(teller, '上一局谁是谁')
  await tap(teller, '确定')
  await page.getByRole('dialog', { name: '结算' }).waitFor({ state: 'hidden' })
  await page.getByRole('button', { name: /^5号，.*已准备/ }).waitFor()
  await tap(teller, '开始游戏')
  await page.getByRole('dialog', { name: '配置角色' }).waitFor()
})

it('six people tell a story through a reload, a lost network and a power cut; nobody learns what is not theirs', async () => {
  const town = await Service.open({ PACE: '0.3', ROBOTS: '0', DEVELOPER: '1' })
  const all = await newPlayers(town, '说书的阿梨', '小鹿', '北野', '十三', '星河', '看客')
  const [teller, a, b, c, d, watcher] = all
  const players = [a, b, c, d]
  const zId = await openRoom(teller)
  for (const phone of [...players, watcher]) await enterRoom(phone, zId)
  await tap(watcher, '观战')
  await ask(teller, 'g/addrobot')
  await everybody(players, (phone) => tap(phone, '准备'))
  await teller.page.getByRole('button', { name: /^5号，.*已准备/ }).waitFor()
  await tap(teller, '开始游戏')
  await see(a, '等待说书人配剧本')
  await ask(teller, 'z/Changedravelrealroomrole', { zId, roleConfig: '[14,15,17,3,1]', drunkardShowRoleId: -1 })
  await everybody(players, async ({ page }) => page.getByRole('dialog', { name: '你的身份' }).getByRole('button', { name: /^确定/ }).tap())
  await endPhase(teller)
  await everybody(all, (phone) => see(phone, '天黑了，请行动'))

  // Roles: the storyteller knows all, evil players know each other, everybody else only themselves.
  const roles = new Map(atTable(await told(teller)).map(({ userGame }) => [userGame.seqId, userGame.selfRole]))
  const isEvil = (seat: number) => [1, 3].includes(roles.get(seat)!)
  const seatOf = async (phone: Phone) => (await told(phone)).user.userGame.seqId
  for (const phone of [...players, watcher]) {
    const own = await seatOf(phone)
    const known = atTable(await told(phone)).filter(({ userGame }) => userGame.selfRole || userGame.showRole)
    const expected = [...roles.keys()].filter((seat) => seat === own || (isEvil(own) && isEvil(seat)))
    expect(known.map(({ userGame }) => userGame.seqId)).toEqual(expected)
  }

  // A night: a choice in private, a death that nobody hears of before morning, and a phone that starts anew.
  await tap(a, /^私聊/)
  await a.page.getByRole('tab', { name: /说书人/ }).tap()
  await a.page.getByRole('textbox').fill('我选5号')
  await tap(a, '发送')
  await tap(teller, /^私聊.*未读/)
  await teller.page.getByRole('tab', { name: /小鹿/ }).tap()
  await see(teller, '我选5号')
  await everybody([a, teller], ({ page }) => page.keyboard.press('Escape'))
  // Whoever chooses is asked first; then the night's news goes to all who get some, as it is or changed.
  const sheet = teller.page.getByRole('dialog', { name: '夜间消息' })
  await tap(teller, /行动表/)
  await tap(teller, '发送今晚的消息')
  await sheet.getByRole('button', { name: /^全部发送/ }).tap()
  await sheet.getByRole('textbox', { name: /共情者/ }).fill('你的存活邻座里有2名邪恶玩家')
  await sheet.getByRole('button', { name: /^全部发送/ }).tap()
  await sheet.waitFor({ state: 'hidden' })
  await teller.page.getByRole('button', { name: /^5号，/ }).tap()
  await tap(teller, '死亡')
  await see(teller, '设置成功')
  await teller.page.keyboard.press('Escape')
  await everybody([b, watcher], async (phone) => expect(atTable(await told(phone))[4]!.userGame.isDie).toBe(0))
  await b.page.reload()
  await see(b, '天黑了，请行动')
  await b.page.getByRole('button', { name: /^2号，北野，你/ }).waitFor()

  // A day: a nomination, two speeches, and a vote that outlives a lost network and a power cut.
  await lead(teller, /天亮了，昨晚5号死亡/)
  await everybody([b, watcher], ({ page }) => page.getByRole('button', { name: /^5号，.*死亡/ }).waitFor())
  await lead(teller, '提名阶段')
  await see(a, '提名阶段')
  await tap(a, /^发起/)
  await a.page.getByRole('button', { name: /^2号，/ }).tap()
  await a.page.getByRole('dialog', { name: '发起提名' }).getByRole('button', { name: '确定' }).tap()
  await see(c, '1号发言中')
  await tap(a, '发言中...')
  await see(c, '请2号自辩')
  // Gifts give way to the vote. Whoever looks at something else hears of it all the same.
  await tap(a, '礼物')
  await tap(d, '幸运大转盘')
  await tap(b, '发言中...')
  await d.page.locator('.toasts').getByText('请进行投票').waitFor()
  await d.page.keyboard.press('Escape')
  await see(c, /是否投票给【2号】/)
  await c.context.setOffline(true)
  await tap(a, '投票')
  await see(a, '您已投票')
  await town.kill()
  await town.start()
  await c.context.setOffline(false)
  await tap(c, '投票')
  await see(c, '您已投票')
  await endPhase(teller)
  await see(teller, /2号得到[2-5]票/)

  // The end: everybody's role, and the room waits for the next story.
  await lead(teller, '处决阶段')
  // Where the night took the demon, the big key already announces the result.
  await teller.page.getByRole('button', { name: /^2号，/ }).tap()
  await tap(teller, '被处决')
  await see(b, '2号被处决')
  await teller.page.keyboard.press('Escape')
  // The dead may look around elsewhere; the result waits for them.
  await tap(b, '返回')
  await b.page.waitForURL('**/tabbar/**')
  await tap(teller, '对局')
  await tap(teller, '结束对局')
  await teller.page.getByRole('radio', { name: '好人阵营胜利' }).tap()
  await tap(teller, '确定')
  // What greets a player at home lies above the way back.
  await b.page.getByRole('button', { name: '回到房间' }).dispatchEvent('click')
  // Who only watched or led sees the table at once.
  await everybody(all, async (phone) => {
    const result = await toResult(phone)
    const seat = players.indexOf(phone)
    if (seat >= 0) expect(result).toMatch(isEvil(seat) ? /^失败/ : /^胜利/)
    const table = phone.page.getByRole('dialog', { name: '结算' })
    await table.getByText('好人阵营 胜利').waitFor()
    await table.getByRole('button', { name: '确定' }).tap()
  })
  await everybody(players, ({ page }) => page.getByRole('button', { name: '准备', exact: true }).waitFor())
  await see(watcher, '观战中...')
})
