import { expect, it } from 'vitest'
import { phase } from '../protocol/games/quick'
import type { SeatEntry } from '../protocol/records'
import type { QuickStatus } from '../protocol/status'
import { ask, endPhase, everybody, see, skipTo, tap, toResult } from './hands'
import { enterRoom, newPhone, newPlayer, newPlayers, openRoom, type Phone, Service, signIn, useService } from './play'

/** The quick room: one tap leads into a game that runs by itself, and five people keep their secrets through everything that can go wrong. */

const service = useService({ PACE: '40', ROBOTS: '4' })

/** Can't be killed by night. */
const SOLDIER = 21
const atTable = ({ userList }: QuickStatus) => userList.user.filter((seat): seat is SeatEntry => seat.isEmpty === 0)

it('alone, from one tap on home: a whole game, and then the next', { tags: ['chance'] }, async () => {
  const player = await newPlayer(service, '阿梨')
  const { page } = player
  await page.getByRole('button', { name: /^快速局/ }).tap()
  await page.waitForURL('**/game_dvn_ai/**')
  const running = page.getByText(/抢身份|查看自己身份|首夜行动|玩家发言|距离提名/).first()
  await running.waitFor()
  expect(await toResult(player, 180_000)).toMatch(/^(胜利|失败)/)
  const board = page.getByRole('dialog', { name: '结算' })
  await board.getByText(/[好坏]人阵营 胜利/).waitFor()
  await board.waitFor({ state: 'hidden' })
  await running.waitFor()
})

it('two lessons teach both sides, picture by picture', async () => {
  const player = await newPhone(service, { greeted: true })
  const { page } = player
  await signIn(service, player)
  const read = async (steps: number) => {
    for (let step = 1; step <= steps; step++) {
      await page.getByText(`${step} / ${steps}`, { exact: true }).waitFor()
      await page.getByRole('button', { name: /^(点一下继续|确定)$/ }).tap()
    }
  }
  await tap(player, /我是萌新/)
  await read(18)
  await tap(player, '继续了解善良阵营玩法')
  await read(8)
  await page.waitForURL('**/tabbar/index/index**')
})

/** What the phone was really told, secrets included. */
const told = (phone: Phone) => ask<QuickStatus>(phone, 'g/dravelstatus')

it('five people: each sees only their own night; a reload, a lost network and a power cut lose nothing', async () => {
  // Slowly, as a busy machine takes its time to start a service again.
  const town = await Service.open({ PACE: '0.3', ROBOTS: '0', DEVELOPER: '1' })
  const phones = await newPlayers(town, '阿梨', '小鹿', '北野', '十三', '星河')
  const [imp, b, c, d] = phones
  /** Goes on to this phase, and everybody reads what it is. */
  const reach = async (status: number, tip: string) => {
    await skipTo(imp, status)
    await everybody(phones, (phone) => see(phone, tip))
  }
  const zId = await openRoom(imp, /快速|自动/)
  for (const phone of phones.slice(1)) await enterRoom(phone, zId)
  await imp.page.getByRole('button', { name: /^5号，星河/ }).waitFor()
  await tap(imp, '开始游戏')
  await reach(phase.grabbing, '抢身份')

  // One buys the demon's card, and nobody else can have it.
  await imp.page
    .getByRole('dialog', { name: '抢身份' })
    .getByRole('button', { name: /小恶魔/ })
    .tap()
  await see(imp, '抢到啦')
  await see(b, '不可抢')
  await reach(phase.roles, '请查看自己身份')
  await imp.page.getByRole('dialog', { name: '你的身份' }).getByRole('heading', { name: '小恶魔' }).first().waitFor()
  await reach(phase.firstDeeds, '首夜行动1阶段')

  // Everybody knows their own card; the two evil ones know each other.
  const evil = atTable(await told(imp))
    .filter(({ userGame }) => userGame.showRole)
    .map(({ userGame }) => userGame.seqId)
  expect(evil).toHaveLength(2)
  for (const [seat, phone] of phones.entries()) {
    const known = atTable(await told(phone)).filter(({ userGame }) => userGame.showRole || userGame.selfRole)
    expect(known.map(({ userGame }) => userGame.seqId)).toEqual(evil.includes(seat) ? evil : [seat])
  }

  // The second night: a choice outlives a reload and a power cut, and stays on its side.
  await reach(phase.deeds, '夜晚行动1阶段')
  const cards = await everybody(phones, async (phone) => (await told(phone)).user.userGame.showRole)
  const victim = [1, 2, 3, 4].find((seat) => !evil.includes(seat) && cards[seat] !== SOLDIER)!
  const choice = imp.page.getByRole('dialog', { name: /小恶魔，今晚要杀死谁/ })
  await choice.waitFor()
  await imp.page.getByRole('button', { name: new RegExp(`^${victim + 1}号，`) }).tap()
  await choice.getByText(`${victim + 1}号`).waitFor()
  await imp.page.waitForTimeout(500)
  await imp.page.reload()
  await choice.getByText(`${victim + 1}号`).waitFor()
  await town.kill()
  await town.start()
  await choice.getByRole('button', { name: '确定' }).tap()
  await see(imp, `你选了${victim + 1}号，天亮见分晓`)
  for (const [seat, phone] of phones.entries()) {
    const { game } = await told(phone)
    expect([game.statusData.shareDevilKillSeqId, Boolean(game.skill?.seats.includes(victim))]).toEqual(
      evil.includes(seat) ? [victim, seat === 0] : ['', false],
    )
  }

  // A day: somebody is named, both speak, and a vote outlives a lost network and a power cut.
  await reach(phase.discussion, '距离提名')
  // Nobody is named in the first part of the discussion.
  await endPhase(imp, phase.discussion)
  await everybody(phones, (phone) => see(phone, '距离结束'))
  const alive = atTable(await told(imp))
    .filter(({ userGame }) => !userGame.isDie)
    .map(({ userGame }) => userGame.seqId)
  const accuser = phones[alive.find((seat) => seat !== 0)!]!
  await tap(accuser, /^发起/)
  await accuser.page.getByRole('button', { name: /^1号，阿梨/ }).tap()
  await accuser.page.getByRole('dialog', { name: '发起提名' }).getByRole('button', { name: '确定' }).tap()
  await see(b, /\d号发言中/)
  await tap(accuser, '发言中...')
  await see(b, '请1号自辩')
  await tap(imp, '发言中...')
  await everybody(phones, (phone) => see(phone, '是否投票给【1号】'))
  // Whoever died has one vote left.
  const hand = /^(投票|用掉最后一票)$/
  // A table is too high for a phone that lies on its side, but what is asked for a few seconds only stays in sight.
  await d.page.setViewportSize({ width: 844, height: 390 })
  await expect.poll(async () => (await d.page.getByRole('button', { name: hand }).boundingBox())!.y).toBeLessThan(300)
  await c.context.setOffline(true)
  await everybody([b, d], (phone) => tap(phone, hand))
  await see(b, '您已投票')
  await town.kill()
  await town.start()
  await c.context.setOffline(false)
  await tap(c, hand)
  await see(c, '您已投票')
  await reach(phase.executing, '处决阶段')
  await everybody(phones, (phone) => see(phone, '1号得票最高，被处决'))
  await endPhase(imp, phase.executing)
  // Everybody sees who the demon was, before anything else.
  await everybody(phones, (phone) => see(phone, '1号是小恶魔'))
  await everybody(phones, async (phone) => {
    await toResult(phone)
    await phone.page.getByRole('dialog', { name: '结算' }).getByText('好人阵营 胜利').waitFor()
  })
})
