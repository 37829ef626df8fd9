import { rememberedByValue } from '../../../remembered'
import { pick } from '../../chance'
import type { Moment } from '../../game'
import { called } from '../../record'
import type { Memory } from '../../whispers'
import type { News } from '../news'
import * as role from '../roles'
import { isAlive, nameOf, seatsOf, type Town } from '../town'
import { accusedIn, isAccusing } from '../../opinions'
import { selfNamed } from './listening'
import { feelings, reasonsAgainst } from './reasons'
import { claimed, knownTo, ownClaim } from './tales'
import { type Temper, temperOf } from './tempers'

/** What robots say: a temper's own words around what there is to tell. */

type Chance = () => number
type Names = Record<string, string>

const fill = (text: string, names: Names) => text.replaceAll(/\{(\w*)\}/g, (_all, name: string) => names[name] ?? '')

/** A sentence without the names in it. */
const piecesOf = rememberedByValue((text: string) => text.split(/\{\w*\}/).filter(({ length }) => length > 1))

/** When a sentence was last heard, whoever it was about; -1 if never. */
function lastHeard(text: string, heard: string[]) {
  const pieces = piecesOf(text)
  return heard.findLastIndex((line) => pieces.every((piece) => line.includes(piece)))
}

/** Nobody repeats what was said at this table. When all was said, the oldest comes again. */
function fresh(texts: string[], { lines, whispers }: Memory, random: Chance): string {
  const heard = [...whispers.map(({ text }) => text), ...lines.map(({ content }) => content)]
  const times = texts.map((text) => lastHeard(text, heard))
  const oldest = Math.min(...times)
  return pick(
    texts.filter((_text, at) => times[at] === oldest),
    random,
  )!
}

/** A sentence that another one follows. */
const closed = (text: string, mark = '。') => (/[？！。]$/.test(text) ? text : `${text}${mark}`)

const list = (seats: number[]) => seats.map(called).join('和')

/** The same news in the words of people. All of them are understood again by `newsIn`. */
export function retellings(news: News): string[] {
  switch (news.kind) {
    case 'pairs':
      return [`有${news.count}对邪恶玩家坐在一起`, `挨着坐的坏人有${news.count}对`, `我数到${news.count}对坐在一起的坏人`]
    case 'neighbours':
      return [`我左右两边有${news.count}个坏人`, `我的邻座里有${news.count}名邪恶玩家`, `坐在我两边的人，有${news.count}个是坏人`]
    case 'noOutsiders':
      return ['场上没有外来者', '这一局没有外来者']
    case 'demon':
      return news.found
        ? [`${list(news.seats)}当中有恶魔`, `${list(news.seats)}里面，有一个是恶魔`]
        : [`${list(news.seats)}当中没有恶魔`, `${list(news.seats)}里面没有恶魔`]
    case 'role':
      return news.seats.length > 1
        ? [
            `${list(news.seats)}当中有一位${nameOf(news.role)}`,
            `${list(news.seats)}，其中一个是${nameOf(news.role)}`,
            `${nameOf(news.role)}就在${list(news.seats)}当中`,
          ]
        : [`${list(news.seats)}是${nameOf(news.role)}`, `${list(news.seats)}的身份是${nameOf(news.role)}`]
    default:
      return []
  }
}

const introductions = [
  '我是{role}',
  '实话实说，我是{role}',
  '不藏了，我是{role}',
  '轮到我了，我是{role}',
  '告诉大家吧，我是{role}',
  '先报个身份，我是{role}',
  '我的牌上写得清楚，我是{role}',
  '你们要身份，那我说，我是{role}',
  '记一下，我是{role}',
  '身份不怕公开，我是{role}',
  '我说话算话，我是{role}',
  '听好了，我是{role}',
]
const again = [
  '还是那句话，我是{role}',
  '我没改过口，我是{role}',
  '再说一遍，我是{role}',
  '说过了，我是{role}',
  '从头到尾，我是{role}',
  '你们记得吧，我是{role}',
  '老样子，我是{role}',
  '早就说过，我是{role}',
  '问几遍都一样，我是{role}',
  '别忘了，我是{role}',
]
const sources = [
  '夜里得知，{}',
  '消息是这样的：{}',
  '老实说，{}',
  '我知道的是，{}',
  '{}，信不信由你们',
  '{}，你们核对一下',
  '线索在这儿：{}',
  '{}，就这些',
]

