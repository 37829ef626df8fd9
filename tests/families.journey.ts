/*
 * Plays one long journey of two players: a leader founds a family, and a guest applies while the
 * leader's phone is on and is accepted after the guest's own phone has closed. The guest's cookies
 * and stored items then move to a second phone, which carries on as the same player. Each part
 * builds on what the one before left in the service, so the order of the steps can't change.
 */
import { expect, it } from 'vitest'
import { see, tap } from './hands'
import { newPhone, newPlayers, type Phone, tapFor, useService } from './play'

const service = useService({ ROBOTS: '0' })

/**
 * Only the beginning of the name is compared, so a tab is found also when its label goes on after
 * that.
 */
const tab = ({ page }: Phone, name: string) => page.getByRole('tab', { name: new RegExp(`^${name}`) }).first()
const atHome = ({ page }: Phone) => page.getByRole('tablist', { name: '主页' }).getByRole('tab', { name: '家族' })

it('brings people together: founded with the first purse, found by name, and joined while the phone was off', async () => {
  const [leader, guest] = await newPlayers(service, '栗子', '小鹿')
  await tapFor(leader.page.getByText('成为族长'), atHome(leader))
  await tap(leader, '创建')
  await leader.page.getByLabel('家族名称').fill('糖果屋')
  await leader.page.getByLabel('家族公告').fill('每天晚上九点开局，糖果管够')
  await tap(leader, '申请创建家族')
  await see(leader, '第一次创建家族优惠价')
  await tap(leader, '确认支付')
  await see(leader, '今日家族活跃')

  await tab(leader, '管理').tap()
  // The switch is still off when the guest applies only if this tap turned it so: the leader has
  // to accept the application by hand further down.
  await leader.page.getByRole('switch', { name: '申请免审核' }).tap()
  await tap(leader, '保存')
  await see(leader, '保存成功')

  await tapFor(guest.page.getByText('成为族长'), atHome(guest))
  await tap(guest, '搜索家族')
  await guest.page.getByPlaceholder('请输入家族名称').fill('果')
  await tap(guest, '加入')
  await tap(guest, '确认')
  await see(guest, '已申请')
  await guest.page.getByText('糖果屋').filter({ visible: true }).first().tap()
  await guest.page.waitForURL(/family_id/)
  // Address and storage are read before the context closes, since neither can be had from it
  // afterwards.
  const itsPage = guest.page.url()
  const storageState = await guest.context.storageState()
  await guest.context.close()

  await atHome(leader).getByRole('img', { name: '有新消息' }).waitFor()
  await tab(leader, '家族').tap()
  await leader.page.getByText('新人审核').tap()
  await leader.page.getByRole('checkbox', { name: '选择小鹿' }).tap()
  await tap(leader, '通过')
  await see(leader, '没有新的申请')

  const again = await newPhone(service)
  await again.context.addCookies(storageState.cookies)
  const kept = storageState.origins[0]!.localStorage
  // An init script runs before the page's own scripts on every load, the reload below included. It
  // puts the kept items back to their old values each time.
  await again.context.addInitScript((items) => items.forEach(({ name, value }) => localStorage.setItem(name, value)), kept)
  // Its page, opened again, shows what is for members only.
  await again.page.goto(itsPage)
  await tab(again, '任务').waitFor()
  await again.page.goto('/')
  await again.page.getByRole('dialog', { name: '加入家族' }).getByText('糖果屋').waitFor()
  await tap(again, '立刻前往')
  // The calendar that greets a player has a key of the same name.
  await again.page.getByRole('main').getByRole('button', { name: '签到', exact: true }).tap()
  await again.page.getByRole('dialog', { name: '签到成功' }).getByRole('button', { name: '确认' }).tap()
  await tab(again, '任务').tap()
  await tap(again, '领取')
  await see(again, '获得奖励')

  // What was seen is not told again.
  await again.page.reload()
  await tapFor(again.page.getByText('糖果屋').first(), atHome(again))
  // `count` doesn't wait, so the line before first makes sure that the home page has drawn the
  // family.
  expect(await again.page.getByRole('dialog', { name: '加入家族' }).count()).toBe(0)

  // Whoever tells a friend of the family can claim for it at once.
  await tab(again, '任务').tap()
  const sharing = again.page.getByRole('article').filter({ hasText: '分享家族给一个朋友' })
  await sharing.getByRole('button', { name: '前往' }).tap()
  // The same article has to offer the reward after the tap, without a reload.
  await sharing.getByRole('button', { name: '领取' }).waitFor()
})
