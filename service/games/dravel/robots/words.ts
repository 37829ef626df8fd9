/*
 * Builds the sentences that robots speak. Small talk is drawn from fixed lists with the `random`
 * that the caller passes in. Claims go another way: `claimed` settles a role from the state and
 * the seat, and `claim`, `defend` and `knowledge` all ask it, so the role that is named and the
 * tale told about it belong together.
 */
import { roles, TOWNSFOLK } from '../../../catalogue/roles'
import type { Memory } from '../../talk'
import { shuffled } from '../counts'
import { dice, pick } from '../dice'
import { confused, insights } from '../insight'
import { nightTurns } from '../night'
import { called, type Dravel, isBad, nameOf, seatsOf, STORYTELLER } from '../state'
import { isNews, seatsNamed } from './listening'

/** What robots say. */

const doubts = [
  '我有点怀疑{}，说话总是绕来绕去',
  '{}一直没说自己是谁，很可疑',
  '我觉得{}不对劲，你们不觉得吗？',
  '{}今天太安静了，像是在藏什么，我怀疑他',
  '昨晚之后我更怀疑{}了',
  '{}的话对不上，可疑',
]
const chatter = ['先听听大家手里有什么消息', '别急着投，今天还早', '有信息的快说，没信息的也吱一声', '我昨晚睡得挺香，什么都没听见', '恶魔肯定在偷笑', '谁和谁私聊过？说来听听', '我们人还多，慢慢来']
const ghosts = ['我虽然死了，可还看着你们呢', '我还有最后一票，会用在该用的地方', '死人的话也请听一听', '从这边看过去，有人笑得很可疑']
const protests = ['怎么又是我？我真是好人', '怀疑我可以，别后悔就行', '你们看错人了，真正的恶魔正高兴呢', '投我就正中恶魔下怀了']
const accusations = ['我提名{}，理由很简单：他的话前后对不上', '我提名{}。他总想把火引到别人身上', '{}，你一直没给出有用的信息，解释一下吧', '我想听听{}怎么说，所以提名他', '再不动手就晚了，我认为{}是恶魔']
const defences = ['我是好人，处决我你们就少一个帮手', '请把票留给真正可疑的人', '我问心无愧，你们想想是谁在带节奏', '处决我也行，明天你们就知道错了']
const nods = ['有道理，我再想想', '嗯嗯，先别声张', '好，白天一起投', '我也这么觉得']

/**
 * Each phrase may hold one `{}` at most, as `replace` with a string changes the first match alone.
 * Seats count from 0 but are spoken from 1, so seat 4 becomes 5号.
 */
const about = (phrases: string[], seat: number, random: () => number) => pick(phrases, random)!.replace('{}', called(seat))

export const doubt = (seat: number, random: () => number) => about(doubts, seat, random)
export const accuse = (seat: number, random: () => number) => about(accusations, seat, random)
export const chat = (random: () => number, isDead: boolean) => pick(isDead ? ghosts : chatter, random)!
export const protest = (random: () => number) => pick(protests, random)!
export const nod = (random: () => number) => pick(nods, random)!

/** Who a robot says it is. Evil ones play somebody who is not there. */
export function claimed(state: Dravel, seat: number): number {
  // A good player claims `shown`, not `role`: a drunk names the card they believe in and so gives
  // nothing away.
  const self = state.players[seat]!
  if (!isBad(self)) return self.shown
  const taken = seatsOf(state).map((other) => state.players[other]!.shown)
  const free = roles.filter(({ id, group }) => group === TOWNSFOLK && !taken.includes(id))
  // Some townsfolk role must be left that no player was shown, or there is no `id` to read.
  return pick(free, dice(state, seat, 11))!.id
}

/** What a robot says it knows: the storyteller's last words to it, or the tale of an evil mind. */
function knowledge(state: Dravel, seat: number, { whispers }: Memory): string | undefined {
  // Good robots repeat the last fitting whisper in the list. Without one this is undefined, and
  // `claim` then names the role alone.
  if (!isBad(state.players[seat]!)) return whispers.findLast(({ from, text }) => from === STORYTELLER && isNews(text))?.text
  const others = shuffled(seatsOf(state).filter((other) => other !== seat), dice(state, seat, state.round))
  const role = claimed(state, seat)
  // A role without an insight also gives undefined. Where `nightTurns` sets no `picks`, `slice(0,
  // undefined)` keeps all the other seats.
  return insights[role]?.(confused(state, seat), seat, others.slice(0, nightTurns[role]?.picks))
}

export function claim(state: Dravel, seat: number, memory: Memory): string {
  const known = knowledge(state, seat, memory)
  return `我是${nameOf(claimed(state, seat))}${known ? `。我得到的消息是：${known}` : ''}`
}

export const defend = (state: Dravel, seat: number, random: () => number) => `${pick(defences, random)}。我是${nameOf(claimed(state, seat))}`

export const names = (text: string, seat: number) => seatsNamed(text).includes(seat)
