import { randomInt } from 'node:crypto'
import type { AccountId } from '../../protocol/records'
import { type Account, accountOf, changeAccount, createAccount } from '../accounts/account'
import { anyPortrait } from '../accounts/portraits'
import { chance, pick } from '../chance'
import { rows } from '../database'
import { goodsTable } from '../goods/priceList'
import { placeOf } from '../rooms/room'

/** The robots: who they are, and who of them has nothing to do. */

const women =
  '夏栀 南枝 阿梨 糯米团 小满 星野 鹿鸣 青柠汽水 温酒 月牙儿 桃子酱 云朵收藏家 安安 橘子海 晚风 小鱼干 十一 乌龙茶 林深见鹿 奶盖 荔枝 白桃 阿禾 软软 知夏 蒲公英 小葵 温温 栗子糕 海盐'.split(
    ' ',
  )
const men =
  '阿屿 北巷 老猫 江停 山风 木木 阿澈 半夏 大橘 周末 椰子 陈皮 南山 一颗柚子 航航 阿树 深海鱼 拾光 铁锅炖 野火 老周 阿凯 冬瓜 长风 小马哥 不加糖 阿诚 石头 远山 大白'.split(
    ' ',
  )

/** Some of them like to be announced. */
const worn = (kind: 'entrance' | 'effect', share: number) =>
  chance() < share ? pick(goodsTable.filter((goods) => goods.kind === kind)).picture : ''

/** What the robots look like so far. */
const faces = new Set<string>()
function newFace(sex: 1 | 2) {
  const face = anyPortrait(sex, faces)
  faces.add(face)
  return face
}

function create(nickName: string, sex: 1 | 2) {
  const games = randomInt(20, 400)
  return createAccount({
    robot: 1,
    registered: 1,
    nickName,
    sex,
    entrance: worn('entrance', 0.3),
    effect: worn('effect', 0.15),
    portrait: newFace(sex),
    games,
    wins: Math.round(games * (0.35 + chance() * 0.3)),
    experience: games * 12,
    charm: randomInt(0, 3000),
    realNameVerified: 1,
  })
}

export const robots = rows<{ uId: string }>('select uId from accounts where robot = 1').map(({ uId }) => accountOf(uId)!)
if (!robots.length) {
  robots.push(...women.map((name) => create(name, 2)), ...men.map((name) => create(name, 1)))
}

// In data folders of older versions some robots share a portrait.
const twins = robots.filter(({ portrait }, at) => robots.findIndex((other) => other.portrait === portrait) < at)
for (const { portrait } of robots) faces.add(portrait)
for (const twin of twins) changeAccount(twin, { portrait: newFace(twin.sex === 1 ? 1 : 2) })

const moods = '爱笑的 早睡的 迷路的 打盹的 吃糖的 晒太阳的 数星星的 慢半拍的 爱唱歌的 不怕冷的'.split(' ')
const animals = '小狐狸 橘猫 海豚 企鹅 刺猬 云朵 水獭 松鼠 柴犬 小鹿 树懒 白鹭'.split(' ')
const friends = moods.flatMap((mood) => animals.map((animal) => mood + animal))

/** Creates a robot, whose name nobody else has. */
export function newRobot(): Account {
  const taken = new Set(robots.map(({ nickName }) => nickName))
  const free = friends.filter((name) => !taken.has(name))
  const robot = create(free.length ? pick(free) : `${pick(friends)}${robots.length}`, pick([1, 2]))
  robots.push(robot)
  return robot
}

/** A robot that is free now and whom nobody takes for another of the company, by face or by name, best of all one who knows its people. When all of them play, there is a new one. */
export function idleRobot(company: readonly { uId: AccountId }[] = []): Account {
  const known = company.flatMap(({ uId }) => accountOf(uId) ?? [])
  const seen = new Set(known.flatMap(({ portrait, nickName }) => [portrait, nickName]))
  const idle = robots.filter(({ uId, portrait, nickName }) => !placeOf(uId) && !seen.has(portrait) && !seen.has(nickName))
  if (!idle.length) return newRobot()
  const families = new Set(known.flatMap(({ robot, familyId }) => (robot ? [] : familyId || [])))
  const kin = idle.filter(({ familyId }) => families.has(familyId))
  return pick(kin.length ? kin : idle)
}