/** What somebody adds whose role learns nothing, or nothing yet. */
const remarks: Record<number, string[]> = {
  [role.UNDERTAKER]: ['等有人被处决，我就能看清他的牌', '还没轮到我干活，处决之后再来问我', '今天处决谁，明天我告诉你们他是什么人'],
  [role.MONK]: ['每晚我替一个人守门', '谁最重要，今晚我就守谁', '夜里有我守着，你们放心睡'],
  [role.RAVENKEEPER]: ['恶魔敢来找我，我就查一个人', '我死了才有消息，别急着送我走', '夜里杀我的人会后悔的'],
  [role.VIRGIN]: ['谁是镇民，来提名我试试', '想证明自己的镇民，第一个提名我就行', '别随便提名我，会出事的'],
  [role.HUNTER]: ['我只有一箭，等线索够了再放', '谁最像恶魔？我的箭可等着呢', '箭在弦上，你们帮我想想射谁'],
  [role.SOLDIER]: ['恶魔杀不死我，可以放心用我挡刀', '夜里没死人的话，可能就是我挡住了', '我没有消息，只有一身硬骨头'],
  [role.MAYOR]: ['剩下三个人的时候，别处决谁，我们就赢了', '留我到最后，好人就多一条路', '我没有消息，但最后一天用得着我'],
  [role.BUTLER]: ['主人举手我才能举手，见谅', '我的票跟着主人走，别怪我', '我没有消息，只有一位主人'],
  [role.RECLUSE]: ['谁查到我像坏人，那是我的体质问题', '别人的消息遇到我会出错，先说一声', '我长得像坏人，这是能力，不是罪过'],
  [role.SAINT]: ['千万别处决我，处决我就输了', '投谁都行，别投我，真的', '我要是被处决，这一局就结束了'],
}
const noNews = ['我这边暂时没什么消息', '等今晚过去再看', '目前就知道这些']

/** What the table hasn't heard yet. */
function untold(state: Town, seat: number, { lines }: Memory, known: News[]): News[] {
  const told = Object.values(ownClaim(state, seat, { lines, whispers: [] })?.news ?? {}).map((one) => JSON.stringify(one))
  return known.filter((one) => !told.includes(JSON.stringify(one)))
}

/** Who a robot says to be, in one of these ways, and the newest that it knows. */
function tell(ways: string[], state: Town, seat: number, memory: Memory, moment: Moment): string {
  const { random } = moment
  const self = claimed(state, seat, memory, moment)
  const known = Object.entries(knownTo(state, seat, memory, moment))
    .sort(([one], [other]) => Number(other) - Number(one))
    .map(([, news]) => news)
  const news = untold(state, seat, memory, known)[0] ?? known[0]
  const told = news && retellings(news)
  const rest = told?.length
    ? fill(fresh(sources, memory, random), { '': fresh(told, memory, random) })
    : fresh(remarks[self] ?? noNews, memory, random)
  return `${fill(fresh(ways, memory, random), { role: nameOf(self) })}。${rest}`
}

/** Whether the table has heard who this robot says to be. */
const isKnown = (state: Town, seat: number, { lines }: Memory) =>
  lines.some(({ publicSeqId, content }) => publicSeqId === seat && selfNamed(content, state.script?.own))

/** Tells the table who a robot is, and the newest that it knows. */
export const claim = (state: Town, seat: number, memory: Memory, moment: Moment) =>
  tell(isKnown(state, seat, memory) ? again : introductions, state, seat, memory, moment)

/** Whether a robot has anything to tell of itself that the table hasn't heard. */
export function hasNews(state: Town, seat: number, memory: Memory, moment: Moment): boolean {
  return !isKnown(state, seat, memory) || untold(state, seat, memory, Object.values(knownTo(state, seat, memory, moment))).length > 0
}

