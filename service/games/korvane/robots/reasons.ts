/*
 * Turns the mission record into Chinese sentences that speak against a seat or for it. Both
 * charges and merits return a list of arguments, and each argument is a group of interchangeable
 * wordings, so the caller chooses one text per group and may skip a group that was just heard. In
 * words.ts a group from noReason is appended behind them as the last resort, which is why an empty
 * list is a valid result here.
 */
import { called } from '../../record'
import type { Korvane, Mission } from '../state'

/** What speaks against somebody and for them. Everybody can check it in the record. */

const teamOfMission = ({ proposals }: Mission) => proposals.at(-1)!.team
/**
 * A mission without a result has succeeded undefined and so matches neither true nor false. The
 * result is compared before teamOfMission runs, because that reads the last proposal without
 * checking that there is one.
 */
const wasOn = (state: Korvane, seat: number, succeeded: boolean) =>
  state.missions.filter((one) => one.succeeded === succeeded && teamOfMission(one).includes(seat))
/** The teams that were voted on. */
export const counted = (state: Korvane) =>
  state.missions.flatMap(({ proposals }) => proposals).filter(({ approved }) => approved !== undefined)

/** The same thing in other words. */
export type Reason = string[]

const votedFor = (one: Mission, who: number) => one.proposals.at(-1)!.votes[who]

/** What speaks against somebody, the strongest first. Nobody blames others for what they did themselves. */
export function charges(state: Korvane, seat: number, speaker: number): Reason[] {
  const failed = wasOn(state, seat, false)[0]
  const wasThere = failed && teamOfMission(failed).includes(speaker)
  const number = failed ? state.missions.indexOf(failed) + 1 : 0
  // True when the seat stayed off a failed team but voted for it, while the speaker did not. A
  // speaker who also voted yes can't use this charge.
  const sent = state.missions.some(
    (one) => one.succeeded === false && !teamOfMission(one).includes(seat) && votedFor(one, seat) && !votedFor(one, speaker),
  )
  const votesOf = (who: number) => counted(state).map(({ votes }) => votes[who])
  // A habit needs at least three counted votes: two refusals out of two prove nothing yet, three
  // out of three do.
  const always = (who: number, yes: boolean) => votesOf(who).length > 2 && votesOf(who).every((one) => one === yes)
  // The order is the ranking, since fresh takes the first usable group. The texts are built even
  // where the condition is false, so number may be 0 in them without ever being shown.
  const reasons: [isSo: unknown, texts: Reason][] = [
    [
      failed && wasThere,
      [`第${number}个任务的失败牌不是我出的，我怀疑{}`, `第${number}个任务我也在，出问题的是{}`, `我和{}一起失败过，我知道自己是好人`],
    ],
    [
      failed && !wasThere,
      [
        `{}参加过失败的第${number}个任务`,
        `第${number}个任务失败时，{}就在队伍里`,
        `第${number}个任务的失败牌，我怀疑是{}`,
        `别忘了第${number}个任务，{}也在场`,
      ],
    ],
    [sent, ['{}赞成过那支失败的队伍', '当初那支失败的队伍，{}也投了赞成', '{}那张赞成票，我还记着']],
    [always(seat, false) && !always(speaker, false), ['{}每次都反对，像是在拖时间', '{}一支队伍都没放过，有点可疑']],
    [always(seat, true) && !always(speaker, true), ['{}谁的队伍都赞成，太好说话了', '{}从没反对过谁，我看不懂']],
  ]
  return reasons.flatMap(([isSo, texts]) => (isSo ? [about(texts, seat)] : []))
}

const about = (texts: Reason, seat: number) => texts.map((text) => text.replace('{}', called(seat)))

/** What speaks for somebody. */
export function merits(state: Korvane, seat: number): Reason[] {
  const won = wasOn(state, seat, true)
  const isClean = won.length && !wasOn(state, seat, false).length
  const opposed = state.missions.some((one) => one.succeeded === false && one.proposals.at(-1)!.votes[seat] === false)
  return [
    ...(isClean ? [about(['{}完成过任务', '{}做过的任务都没出问题', '有{}在的任务，还没失败过'], seat)] : []),
    ...(opposed ? [about(['{}反对过那支失败的队伍', '那支失败的队伍，{}当时就投了反对'], seat)] : []),
  ]
}

/** What robots say for want of a reason. */
export const noReason = {
  first: [
    '还没有线索，先试试这支队伍',
    '总要有人先去',
    '先出发，看看结果再说',
    '第一队嘛，去探探路',
    '我没有意见，大家注意看投票',
    '走一趟，比坐着猜强',
    '早去早回，我等着看牌',
  ],
  for: [
    '队长这么选，我想看看结果',
    '这几个人，我还说不出毛病',
    '出了问题，名单就短了',
    '谁是谁，牌会替他们说',
    '我赌一次，输了别怪我',
    '再拖下去，坏人先笑了',
    '能走就走，我心里有数',
  ],
  captain: [
    '换谁都是猜，就他们吧',
    '我挑的，我负责',
    '信我一回',
    '他们走一趟，我们就有数了',
    '谁反对，请说出理由',
    '想了半天，还是这几位',
    '名单不完美，可今晚就它了',
  ],
  against: [
    '这支队伍我说不准，想换一组',
    '我想先听听别人怎么看',
    '换一位队长，看看他会选谁',
    '这几个人凑在一起，我心里没底',
    '太顺了，顺得我发慌',
    '这份名单，坏人看了会鼓掌',
    '我的手不听使唤，它想投反对',
  ],
  without: ['队伍里没有我，我不放心', '少了我，这队不踏实', '带上我，我才敢点头'],
  own: ['我在队伍里，放心', '带上我没错，我是好人', '让我去，出了问题你们找我', '我的牌只会是成功', '有我在，这队稳一半'],
}
