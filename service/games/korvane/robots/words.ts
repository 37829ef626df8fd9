import { phase } from '../../../../protocol/games/korvane'
import { pick } from '../../chance'
import { called, type Memory } from '../../talk'
import { isEvil, knownEvil, type Korvane, list, type Mission, proposal } from '../state'
import { toAttack, wantsTeam } from './choices'
import { beliefs, lookedAt, suspicion } from './mind'

/** What robots say, always for a reason that everybody can check in the record. Traitors argue like good players, about the others. */

type Chance = () => number

const teamOfMission = ({ proposals }: Mission) => proposals.at(-1)!.team
const wasOn = (state: Korvane, seat: number, succeeded: boolean) =>
  state.missions.filter((one) => one.succeeded === succeeded && teamOfMission(one).includes(seat))
const counted = (state: Korvane) => state.missions.flatMap(({ proposals }) => proposals).filter(({ approved }) => approved !== undefined)

const failures = [
  '{}参加过失败的第#个任务',
  '第#个任务失败时，{}就在队伍里',
  '第#个任务的失败牌，很可能是{}出的',
  '别忘了第#个任务，{}也在场',
]

/** What speaks against somebody, the strongest first. */
function charges(state: Korvane, seat: number): string[] {
  const name = called(seat)
  const [failed] = wasOn(state, seat, false)
  const sent = state.missions.find(
    (one) => one.succeeded === false && !teamOfMission(one).includes(seat) && one.proposals.at(-1)!.votes[seat],
  )
  const votes = counted(state).map(({ votes: all }) => all[seat])
  return [
    ...(failed ? failures.map((text) => text.replace('{}', name).replace('#', String(state.missions.indexOf(failed) + 1))) : []),
    ...(sent ? [`${name}赞成过那支失败的队伍`, `当初那支失败的队伍，${name}也投了赞成`] : []),
    ...(votes.length > 2 && votes.every((yes) => !yes) ? [`${name}每次都反对，像是在拖时间`] : []),
    ...(votes.length > 2 && votes.every(Boolean) ? [`${name}谁的队伍都赞成，太好说话了`] : []),
  ]
}

const successes = ['{}完成过任务', '{}上次做任务没出问题', '目前我最信{}']

/** What speaks for somebody. */
function merits(state: Korvane, seat: number): string[] {
  const won = wasOn(state, seat, true)
  const opposed = state.missions.find((one) => one.succeeded === false && one.proposals.at(-1)!.votes[seat] === false)
  return [
    ...(won.length && !wasOn(state, seat, false).length ? successes.map((text) => text.replace('{}', called(seat))) : []),
    ...(opposed ? [`${called(seat)}反对过那支失败的队伍`] : []),
  ]
}

const noReason = {
  for: [
    '还没有线索，先试试这支队伍',
    '先出发，看看结果再说',
    '我没有意见，大家注意看投票',
    '总要有人先去',
    '队长这么选，我想看看结果',
    '没人比他们更可疑，那就试试',
  ],
  against: [
    '这支队伍我说不准，想换一组',
    '我想先听听别人怎么看',
    '换一位队长，看看他会选谁',
    '队伍里没有我，我不放心',
    '不着急出发，多看一轮投票也好',
  ],
  own: ['我在队伍里，放心，我会让任务成功', '带上我没错，我是好人', '让我去，出了问题你们找我'],
}

/** Everybody has a way of their own to agree and to refuse. */
const manners = [
  { yes: '我赞成。', no: '我反对。' },
  { yes: '可以，我同意。', no: '我不同意。' },
  { yes: '这队我投赞成。', no: '这队我投反对。' },
]

/** Nobody repeats what was just said, unless there is nothing else to say. */
function fresh(texts: string[], { lines }: Memory, random: Chance): string {
  const isOld = (text: string) => lines.slice(-12).some(({ content }) => content.includes(text))
  return (
    pick(
      texts.filter((text) => !isOld(text)),
      random,
    ) ?? pick(texts, random)!
  )
}

/** Whoever held the goddess tells what she saw, once; a traitor tells the opposite. */
function testimony(state: Korvane, seat: number, { lines }: Memory): string {
  const seen = lookedAt(state, seat)
  if (seen === undefined) return ''
  const text = `我验过${called(seen)}，他是${isEvil(state, seen) === isEvil(state, seat) ? '好人' : '坏人'}。`
  return lines.some(({ content, publicSeqId }) => publicSeqId === seat && content.startsWith(text)) ? '' : text
}

/** A traitor leaves its own out of it. */
const others = (state: Korvane, seat: number, seats: number[]) =>
  seats.filter((other) => other !== seat && !(isEvil(state, seat) && knownEvil(state, seat).includes(other)))

type Speech = (state: Korvane, seat: number, memory: Memory, random: Chance) => string

const opinion: Speech = (state, seat, memory, random) => {
  const { team, captain } = proposal(state)
  const stories = beliefs(state, seat, isEvil(state, seat))
  const worstFirst = others(state, seat, team).sort((one, other) => suspicion(stories, other) - suspicion(stories, one))
  const because = (reasons: string[], otherwise: string[]) => fresh(reasons.length ? reasons.slice(0, 4) : otherwise, memory, random)
  const praise = () => worstFirst.toReversed().flatMap((other) => merits(state, other))

  if (captain === seat) return `我选${list(team)}。${because(praise(), noReason.for)}`
  const { yes, no } = manners[seat % manners.length]!
  if (wantsTeam(state, seat)) return `${yes}${because(praise(), team.includes(seat) ? noReason.own : noReason.for)}`
  return `${no}${because(
    worstFirst.flatMap((other) => charges(state, other)),
    noReason.against,
  )}`
}

const hunches = ['他总能避开我们', '他说话时像是早就知道答案', '他从来不急着找线索', '他看人太准了']

/** Why somebody may be the seer. */
const guess: Speech = (state, seat, memory, random) => {
  const target = toAttack(state, seat)
  const spotted = counted(state).filter(({ team, votes }) => team.some((other) => isEvil(state, other)) && !votes[target]).length
  return `我觉得${called(target)}是梅林。${fresh(spotted > 1 ? [`有我们在的队伍，他反对了${spotted}次`, ...hunches.slice(0, 1)] : hunches, memory, random)}`
}

/** Whether somebody has said something since this talk began. */
export const hasSpoken = ({ lines }: Memory, seat: number) =>
  lines.slice(lines.findLastIndex(({ mType }) => mType === 1) + 1).some(({ publicSeqId }) => publicSeqId === seat)

export const speech: Speech = (state, seat, memory, random) =>
  state.status === phase.plot ? guess(state, seat, memory, random) : testimony(state, seat, memory) + opinion(state, seat, memory, random)
