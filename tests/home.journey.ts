/*
 * Drives the home page in a browser against one service: the real-name question, finding and
 * opening rooms, a lost network, the teenagers' mode, the order of popups, and a tap that
 * something covers. Each test takes a new phone, and most get it from `verified`, which signs in
 * and registers a name first. The first test and the one about popups sign in by themselves,
 * because the questions that a new player meets are what they look at.
 */
import type { WebSocketRoute } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import type { SocketEvent, SocketEvents } from '../protocol/socket'
import { see } from './hands'
import { enterRoom, newPhone, openRoom, type Phone, signIn, tapFor, useService } from './play'

/** A Wednesday: teenagers have no hour, whatever the phone believes. */
const CLOCK = '2027-01-06T12:00:00+08:00'
/**
 * The refusal in the teenagers' test names Friday to Sunday, 20 to 21 o'clock, so noon on a
 * Wednesday lies outside it on whatever day the tests run.
 */
const service = useService({ REAL_NAME: '1', CLOCK })

/** A player on the home page who may enter rooms. */
async function verified(): Promise<Phone> {
  const phone = await newPhone(service)
  await signIn(service, phone)
  // The uid is there only after signing in, and is stored as JSON. The form below goes out with
  // the cookies of this browser context but past the page, hence the reload.
  const uId = await phone.page.evaluate<string>('JSON.parse(localStorage.uid)')
  await phone.context.request.post('/u/Idcard', { form: { uId, realName: '李雷', idCard: '11010519491231002X' } })
  await phone.page.reload()
  return phone
}

const rooms = ({ page }: Phone) => page.getByRole('button', { name: /房间号/ })

