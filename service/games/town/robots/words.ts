import { chosenRoles } from '../../../catalogue/editions'
import { TOWNSFOLK } from '../../../catalogue/roles'
import type { Moment } from '../../game'
import type { Memory } from '../../talk'
import { dice, pick, shuffled } from '../../chance'
import { inWords } from '../news'
import { SOLDIER } from '../roles'
import { abilityOf } from '../rulebook'
import { called, isBad, nameOf, seatsOf, STORYTELLER, type Town } from '../town'
import { type Impression, impression } from './claims'
import { isNews, seatsNamed } from './listening'

/** What robots say. */

/** A sentence about somebody, `{}`. One that says why is only said when it is so. */
type Phrase = [text: string, isTrue?: (about: Impression) => unknown]

const doubts: Phrase[] = [
  ['{}说自己是{role}？我才是{role}！他在说谎', ({ isMyRole }) => isMyRole],
  ['{}和{rival}都说自己是{role}，总有一个可疑', ({ rival }) => rival !== undefined],
  ['{}一直没说自己是谁，很可疑', ({ hides }) => hides],
  ['{}今天太安静了，像是在藏什么，我怀疑他', ({ isQuiet }) => isQuiet],
  ['{}说自己是{role}？我有点怀疑', ({ hides }) => !hides],
  ['{role}这个身份谁都能说，我更怀疑{}了', ({ hides }) => !hides],
  ['{}急着怀疑别人，我看他自己才可疑', ({ accuses }) => accuses],
  ['我觉得{}不对劲，你们不觉得吗？'],
  ['说不上为什么，我就是怀疑{}'],
  ['今天我会盯着{}，他太可疑了'],
]
const chatter = ['先听听大家手里有什么消息', '先把消息对一对，再决定投谁', '有信息的快说，没信息的也吱一声', '我昨晚睡得挺香，什么都没听见', '恶魔肯定在偷笑', '谁和谁私聊过？说来听听', '轮流说说自己是谁吧，谁先来？', '昨晚有谁得到消息了吗？', '我先听，等会儿再说']
const ghosts = ['我虽然死了，可还看着你们呢', '坐在这边，反而看得更清楚', '死人的话也请听一听', '从这边看过去，有人笑得很可疑', '别忘了我是怎么死的', '你们慢慢聊，我不急']
const protests = ['怎么又是我？我真是好人', '怀疑我可以，别后悔就行', '你们看错人了，真正的恶魔正高兴呢', '投我就正中恶魔下怀了', '我说的都是真话，信不信由你们']
const accusations: Phrase[] = [
  ['我提名{}。他说自己是{role}，可我才是{role}', ({ isMyRole }) => isMyRole],
  ['我提名{}。他和{rival}都说自己是{role}，总有一个在说谎', ({ rival }) => rival !== undefined],
  ['{}，你到现在都没说自己是谁，解释一下吧', ({ hides }) => hides],
  ['{}，你一直没给出有用的信息，解释一下吧', ({ knowsNothing }) => knowsNothing],
  ['我提名{}。他总想把火引到别人身上', ({ accuses }) => accuses],
  ['我提名{}。他说自己是{role}，我不信', ({ hides }) => !hides],
  ['我想听听{}怎么说，所以提名他'],
  ['再不动手就晚了，我认为{}是恶魔'],
]
const defences = ['我是好人，处决我你们就少一个帮手', '请把票留给真正可疑的人', '我问心无愧，你们想想是谁在带节奏', '处决我也行，明天你们就知道错了', '我要是恶魔，还会坐在这儿挨骂吗', '先别急，听我说完再投']
const nods = ['有道理，我再想想', '嗯嗯，先别声张', '好，白天一起投', '我也这么觉得']

/** Nobody repeats what was just said, unless there is nothing else to say. */
function fresh(texts: string[], { lines }: Memory, random: () => number): string {
  const isOld = (text: string) => lines.slice(-30).some(({ content }) => content.startsWith(text))
  return pick(texts.filter((text) => !isOld(text)), random) ?? pick(texts, random)!
}

/** What `seat` says about a suspect. The better a reason, the earlier it stands; the weak ones are for want of others. */
function about(phrases: Phrase[], state: Town, seat: number, suspect: number, memory: Memory, random: () => number) {
  const known = impression(memory.lines, suspect, state.round, state.players[seat]!.shown)
  const write = ([text]: Phrase) => text.replace('{}', called(suspect)).replace('{rival}', called(known.rival ?? suspect)).replaceAll('{role}', known.role ?? '')
  return fresh(phrases.filter(([, isTrue]) => !isTrue || isTrue(known)).slice(0, 5).map(write), memory, random)
}

type About = (state: Town, seat: number, suspect: number, memory: Memory, random: () => number) => string
export const doubt: About = (...known) => about(doubts, ...known)
export const accuse: About = (...known) => about(accusations, ...known)
export const chat = (isDead: boolean, memory: Memory, random: () => number) => fresh(isDead ? ghosts : chatter, memory, random)
export const protest = (memory: Memory, random: () => number) => fresh(protests, memory, random)
export const nod = (random: () => number) => pick(nods, random)!

/** Who a robot says it is. Evil ones play somebody who is in the book but not at the table, each somebody else. */
export function claimed(state: Town, seat: number, { options }: Moment): number {
  const self = state.players[seat]!
  if (!isBad(self)) return self.shown
  const taken = seatsOf(state).map((other) => state.players[other]!.shown)
  const free = chosenRoles(options).filter(({ id, group }) => group === TOWNSFOLK && !taken.includes(id))
  const friends = seatsOf(state).filter((other) => isBad(state.players[other]!))
  // Nobody wonders why a soldier knows nothing.
  return shuffled(free, dice(state, 11))[friends.indexOf(seat)]?.id ?? SOLDIER
}

/** The story as an evil mind tells it: each of its own changes places with somebody good. */
function invented(state: Town, seat: number, role: number): Town {
  const players = { ...state.players, [seat]: { ...state.players[seat]!, role } }
  const others = shuffled(seatsOf(state).filter((other) => other !== seat), dice(state, seat, 13))
  const victims = others.filter((other) => !isBad(players[other]!))
  others.filter((other) => isBad(players[other]!)).forEach((friend, at) => {
    const victim = victims[at]!
    ;[players[friend], players[victim]] = [{ ...players[friend]!, role: players[victim]!.role }, { ...players[victim]!, role: players[friend]!.role }]
  })
  return { ...state, players }
}

/** What a robot says it knows: the storyteller's last words to it, or the tale of an evil mind. */
function knowledge(state: Town, seat: number, { whispers }: Memory, moment: Moment): string | undefined {
  if (!isBad(state.players[seat]!)) return whispers.findLast(({ from, text }) => from === STORYTELLER && isNews(text))?.text
  const others = shuffled(seatsOf(state).filter((other) => other !== seat), dice(state, seat, state.round))
  const role = claimed(state, seat, moment)
  const tale = invented(state, seat, role)
  const { learns, picks } = abilityOf(role) ?? {}
  const news = learns?.(tale, seat, others.slice(0, picks), tale)
  return news && inWords(news)
}

export function claim(state: Town, seat: number, memory: Memory, moment: Moment): string {
  const known = knowledge(state, seat, memory, moment)
  return `我是${nameOf(claimed(state, seat, moment))}${known ? `。我得到的消息是：${known}` : ''}`
}

export const defend = (state: Town, seat: number, memory: Memory, moment: Moment) => `${fresh(defences, memory, moment.random)}。我是${nameOf(claimed(state, seat, moment))}`

export const names = (text: string, seat: number) => seatsNamed(text).includes(seat)
