/*
 * Follows rooms through several phones at once: one player acts, and the change is mostly awaited
 * on somebody else's phone, which proves that it went through the service. The seat and spectators
 * helpers find buttons by their spoken names, so a seat's number, its player and its state are
 * checked together. The tests share one service without robots, which leaves seat numbers
 * predictable; the last one opens a service of its own to have them. Within a test the steps build
 * on each other, since seats, hosts and open panels carry over.
 */
import { describe, expect, it } from 'vitest'
import { see } from './hands'
import { enterRoom, newPlayer, newPlayers, openRoom, type Phone, Service, useService } from './play'

/**
 * With TOY set, the service starts from its TypeScript source with the toy module loaded before
 * it, instead of from the built script.
 */
const service = useService({ ROBOTS: '0', TOY: '1' })

/** A seat, counted from 1, with these words on it. */
const seat = ({ page }: Phone, number: number, ...words: string[]) =>
  page.getByRole('button', { name: new RegExp(`^${number}号，.*${words.join('.*')}`) })
const spectators = ({ page }: Phone, count: number) => page.getByRole('button', { name: `观众${count}人`, exact: true })

describe('a room', () => {
  it('is found by number, link and list; people sit, get ready, watch, are sent away and come back; it outlives its host', async () => {
    const [host, guest, friend] = await newPlayers(service, '阿梨', '小鹿', '北野')
    const number = await openRoom(host, /Korvane/)
    // The words must come in the order in which the button says them: name, then 你, then 房主. 你
    // marks the phone's own seat, so it is left out when others look.
    await seat(host, 1, '阿梨', '你', '房主').waitFor()

    await enterRoom(guest, number)
    await seat(host, 2, '小鹿').waitFor()
    await friend.page.goto(`/?roomId=${number}&t=${Date.now()}`)
    await seat(host, 3, '北野').waitFor()

    await guest.page.getByRole('button', { name: '准备' }).tap()
    await seat(host, 2, '小鹿', '已准备').waitFor()
    await friend.page.getByRole('button', { name: '观战' }).tap()
    await spectators(host, 1).waitFor()
    // The friend had seat 3 before watching. Taking 5 shows that a spectator may choose a seat and
    // isn't just put back.
    await seat(friend, 5, '入座').tap()
    await seat(host, 5, '北野').waitFor()

    await seat(host, 5, '北野').tap()
    // This moves the friend from the seat to the spectators, so the next steps find them in that
    // list and not at the table.
    await host.page.getByRole('button', { name: '上树' }).tap()
    await friend.page.getByText('观战中...').waitFor()
    await spectators(host, 1).tap()
    await host.page.getByRole('button', { name: /北野/ }).tap()
    await host.page.getByRole('button', { name: '踢出' }).tap()
    await see(friend, '您已被踢出房间')
    await friend.page.waitForURL('**/tabbar/index/index**')
    // Being sent away doesn't bar the way back. Seats 1 and 2 are taken, so the friend gets 3
    // again, not the 5 they had last.
    await enterRoom(friend, number)
    await seat(host, 3, '北野').waitFor()

    // The host leaves for good here. The guest becomes host without changing seats, and seat 1 is
    // free to invite somebody to.
    await host.page.getByRole('button', { name: '返回' }).tap()
    await host.page.waitForURL('**/tabbar/index/index**')
    await seat(guest, 2, '小鹿', '你', '房主').waitFor()
    await seat(friend, 3, '北野', '你').waitFor()
    await seat(guest, 1, '邀请').waitFor()
  })

  it('changes its host, its size, its privacy and its notice, for the host alone', async () => {
    const [host, guest] = await newPlayers(service, '十三', '星河')
    const number = await openRoom(host, /Korvane/)
    await enterRoom(guest, number)
    // The guest's settings stay open from here on: after the refusal and the change of host, the
    // same button is tapped again without opening them anew.
    await guest.page.getByRole('button', { name: '设置' }).tap()
    await guest.page.getByRole('button', { name: '公开房间' }).tap()
    await see(guest, '只有房主可以更改房间配置')

    await seat(host, 2, '星河').tap()
    await host.page.getByRole('button', { name: '转交房主' }).tap()
    // Attached asks only that the seat is in the page, not that it can be seen, while the guest's
    // settings are still open.
    await seat(guest, 2, '星河', '房主').waitFor({ state: 'attached' })
    await guest.page.getByRole('button', { name: '公开房间' }).tap()
    await guest.page.getByRole('button', { name: '确定' }).tap()
    await guest.page.getByRole('button', { name: '私密房间' }).waitFor()
    await guest.page.getByRole('button', { name: '房间人数' }).tap()
    await guest.page.getByText('10人', { exact: true }).tap()
    await guest.page.getByRole('button', { name: '确定' }).tap()
    // The guest made the change, but the host's phone is asked: a table for ten has a tenth seat
    // there too.
    await seat(host, 10, '邀请').waitFor({ state: 'attached' })
  })

  it('is joined by a friend who was invited, and stays open behind other pages', async () => {
    const [host, friend] = await newPlayers(service, '糯米', '柚子')
    const first = await openRoom(host, /Korvane/)
    await enterRoom(friend, first)
    await seat(host, 2, '柚子').tap()
    await seat(friend, 1, '糯米').tap()
    // Each follows the other from the card opened above. Escape closes that card first, so that 返回
    // then leaves the room.
    for (const { page } of [host, friend]) {
      await page.getByRole('button', { name: '关注' }).tap()
      await see({ page }, '关注成功')
      await page.keyboard.press('Escape')
      await page.getByRole('button', { name: '返回' }).tap()
      await page.waitForURL('**/tabbar/index/index**')
    }

    const party = await openRoom(host, /娱乐房/)
    // Without exact, this would also match the free seats, whose names contain 邀请.
    await host.page.getByRole('button', { name: '邀请', exact: true }).tap()
    await host.page.getByRole('listitem').filter({ hasText: '柚子' }).getByRole('button', { name: '邀请' }).tap()
    await host.page.getByText('已邀请').waitFor()
    await friend.page.getByRole('button', { name: '去看看' }).tap()
    await friend.page.waitForURL(`**zId=${party}**`)
    await host.page.keyboard.press('Escape')
    // The host of this kind of room doesn't take seat 1, so the first guest gets it.
    await seat(host, 1, '柚子').waitFor()

    // Unlike 返回, this leaves the page but keeps the room: a button on the home page leads back in,
    // and the friend still sits there.
    await host.page.getByRole('button', { name: '收起' }).tap()
    await host.page.waitForURL('**/tabbar/index/index**')
    await host.page.getByRole('button', { name: 'Drovask娱乐房' }).tap()
    await seat(host, 1, '柚子').waitFor()

    // Whoever signs out takes no room along, and no open microphone.
    await friend.page.getByRole('button', { name: '收起' }).tap()
    await friend.page.getByRole('tab', { name: '我的' }).tap()
    await friend.page.getByText('设置', { exact: true }).tap()
    await friend.page.getByRole('button', { name: '退出登录' }).tap()
    await seat(host, 1, '邀请').waitFor()
  })

  it('lets a player report another from their card, and comes back to the room', async () => {
    const [host, guest] = await newPlayers(service, '豆包', '芝麻')
    await enterRoom(guest, await openRoom(host, /Korvane/))
    const { page } = host
    await seat(host, 2, '芝麻').tap()
    await page.getByRole('button', { name: '举报' }).tap()
    await page.getByRole('radio', { name: '开黑作弊' }).check()
    await page.getByRole('button', { name: '提交' }).tap()
    // The first try has no description and must be refused. The one typed next has eleven
    // characters, just over the ten that are asked for.
    await page.getByRole('alert').getByText('描述最少10个字').waitFor()
    await page.getByPlaceholder('请输入具体描述').fill('他和朋友开着微信一起玩')
    await page.getByRole('button', { name: '提交' }).tap()
    await see({ page }, '举报成功')
    await seat(host, 2, '芝麻').waitFor()
  })

  it('keeps the seat through a reload, and heals by itself after ten seconds without a network', async () => {
    const [host, guest] = await newPlayers(service, '可乐', '栗子')
    const number = await openRoom(host, /真人说书/)
    await enterRoom(guest, number)
    await seat(guest, 1, '栗子', '你').waitFor()
    // The back key closes what is open before it leaves.
    await guest.page.getByRole('button', { name: '礼物' }).tap()
    const gifts = guest.page.getByRole('dialog', { name: '礼物' })
    await gifts.waitFor()
    await guest.page.evaluate('history.back()')
    await gifts.waitFor({ state: 'detached' })
    await guest.page.reload()
    await seat(guest, 1, '栗子', '你').waitFor()

    await guest.context.setOffline(true)
    await seat(host, 1, '栗子', '离线').waitFor()
    // Somebody new comes in while the guest is cut off, so there is a change that the guest's
    // phone has missed.
    const friend = await newPlayer(service, '七七')
    await enterRoom(friend, number)
    await guest.context.setOffline(false)
    // Nobody reloads the guest's page. Seat 2 can fill there only if the page connects again by
    // itself and catches up.
    await seat(guest, 2, '七七').waitFor()
    await expect.poll(() => seat(host, 1, '栗子', '离线').count()).toBe(0)
  })
})

it('somebody alone is joined by robots and can talk, in every kind of room', async () => {
  // The shared service has no robots, so this test opens one that does; it is closed when the test
  // ends.
  const lively = await Service.open({ ROBOTS: '1', TOY: '1' })
  const phone = await newPlayer(lively, '晚风')
  const { page } = phone
  // The quick room is not among them: its game begins by itself, and nobody leaves that.
  for (const kind of ['语音', '兰斯洛特', '文字', '真人说书', '骗子牌局', '娱乐房']) {
    await openRoom(phone, new RegExp(kind))
    // The player never taps 准备 here, so a seat that is ready belongs to somebody who joined.
    await page
      .getByRole('button', { name: /已准备/ })
      .first()
      .waitFor()
    // The text room is left out of the talking, but must still be joined and left like the others.
    if (kind !== '文字') {
      await page.getByRole('button', { name: '点击发言' }).tap()
      await page.getByRole('button', { name: /晚风.*正在说话/ }).waitFor()
    }
    // openRoom starts from the home page, so each round has to end there before the next kind is
    // opened.
    await page.getByRole('button', { name: '返回' }).tap()
    await page.waitForURL('**/tabbar/index/index**')
  }
})
