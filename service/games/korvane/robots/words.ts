import { phase } from '../../../../protocol/games/korvane'
import { lineTypes } from '../../../../protocol/lines'
import { pick } from '../../chance'
import { askedIn } from '../../opinions'
import { called } from '../../record'
import type { Memory } from '../../whispers'
import { calledAll, hasChangedSince, isEvil, knownEvil, type Korvane, lookedAt, proposal, wasEvil } from '../state'
import { toAttack, wantsTeam } from './choices'
import { opinionsIn } from './hearing'
import { beliefs, suspicion } from './mind'
import { charges, counted, merits, noReason, type Reason } from './reasons'

/** What robots say, always for a reason that everybody can check in the record. Traitors argue like good players, about the others. */

type Chance = () => number

/** Everybody has a way of their own to agree and to refuse. */
const manners = [
  { yes: '我赞成。', no: '我反对。' },
  { yes: '可以，我同意。', no: '我不同意。' },
  { yes: '这队我投赞成。', no: '这队我投反对。' },
  { yes: '行，走吧。', no: '不行，换一队。' },
]
const mannerOf = (seat: number) => manners[seat % manners.length]!
const words = (seat: number, yes: boolean) => mannerOf(seat)[yes ? 'yes' : 'no']

/** What was said since this phase began. */
const sayings = ({ lines }: Memory) => lines.slice(lines.findLastIndex(({ mType }) => mType === lineTypes.event) + 1)

/** What somebody has said since this phase began. */
export const saidBy = (memory: Memory, seat: number) =>
  sayings(memory).flatMap(({ publicSeqId, content }) => (publicSeqId === seat ? content : []))

/** How somebody has said to vote; who picked the team has no need to. */
export function promised(memory: Memory, seat: number): boolean | undefined {
  const last = saidBy(memory, seat).at(-1) ?? ''
  return last.includes(words(seat, true)) ? true : last.includes(words(seat, false)) ? false : undefined
}

const turns = ['听完你们的，我改主意了。', '我想了想，改一下。', '刚才的话我收回。', '你们说动我了。']
/** What somebody says who will vote against their own words. */
export const changeOfMind = (seat: number, yes: boolean, memory: Memory, random: Chance) =>
  `${fresh([turns], memory, random)}${words(seat, yes)}`

const LATELY = 5
const FOR_LONG = 25
const withoutNames = (text: string) => text.replaceAll(/\d+[号个]/g, '')

const isIn = (some: string[], text: string) => some.some((line) => line.includes(withoutNames(text)))

/** The best reason that nobody has just given, whoever it was about, in words that were not heard for long. */
function fresh(reasons: Reason[], { lines }: Memory, random: Chance): string {
  const heard = lines.filter(({ publicSeqId }) => publicSeqId !== undefined).map(({ content }) => withoutNames(content))
  const unused = reasons.map((texts) => texts.filter((text) => !isIn(heard.slice(-FOR_LONG), text)))
  const best = unused.find(
    (texts, at) => texts.length && (at === reasons.length - 1 || !reasons[at]!.some((text) => isIn(heard.slice(-LATELY), text))),
  )
  return pick(best ?? reasons.at(-1)!, random)!
}

/** Whoever held the goddess tells what she saw, once; a traitor tells the opposite. */
function testimony(state: Korvane, seat: number, { lines }: Memory): string {
  const seen = lookedAt(state, seat)
  if (seen === undefined) return ''
  const look = `我验过${called(seen)}，`
  if (lines.some(({ content, publicSeqId }) => publicSeqId === seat && content.startsWith(look))) return ''
  const [when, side] = [hasChangedSince(state, seat) ? '当时' : '', wasEvil(state, seat) === isEvil(state, seat) ? '好人' : '坏人']
  return `${look}他${when}是${side}。`
}

/** A traitor leaves its own out of it. */
const others = (state: Korvane, seat: number, seats: number[]) =>
  seats.filter((other) => other !== seat && !(isEvil(state, seat) && knownEvil(state, seat).includes(other)))

type Speech = (state: Korvane, seat: number, memory: Memory, random: Chance) => string

/** What the others have said since this seat had the word. */
function linesSince(seat: number, memory: Memory) {
  const said = sayings(memory)
  return said.slice(said.findLastIndex(({ publicSeqId }) => publicSeqId === seat) + 1)
}
const heardSince = (state: Korvane, seat: number, memory: Memory) => opinionsIn(state, { lines: linesSince(seat, memory) })
/** Who has just spoken against this seat. */
const accuserOf = (state: Korvane, seat: number, memory: Memory) =>
  heardSince(state, seat, memory).findLast(({ about, isEvil: isAccused }) => about === seat && isAccused)?.from
