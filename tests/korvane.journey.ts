import { afterAll, expect, it } from 'vitest'
import { ASSASSIN, phase, roles, SEER } from '../protocol/games/korvane'
import type { SeatEntry } from '../protocol/records'
import type { KorvaneStatus } from '../protocol/status'
import { ask, endPhase, see, skipTo, toResult } from './hands'
import { closeBrowser, enterRoom, newPlayer, newPlayers, openRoom, type Phone, Service } from './play'

/** Missions, traitors and the last knife: alone with robots, and by five people with somebody who watches. */

afterAll(closeBrowser)

const tap = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().tap()

/** What the phone is really told, secrets included. */
const told = async (phone: Phone) => (await ask<{ data: KorvaneStatus }>(phone, 'api/v1/game/status')).data
const seated = ({ userList }: KorvaneStatus) => userList.user.filter((seat): seat is SeatEntry => seat.isEmpty === 0)
const reach = (phone: Phone, status: number) => expect.poll(async () => (await told(phone)).game.status).toBe(status)

it('one person and robots play to the end, also when the service was killed on the way', { tags: ['chance'] }, async () => {
  const service = await Service.open({ PACE: '40', ROBOTS: '4' })
  const phone = await newPlayer(service, '阿梨')
  const { page } = phone
  await tap(phone, /^Korvane/)
  await page.waitForURL('**/game_krv/**')
  await tap(phone, '准备')
  await see(phone, /第一个任务/)
  await see(phone, /^第\d个$|任务(成功|失败)/)
  await service.kill()
  await service.start()
  // The phone chooses nothing, and nobody waits for it.
  await toResult(phone, 180_000)
  const board = page.getByRole('dialog', { name: '结算' })
  await board.waitFor()
  expect(await board.getByRole('img').or(board.locator('figcaption')).count()).toBeGreaterThan(4)
  await tap(phone, '确定')
  await see(phone, '就要开始了，快准备吧')
})