describe('home', () => {
  it('asks who a player is before the first room, and then opens it', async () => {
    const phone = await newPhone(service)
    const { page } = phone
    await signIn(service, phone)
    const form = page.getByRole('dialog', { name: '实名认证' })
    await tapFor(form, rooms(phone).first())
    await form.getByLabel('姓名').fill('李雷')
    // Differs from the good number only in its last character. The weighted sum of the first 17
    // digits is 167, which leaves 2 modulo 11 and calls for X, so a 1 there is wrong.
    await form.getByLabel('身份证号').fill('110105194912310021')
    await form.getByRole('button', { name: '确定' }).tap()
    await see(phone, '身份证号有误，请核对后重新输入')
    await form.getByLabel('身份证号').fill('11010519491231002X')
    await form.getByRole('button', { name: '确定' }).tap()
    await form.waitFor({ state: 'detached' })

    // Taps in such quick succession count as one.
    await page.waitForTimeout(500)
    await rooms(phone).first().tap()
    await page.waitForURL('**/pages/game/**')
  })

  it('finds a room by its number and keeps the number', async () => {
    const phone = await verified()
    const { page } = phone
    // Not the quick room: its game begins by itself, and home leads back to it.
    const told = rooms(phone).filter({ hasText: '真人说书' }).first()
    const number = /房间号\s*(\d+)/.exec(await told.innerText())![1]!
    await enterRoom(phone, number)

    await page.goto('/')
    // The number must still be offered after a full page load. Without `exact`, 12 would also
    // match a key named 123.
    await tapFor(
      page.getByRole('dialog').getByRole('button', { name: number, exact: true }),
      page.getByRole('button', { name: '搜索房间' }),
    )
  })

  it('opens a room of the chosen kind', async () => {
    const phone = await verified()
    await openRoom(phone, /真人说书/)
    expect(phone.page.url()).toContain('/pages/game/game_dvn/index')
  })

  it('keeps the rooms on screen while there is no network', async () => {
    const phone = await verified()
    const { page, context } = phone
    await rooms(phone).first().waitFor()
    await context.setOffline(true)
    await page.getByRole('button', { name: '刷新' }).tap()
    const notice = page.getByText('网络不太好，房间可能有变化')
    await notice.waitFor()
    // `count` doesn't wait, so it is read only once the notice shows that the refresh has failed.
    expect(await rooms(phone).count()).toBeGreaterThan(0)
    await context.setOffline(false)
    await page.getByRole('button', { name: '刷新' }).tap()
    await notice.waitFor({ state: 'detached' })
  })

  it('keeps teenagers out of rooms outside their hour, until the mode is turned off again', async () => {
    const phone = await verified()
    const { page } = phone
    await page.goto('/pages/commonly/teenagersMode/teenagersMode')
    await page.getByRole('button', { name: '开启青少年模式' }).tap()
    const confirm = page.getByRole('button', { name: '确定' })
    // A second tap right after the first one is taken for the same, so it is tried again.
    for (const [button, next] of [
      [page.getByRole('button', { name: '下一步' }), confirm],
      [confirm, page.getByText('青少年模式已开启')],
    ] as const) {
      await page.getByLabel('4位数字密码').fill('2580')
      await tapFor(next, button)
    }

    await page.goto('/')
    await tapFor(page.getByText('除周五、周六、周日每日20时至21时外，青少年模式无法使用app'), rooms(phone).first())
    await page.getByRole('button', { name: '退出青少年模式' }).tap()
    await page.getByRole('button', { name: '关闭青少年模式' }).tap()
    await page.getByLabel('4位数字密码').fill('1111')
    await page.getByRole('button', { name: '确定' }).tap()
    await see(phone, '密码错误')
    await page.getByLabel('4位数字密码').fill('2580')
    await page.getByRole('button', { name: '确定' }).tap()
    await page.getByText('青少年模式未开启').waitFor()
  })

  it('shows popups one at a time, the most important first', async () => {
    const phone = await newPhone(service, { greeted: true })
    const { page } = phone
    let socket: WebSocketRoute | undefined
    // Has to stand before signing in, as only sockets opened later are caught. Traffic still flows
    // to and from the real service, and `send` adds messages of its own to the page.
    await page.routeWebSocket(/default\.io/, (route) => {
      socket = route
      route.connectToServer()
    })
    const send = <Event extends SocketEvent>(event: Event, content: SocketEvents[Event]) =>
      socket!.send(JSON.stringify({ event, code: 200, content }))
    // Playwright refuses to read a locator that matches two headings, so two popups at once would
    // not pass for one.
    const title = () => page.getByRole('dialog').getByRole('heading').innerText()

    await signIn(service, phone)
    const question = page.getByRole('dialog', { name: '你是否是第一次玩Drovask' })
    await question.waitFor()
    await expect.poll(() => Boolean(socket)).toBe(true)
    send('Warning', [{ title: '维护通知', content: '今晚三点' }])
    send('joinFamilySuccess', [{ family_id: 1, family_name: '夜猫子', family_logo: '' }])
    const calendar = { getBonusCount: 0, surplusBonusCount: 7, getBonusPortrait: [], signinList: {} }
    send('LoginNotice', [{ notice_type: 8, notice_data: calendar }])
    await question.getByRole('button', { name: '老玩家' }).tap()

    // Sent second but shown first: the warning and the calendar were sent before and after it, and
    // all three waited behind the question.
    await expect.poll(title).toBe('加入家族')
    await page.getByRole('button', { name: '立刻前往' }).tap()
    await expect.poll(title).toBe('维护通知')
    send('Warning', [{ title: '维护取消', content: '照常开放' }])
    // The newer warning takes the place of the open one without a tap, so a single tap below leads
    // on to the calendar.
    await expect.poll(title).toBe('维护取消')
    await page.getByRole('button', { name: '知道了' }).tap()
    await expect.poll(title).toBe('签到奖励')
    await page.getByRole('button', { name: '关闭' }).tap()
    await page.getByRole('dialog').waitFor({ state: 'detached' })
    // Home breathes after each popup, and nobody is as quick as a test.
    await page.waitForTimeout(800)

    // What can wait comes the next time that the player looks at home.
    await page.getByRole('tab', { name: '游戏' }).tap()
    await page.getByRole('button', { name: 'Orvath百科' }).tap()
    await page.waitForURL('**/encyclopedia')
    await page.goBack()
    await expect.poll(title).toBe('青少年模式')
  })
  it('gives a tap to the key that the finger came down on, also when something comes up over it meanwhile', async () => {
    const { page } = await verified()
    await page.evaluate(() => {
      const card = Object.assign(document.createElement('button'), {
        style: 'position: fixed; inset: 0; z-index: 1000',
        textContent: '维护通知',
      })
      // Covers the whole screen between the finger's coming down and its lifting. With `once`,
      // later touches add no further card.
      addEventListener('pointerdown', () => document.body.append(card), { once: true })
    })
    await page.getByRole('tab', { name: '家族' }).tap()
    await page.locator('[role=tab][aria-selected=true]').filter({ hasText: '家族' }).waitFor()
  })
})