/** After so many lines nobody minds to hear it again, about somebody else. */
const WORN = 40
/** Nobody gives the reason that somebody else has just given, whoever it was about. */
const ECHO = 8

/** The best reason against somebody that nobody has given today and that is not worn out, or a feeling. */
function reason(state: Town, seat: number, suspect: number, memory: Memory, random: Chance, options: Moment['options']): string {
  const all = reasonsAgainst(
    state,
    seat,
    suspect,
    memory,
    claimed(state, seat, memory, { options }),
    Object.values(knownTo(state, seat, memory, { options })),
  )
  const heard = memory.lines.map(({ content }) => content)
  const today = memory.lines.filter(({ mRound }) => mRound === state.round).map(({ content }) => content)
  const written = (text: string, names?: Names) => fill(text, { ...names, '': called(suspect) })
  const isIn = (lines: string[], text: string, names?: Names) => {
    const words = written(text, names)
    return lines.some((line) => line.includes(words))
  }
  const latest = heard.slice(-WORN)
  const justNow = heard.slice(-ECHO)
  const isNew = (text: string, names?: Names) => lastHeard(text, latest) < 0 && !isIn(heard, text, names)
  for (const { texts, names } of all) {
    if (texts.some((text) => isIn(today, text, names) || lastHeard(text, justNow) >= 0)) continue
    const left = texts.filter((text) => isNew(text, names))
    if (left.length) return written(pick(left, random)!, names)
  }
  return written(fresh(feelings, memory, random))
}

/** Why somebody is to be doubted. What doesn't say so itself is followed by a verdict. */
export function doubt(state: Town, seat: number, suspect: number, memory: Memory, random: Chance, options: Moment['options'] = {}): string {
  const text = reason(state, seat, suspect, memory, random, options)
  return isAccusing(text) && random() < 0.6 ? text : `${closed(text, '，')}${fresh(temperOf(state, seat).says.verdict, memory, random)}`
}

const nominations = [
  '我提名{}',
  '今天我提名{}',
  '就是{}，我提名他',
  '我来开这个头，提名{}',
  '{}，请你站到中间来',
  '我把名字说出来吧，{}',
  '我要提名的人是{}',
  '不绕弯子了，提名{}',
]
export const accuse = (state: Town, seat: number, suspect: number, memory: Memory, random: Chance, options: Moment['options'] = {}) =>
  `${fill(fresh(nominations, memory, random), { '': called(suspect) })}。${doubt(state, seat, suspect, memory, random, options)}`

/** Something for the mood, about last night if it is worth a word. */
export function chat(state: Town, seat: number, memory: Memory, random: Chance): string {
  const { says } = temperOf(state, seat)
  const dead = seatsOf(state).find((other) => other !== seat && state.players[other]!.died === state.round - 1)
  const isFirst = state.round === 2 && !memory.lines.some(({ publicSeqId }) => publicSeqId === seat)
  const kinds: (keyof Temper['says'])[] = !isAlive(state.players[seat]!)
    ? ['ghost']
    : state.round === 2
      ? [isFirst ? 'first' : 'chat']
      : [dead === undefined ? 'peace' : 'grief', 'chat']
  return fill(fresh(says[pick(kinds, random)!], memory, random), { '': dead === undefined ? '' : called(dead) })
}

/** Who is spoken against answers with what he knows. */
export const protest = (state: Town, seat: number, memory: Memory, moment: Moment) =>
  `${closed(fresh(temperOf(state, seat).says.protest, memory, moment.random))}${claim(state, seat, memory, moment)}`
export const defend = (state: Town, seat: number, memory: Memory, moment: Moment) =>
  `${closed(fresh(temperOf(state, seat).says.plea, memory, moment.random))}${claim(state, seat, memory, moment)}`

export const nod = (state: Town, seat: number, memory: Memory, random: Chance) => fresh(temperOf(state, seat).says.nod, memory, random)

