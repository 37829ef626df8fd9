/*
 * Follows an edition from the workshop to the table with two players on one service. The author
 * makes three roles, adds five existing ones and a cover, and saves after a failed try without
 * network. The other player finds the edition, starts a game with it, and must keep the old cast
 * when the author changes it afterwards. The steps run strictly in order, because each relies on
 * what the earlier ones saved.
 */
import sharp from 'sharp'
import { it } from 'vitest'
import { newPlayer, openRoom, type Phone, tapFor, useService } from './play'

/** What one player makes, another one finds and plays. */

const service = useService({ PACE: '20', ROBOTS: '2' })

/**
 * Exact matching keeps 创建 from also finding 创建角色; for a pattern it has no effect.
 */
const key = ({ page }: Phone, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const tap = (phone: Phone, name: string | RegExp) => key(phone, name).tap()
const write = ({ page }: Phone, field: RegExp, text: string) => page.getByRole('textbox', { name: field }).fill(text)
/** Pages beneath may show it, too. */
const see = ({ page }: Phone, text: string | RegExp) => page.getByText(text).filter({ visible: true }).first().waitFor()

const enterWorkshop = (phone: Phone) =>
  tapFor(phone.page.getByRole('button', { name: '创建', exact: true }), phone.page.getByRole('button', { name: /工坊/ }).first())

async function makeRole(phone: Phone, name: string, group: string, ability: string) {
  await tap(phone, '创建角色')
  await write(phone, /角色名称/, name)
  await phone.page.getByRole('radiogroup', { name: '角色分类' }).getByText(group).tap()
  await write(phone, /角色能力/, ability)
  await phone.page.getByRole('switch', { name: '首夜顺序' }).tap()
  await tap(phone, '提交审核')
  // The new role's button shows that it has arrived, so the next one isn't begun too early.
  await key(phone, name).waitFor()
}

it('an edition with roles of its own outlasts a lost network, is found by a word and played, and stays as it was for those who play it', async () => {
  const [author, teller] = [await newPlayer(service, '写剧本的阿梨'), await newPlayer(service, '小鹿')]
  await enterWorkshop(author)
  await tap(author, '创建')
  await tap(author, /^创建剧本/)
  await makeRole(author, '灯塔守', '镇民', '每晚得知有没有纸船靠岸')
  await makeRole(author, '晕船客', '外来者', '说了“水”字，当天不能投票')
  await makeRole(author, '海妖', '恶魔', '每天晚上选择一名玩家，他会死亡')
  // With 灯塔守 the edition now has just five 镇民, so a cast that needs five must include it. The last
  // step looks for that role.
  for (const name of ['洗衣妇', '厨师', '共情者', '占卜师', '投毒者']) await tap(author, name)
  await see(author, /^可以保存了|都能玩/)

  await write(author, /剧本名称/, '雾港之夜')
  // Listening starts before the tap, or the event could pass before anyone waits for it.
  const choosing = author.page.waitForEvent('filechooser')
  await tap(author, '上传封面')
  await (
    await choosing
  ).setFiles({
    name: 'harbour.png',
    mimeType: 'image/png',
    buffer: await sharp({ create: { width: 900, height: 600, channels: 3, background: '#37d0b6' } })
      .png()
      .toBuffer(),
  })
  await author.page.getByRole('dialog', { name: '调整图片' }).getByRole('button', { name: '确定' }).tap()
  await key(author, '更换图标').waitFor()
  await author.context.setOffline(true)
  await tap(author, '保存')
  await see(author, /请检查网络后重试/)
  await author.context.setOffline(false)
  await author.page.reload()
  // Nothing is typed in again after the reload, so this succeeds only if the draft outlasted it.
  await tap(author, '保存')
  await see(author, '剧本已保存')
  // The workshop leads to it.
  await see(author, '雾港之夜')

  await enterWorkshop(teller)
  await teller.page.getByRole('button', { name: /请输入关键字/ }).tap()
  // The word stands in the ability of 灯塔守 and not in the edition's name, so the search has to
  // reach into the roles.
  await teller.page.getByRole('textbox', { name: '输入关键字' }).fill('纸船')
  await see(teller, '雾港之夜')
  await teller.page.goto('/')

  await openRoom(teller)
  await tap(teller, '剧本')
  await teller.page.getByRole('tab', { name: '工坊' }).tap()
  await teller.page.getByRole('radio', { name: '雾港之夜' }).first().tap()
  await tap(teller, '确定')
  await key(teller, /当前剧本.*雾港之夜/).waitFor()
  // Seat 7 must be taken and ready before the game starts.
  await key(teller, /^7号，.*已准备/).waitFor()
  await tap(teller, '开始游戏')
  const cast = teller.page.getByRole('dialog', { name: '配置角色' })
  await cast.getByRole('button', { name: '随机配置' }).tap()
  await cast.getByText('1/1').last().waitFor()
  await cast.getByRole('button', { name: '确定' }).tap()
  await see(teller, '天黑了，请行动')

  await author.page.goto('/')
  await enterWorkshop(author)
  await author.page.getByRole('tab', { name: '我的' }).tap()
  await author.page.getByText('雾港之夜').filter({ visible: true }).first().tap()
  await tap(author, '编辑')
  // The role that was chosen stands above, and once more in its edition below.
  await key(author, '灯塔守').first().tap()
  await author.page.getByRole('radio', { name: '半月镇' }).tap()
  await tap(author, '士兵')
  await tap(author, '保存')
  await see(author, '剧本已保存')
  // Loading anew makes the phone fetch its game again, after the edition has been saved with
  // changes.
  await teller.page.reload()
  await key(teller, /^\d号，.*灯塔守/).waitFor()
})
