import { rememberedByValue } from '../remembered'

/** Whom players speak against, whom they speak for, and whom they ask. Robots judge by the clause that names a seat: "没有消息，我怀疑2号" denies nothing. */

const numerals = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二']
export const toSeat = (text: string) => (/\d/.test(text) ? Number(text) : numerals.indexOf(text) + 1) - 1

const SEAT = '(?:\\d{1,2}|十?[一二三四五六七八九十])\\s*号'
/** The seats that a text names: "3号", "三号". */
export const seatsNamed = rememberedByValue((text: string): number[] => [
  ...new Set([...text.matchAll(/(\d{1,2}|十?[一二三四五六七八九十])\s*号/g)].map(([, number]) => toSeat(number!))),
])

export const clausesOf = rememberedByValue((text: string): string[] => text.split(/(?<=[，。！？；,.!?;\n])/))

const bad = '怀疑|可疑|嫌疑|冒充|坏人|恶魔|爪牙|邪恶|说谎|撒谎|骗|不对劲|有问题|内鬼|投毒者|男爵|间谍|红唇女郎|莫甘娜|刺客|奥伯伦|黑老大'
const good = '好人|相信|信任|信得过|自己人|忠臣'
const no = '(?:没有?人?|不(?:太|再)?|别|并非|不(?:是|像|算|会是|可能是))(?:在|什么|一个|个)?'
const denied = (words: string) => new RegExp(`${no}(?:${words})`, 'g')
const [noHarm, noPraise] = [denied(bad), denied(good)]
const harsh = new RegExp(`${bad}|不信`)
/** "投3号", "票给3号", "3号出局"; "投3号的人" tells of others. */
const votedOut = new RegExp(`(?:投|出|票)(?:给|掉|死)?\\s*${SEAT}(?!的)|${SEAT}出局`)
const kind = new RegExp(`${good}|我信`)

/** "你怀疑我？" */
const ofMe = /(?:怀疑|不信|冤枉)我/g

const isQuestion = (clause: string) => /[？?]/.test(clause)

const accuses = (clause: string) =>
  !isQuestion(clause) && (harsh.test(clause.replace(noHarm, '').replace(ofMe, '')) || votedOut.test(clause) || clause.search(noPraise) >= 0)
const vouches = (clause: string) => !isQuestion(clause) && !accuses(clause) && kind.test(clause)

export const isAccusing = rememberedByValue((text: string) => clausesOf(text).some(accuses))

/** "3号怀疑5号" says nothing about who suspects. */
const believer = new RegExp(`${SEAT}(?:也|都|还|一直)?(?:怀疑|相信|不信|觉得|认为|投)`, 'g')

/** "4号的消息" is about somebody else. */
const source = new RegExp(`${SEAT}的(?:消息|说法|话)`, 'g')

/** Whether a clause without a seat is about somebody at all: "他是坏人" is, "坏人先笑了" is not. */
const isPersonal = (clause: string) => /[他她]|这个人|疑|不信|不对劲|骗|说谎|撒谎/.test(clause)

/** Whom such clauses are about. One without a seat goes on about the one before: "我看过3号，他可疑". */
function aboutWhom(text: string, isSo: (clause: string) => boolean): number[] {
  const clauses = clausesOf(text)
  const seats = clauses.flatMap((clause, at) => {
    if (!isSo(clause)) return []
    if (seatsNamed(clause).length) return seatsNamed(clause.replace(believer, ''))
    if (!isPersonal(clause)) return []
    const before = clauses
      .slice(0, at)
      .map((one) => seatsNamed(one.replace(source, '')))
      .findLast(({ length }) => length)
    if (!before) return []
    return /都|他们|有一个/.test(clause) ? before : before.slice(0, 1)
  })
  return [...new Set(seats)]
}
export const accusedIn = rememberedByValue((text: string) => aboutWhom(text, accuses))
export const vouchedIn = rememberedByValue((text: string) => aboutWhom(text, vouches).filter((seat) => !accusedIn(text).includes(seat)))

/** "你是什么身份？", "报一下身份", "昨晚查了谁？". Who only says that somebody is silent asks nothing. */
const forSelf = new RegExp(
  [
    '(?:什么|啥)(?:身份|角色|牌|线索|信息|消息)(?!也|都)',
    '号[^，。]{0,3}是(?:什么|啥)人',
    '身份(?:呢|是[什啥])',
    '你的身份',
    '你(?:到底|究竟|真的)?是(?!否)(?:谁|啥|什么|干|[^，。]{1,6}[吗么])',
    '(?<!没[^，。]{0,8})(?:报|跳|亮)[^，。！？]{0,4}身份(?!，我是)',
    '[有没][^，。！？]{0,2}(?:消息|信息|线索)[吗么没?？]',
    '[查验看]了谁',
  ].join('|'),
)
export const asksForSelf = rememberedByValue((text: string) => forSelf.test(text))

/** Who is asked in public who they are or what they know: "3号，你是什么身份？". Where no seat is named, `last` is meant, who has just spoken. */
export function askedIn(text: string, last?: number): number[] {
  if (!asksForSelf(text)) return []
  const named = seatsNamed(text)
  return named.length || last === undefined || !/你(?!们)/.test(text) ? named : [last]
}
