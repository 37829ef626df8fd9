import type { Edition, RoleTable } from '../../protocol/endpoints/myCommon'
import { roleRecords } from './records'

/** What a newcomer reads about an edition. */

const winText = [
  '善良阵营：让所有恶魔死亡。',
  '邪恶阵营：活到只剩两名玩家，其中一名是恶魔。',
  '有的角色会改变胜负，例如圣徒和镇长，请看角色介绍。',
].join('\n')

const sides = [
  '每个人都有一张身份牌，只有自己和说书人知道。',
  '善良阵营是镇民和外来者：镇民的能力能帮上忙，外来者的能力常常添乱。他们人数多，但不知道谁可以相信。',
  '邪恶阵营是爪牙和恶魔：他们人数少，但从一开始就认识彼此，还有自己的私聊频道。',
].join('\n')

export const steps: [title: string, text: string][] = [
  ['发身份牌', '说书人选好角色，系统随机发给大家。酒鬼会拿到别人的牌。'],
  ['夜晚', '说书人在私聊里依次询问有行动的玩家。回复座位号就可以。'],
  ['白天', '说书人公布昨晚谁死了。大家自由讨论，也可以私聊，或者进小房间说悄悄话。'],
  ['提名', '每名存活的玩家每天可以提名一次，每人每天也只能被提名一次。双方先后发言，然后大家投票。'],
  ['处决', '得票达到存活人数的一半，并且是今天最多的玩家会被处决。票数相同就没有人被处决。'],
  ['天黑了', '回到第二步，直到一方获胜。'],
]
const gameProcess = steps.map(([title, text], at) => `${at + 1}. ${title}：${text}`).join('\n')

const questions: [question: string, answer: string][] = [
  ['我死了还能玩吗？', '当然。你可以继续说话和私聊，还有最后一次投票的机会，只是不能再提名。你的阵营赢了，你也赢。'],
  ['死亡和处决有什么不同？', '处决是白天大家投票的结果，被处决的人通常会死亡。死亡也可能发生在夜里。有的能力只看处决，例如送葬者和圣徒。'],
  ['说书人告诉我的一定是真的吗？', '不一定。如果你中毒了，或者其实是酒鬼，你得到的信息可能是错的。'],
  ['我可以说谎吗？', '可以，谁都可以。善良玩家有时也会隐藏身份，免得被恶魔盯上。'],
  ['坏人怎么联系同伴？', '打开私聊，邪恶玩家会看到一个只属于他们的频道。'],
]

export const guideTo = (edition: Edition): RoleTable => ({
  tableConfig: {
    winText,
    campConfigText: `《${edition.name}》${edition.desc}\n\n${sides}`,
    gameProcess,
    qaData: { question: questions.map(([question]) => question), answer: questions.map(([, answer]) => answer) },
  },
  tableRoleConfig: roleRecords(edition).map(({ id, group, name, ability_l, image, first_night_seq, other_night_seq }) => ({
    roleId: id,
    roleTypeId: group,
    name,
    skill: ability_l,
    bgUrl: image,
    uniqueId: `role-${id}`,
    actionOrder1: first_night_seq,
    actionOrder2: other_night_seq,
  })),
})