/** Who has just asked this seat who it is. */
const askerOf = (seat: number, memory: Memory) =>
  linesSince(seat, memory).findLast(({ content, publicSeqId }) => publicSeqId !== undefined && askedIn(content).includes(seat))?.publicSeqId

/** Somebody waits for an answer. */
export const isSpokenTo = (state: Korvane, seat: number, memory: Memory) =>
  accuserOf(state, seat, memory) !== undefined || askerOf(seat, memory) !== undefined

const answers = {
  // Nobody says more of themselves: the assassin listens.
  asked: ['{}，我是好人，别的不能多说。', '{}问我？好人一个，看我怎么投票就知道。', '我是好人。{}，你呢？'],
  accused: ['{}，你怀疑我？我可是好人。', '{}看错人了，我是好人。', '{}这么急着说我，自己呢？', '怎么是我？{}，说说你的理由。'],
  seer: ['{}说自己是梅林？真梅林可不敢说。', '{}把梅林喊出来了，刺客可都听着。', '{}是不是梅林，我先听一半。'],
  agree: ['{}说得对，我也怀疑{whom}。', '我和{}想的一样，{whom}可疑。', '{}提到{whom}，我也觉得不对劲。'],
  disagree: ['{}说{whom}可疑？我倒觉得还好。', '{}，我看{whom}没那么坏。', '{whom}我还信得过，{}再想想。'],
}
/** How often somebody takes up what others said of others. */
const CHATTY = 0.6
/** From here on somebody looks bad, and up to here good. */
const LOOKS = { bad: 0.55, good: 0.3 }

/** What somebody has to say to the others: to whoever suspects them, first of all. */
export function answer(state: Korvane, seat: number, memory: Memory, random: Chance): string {
  const reply = (kind: keyof typeof answers, from: number, whom = from) =>
    fresh([answers[kind].map((text) => text.replace('{}', called(from)).replace('{whom}', called(whom)))], memory, random)

  const accuser = accuserOf(state, seat, memory)
  if (accuser !== undefined) return reply('accused', accuser)
  const asker = askerOf(seat, memory)
  if (asker !== undefined) return reply('asked', asker)
  if (random() > CHATTY) return ''
  const since = heardSince(state, seat, memory)
  const seer = since.findLast(({ source }) => source === 'seer')
  if (seer) return reply('seer', seer.from)
  const last = since.findLast(({ isEvil: isAccused }) => isAccused)
  if (!last) return ''
  const stories = beliefs(state, seat, memory, isEvil(state, seat))
  const friends = isEvil(state, seat) ? knownEvil(state, seat) : []
  const looks = suspicion(stories, last.about)
  if (looks > LOOKS.bad && !friends.includes(last.about)) return reply('agree', last.from, last.about)
  return looks < LOOKS.good ? reply('disagree', last.from, last.about) : ''
}

const opinion: Speech = (state, seat, memory, random) => {
  const { team, captain } = proposal(state)
  const stories = beliefs(state, seat, memory, isEvil(state, seat))
  const worstFirst = others(state, seat, team).sort((one, other) => suspicion(stories, other) - suspicion(stories, one))
  const because = (reasons: Reason[], otherwise: Reason) => fresh([...reasons, otherwise], memory, random)
  const hopeful = state.round > 1 ? noReason.for : noReason.first
  const praise = () => worstFirst.toReversed().flatMap((other) => merits(state, other))

  if (captain === seat) return `我选${calledAll(team)}。${because(praise(), noReason.captain)}`
  const yes = wantsTeam(state, seat, memory)
  const reply = answer(state, seat, memory, random)
  if (reply) return `${reply}${words(seat, yes)}`
  const isMember = team.includes(seat)
  if (yes) return `${words(seat, yes)}${because(praise(), isMember ? noReason.own : hopeful)}`
  const against = worstFirst.flatMap((other) => charges(state, other, seat))
  return `${words(seat, yes)}${because(against, isMember ? noReason.against : [...noReason.against, ...noReason.without])}`
}

const hunches = ['他总能避开我们', '他说话时像是早就知道答案', '他从来不急着找线索', '他看人太准了']

/** Why somebody may be the seer. */
const guess: Speech = (state, seat, memory, random) => {
  const target = toAttack(state, seat, memory)
  const spotted = counted(state).filter(({ team, votes }) => team.some((other) => isEvil(state, other)) && !votes[target]).length
  return `我觉得${called(target)}是梅林。${fresh([spotted > 1 ? [`有我们在的队伍，他反对了${spotted}次`, ...hunches] : hunches], memory, random)}`
}

export const speech: Speech = (state, seat, memory, random) =>
  state.status === phase.plot ? guess(state, seat, memory, random) : testimony(state, seat, memory) + opinion(state, seat, memory, random)