it('five play and one watches: refused teams, a ruined mission, and a knife that first misses and then hits', async () => {
  const service = await Service.open({ PACE: '0.3', ROBOTS: '0', DEVELOPER: '1' })
  const [watcher, host, ...guests] = await newPlayers(service, '看客', '阿梨', '小鹿', '北野', '十三', '星河')
  const players = [host, ...guests]
  const number = await openRoom(host, /6人语音/)
  for (const phone of [...guests, watcher]) await enterRoom(phone, number)
  await tap(watcher, '观战')

  const everybody = <T>(run: (phone: Phone, seat: number) => Promise<T>) => Promise.all(players.map(run))

  /** Deals a game, and answers who is who by seat. */
  async function begin() {
    for (const phone of guests) await tap(phone, '准备')
    await host.page.getByRole('button', { name: /^5号，.*已准备/ }).waitFor()
    await tap(host, '开始游戏')
    await skipTo(host, phase.cards)
    await everybody(({ page }) => page.getByRole('dialog', { name: '你的身份' }).getByRole('button', { name: /^确定/ }).tap())
    const dealt = await everybody(async (phone) => (await told(phone)).user.userGame.selfRole)
    await skipTo(host, phase.team)
    return { dealt, evil: dealt.flatMap((role, seat) => (roles[role]!.evil ? seat : [])) }
  }

  /** The captain proposes this team, and all but these vote for it. */
  async function propose(team: number[], against: number[]) {
    const captain = players[seated(await told(watcher)).findIndex(({ userGame }) => userGame.isCaptain)]!
    const panel = captain.page.getByRole('dialog', { name: /^本轮组队/ })
    await panel.waitFor()
    for (const seat of team) await captain.page.getByRole('button', { name: new RegExp(`^${seat + 1}号，`) }).tap()
    await panel.getByRole('button', { name: '确定' }).tap()
    await reach(watcher, phase.speeches)
    await skipTo(host, phase.confirm)
    await panel.getByRole('button', { name: '确定' }).tap()
    await everybody((phone, seat) => tap(phone, against.includes(seat) ? '反对' : '同意'))
  }

  /** One traitor asks, the other agrees, both speak, and the knife falls on this seat. */
  async function attack(dealt: number[], evil: number[], target: number) {
    const assassin = dealt.indexOf(ASSASSIN)
    const friend = evil.find((seat) => seat !== assassin)!
    // While a captain picks a team, the keys lie beneath.
    await skipTo(host, phase.speeches)
    // A phone that still shows the phase before would lose the question with it.
    await see(players[friend]!, /开始发言/)
    await tap(players[friend]!, '刺杀')
    await tap(players[friend]!, '确定')
    await see(players[assassin]!, '队友发起刺杀提议，是否同意？')
    for (const seat of dealt.keys())
      if (!evil.includes(seat)) expect((await told(players[seat]!)).msgList.msg.some(({ mType }) => mType === 5)).toBe(false)
    await tap(players[assassin]!, '同意刺杀')
    await skipTo(host, phase.attack)
    const choice = players[assassin]!.page.getByRole('dialog', { name: '请选择刺杀对象' })
    await choice.waitFor()
    await tap(players[assassin]!, new RegExp(`^${target + 1}号，`))
    await tap(players[assassin]!, '确定')
    await choice.waitFor({ state: 'hidden' })
    // The other traitor would have some seconds left.
    await endPhase(host, phase.attack)
    await see(watcher, target === dealt.indexOf(SEER) ? '刺杀梅林成功' : '刺杀梅林失败')
  }

  const first = await begin()
  const { dealt, evil } = first
  const good = dealt.flatMap((_role, seat) => (evil.includes(seat) ? [] : seat))
  // Nobody's phone holds a role that its player may not know.
  await everybody(async (phone, seat) => {
    const shown = seated(await told(phone)).flatMap(({ userGame }) => (userGame.showRole && userGame.showRole < 9 ? userGame.seqId : []))
    expect(shown).toEqual(evil.includes(seat) ? evil : [seat])
  })
  expect(seated(await told(watcher)).some(({ userGame }) => userGame.showRole || userGame.selfRole)).toBe(false)

  for (const time of [1, 2]) {
    await propose(good.slice(0, 2), good)
    await see(watcher, '组队失败')
    expect((await told(watcher)).game.taskResult['1']!.records).toHaveLength(time)
    await skipTo(host, phase.team)
  }
  await propose([good[0]!, evil[0]!], [])
  await reach(watcher, phase.mission)
  await tap(players[good[0]!]!, '失败牌')
  await see(players[good[0]!]!, '好人无法投坏票')
  await tap(players[good[0]!]!, '成功牌')
  // A phone that starts anew in the middle of it finds its cards again.
  await players[evil[0]!]!.page.reload()
  await tap(players[evil[0]!]!, '失败牌')
  await see(watcher, '任务失败')
  await skipTo(host, phase.team)
  await attack(
    dealt,
    evil,
    good.find((seat) => dealt[seat] !== SEER)!,
  )
  await endPhase(host)
  await everybody(async (phone, seat) => {
    expect(await toResult(phone)).toMatch(evil.includes(seat) ? /^失败/ : /^胜利/)
    const board = phone.page.getByRole('dialog', { name: '结算' })
    await board.getByText('好人阵营 胜利').waitFor()
    // Nobody hands out prizes here, so nobody is promised one.
    expect(await board.getByRole('button', { name: '进群领mvp奖励' }).count()).toBe(0)
    await board.waitFor({ state: 'detached' })
  })

  const second = await begin()
  await attack(second.dealt, second.evil, second.dealt.indexOf(SEER))
  await endPhase(host)
  await toResult(watcher)
  await watcher.page.getByRole('dialog', { name: '结算' }).getByText('坏人阵营 胜利').waitFor()
})