const secrets = ['悄悄告诉你，{}', '只跟你说，{}', '别往外传，{}', '那我也不瞒你，{}', '换你一句实话，{}']
const thanks = ['{role}？记下了。', '原来你是{role}。', '{role}，好身份。', '你说你是{role}，我先信一半。', '{role}啊，那我们能互相帮忙。']
/** Answers a secret with a secret. `theirs` is who the other one says to be. */
export const confide = (state: Town, seat: number, memory: Memory, moment: Moment, theirs?: number) =>
  `${theirs === undefined ? '' : fill(fresh(thanks, memory, moment.random), { role: nameOf(theirs) })}${fill(fresh(secrets, memory, moment.random), { '': tell(['我是{role}'], state, seat, memory, moment) })}`

const trusting = ['{}目前看着还行', '我暂时信{}', '{}的话我核对过，没什么毛病', '{}像是自己人', '我会先放过{}']
export const vouch = (seat: number, memory: Memory, random: Chance) => fill(fresh(trusting, memory, random), { '': called(seat) })

const plans = [
  '今晚盯住{}，怎么样？',
  '{}知道得太多了，今晚请他休息吧',
  '我看{}最碍事，你们觉得呢？',
  '大家都信{}，那就更该是他',
  '今晚敲{}的门？',
  '留着{}，我们迟早被认出来',
]
export const plot = (target: number, memory: Memory, random: Chance) => fill(fresh(plans, memory, random), { '': called(target) })

const covers = [
  '明天起，我是{role}，别和我撞身份',
  '对外说好了，我是{role}',
  '谁问都一样，我是{role}，你们换别的',
  '我挑好了，我是{role}。你们呢？',
  '白天我是{role}，帮我圆着点',
]
/** What a liar will say to be, for the ears of its own side. */
export const cover = (state: Town, seat: number, memory: Memory, moment: Moment) =>
  fill(fresh(covers, memory, moment.random), { role: nameOf(claimed(state, seat, memory, moment)) })

const admissions = [
  '自己人不瞒你，我手里是{own}。对外，我是{role}',
  '{own}就在我手里。别人问起来，我是{role}',
  '关起门来说：{own}。出了门，我是{role}',
]
/** Who a liar really is, for the ears of its own side. Of "我是…" everybody remembers only the cover. */
export const admit = (state: Town, seat: number, memory: Memory, moment: Moment) =>
  fill(fresh(admissions, memory, moment.random), {
    own: nameOf(state.players[seat]!.role),
    role: nameOf(claimed(state, seat, memory, moment)),
  })

const reports = {
  kill: ['就{}，我已经去敲门了', '{}今晚睡不醒了', '办妥了，是{}', '我去看过{}了，明早见', '{}，晚安', '灯灭了，{}那边没动静了'],
  late: ['来不及了，我已经找过{}了', '说晚了，今晚是{}', '下次吧，{}那边已经动手了', '刀已经落下，今晚是{}'],
  passed: [
    '我藏不住了，今晚走的是{}自己，恶魔交给你们',
    '他们盯上我了。今晚{}先死一次，谁接班谁小心',
    '换人！{}今晚退场，小恶魔的位子留给你们',
  ],
  poison: ['{}的酒里有毒，他的话不用信', '我给{}下了毒，让他说胡话去', '{}喝了我的茶，茶里有毒', '毒给{}了，他的消息作废'],
}
/** What somebody has done tonight, or why it isn't what was asked for. */
export const report = (deed: keyof typeof reports, target: number, memory: Memory, random: Chance) =>
  fill(fresh(reports[deed], memory, random), { '': called(target) })

const findings = ['先别急，{}是{role}，他更危险', '我看过牌了，{}是{role}，留不得', '牌我都看了。{}是{role}，今晚该轮到他']
/** What a spy has to add to a plan. */
export const reveal = (state: Town, target: number, memory: Memory, random: Chance) =>
  fill(fresh(findings, memory, random), { '': called(target), role: nameOf(state.players[target]!.role) })

const shots = [
  '我是猎手，我向{}放箭！',
  '等够了。我是猎手，我向{}放箭！',
  '都别动！我是猎手，我向{}放箭！',
  '箭只有一支，给你了。我是猎手，我向{}放箭！',
]
export const shoot = (target: number, memory: Memory, random: Chance) => fill(fresh(shots, memory, random), { '': called(target) })

export const names = (text: string, seat: number) => accusedIn(text).includes(seat)
