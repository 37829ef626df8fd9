import { isEvilGroup, roleOf } from '../../../catalogue/roles'
import { called } from '../../record'
import type { Memory } from '../../whispers'
import type { News } from '../news'
import { abilityOf, keepsLearning } from '../rulebook'
import { isAlive, nameOf, seatsOf, type Town } from '../town'
import { type Claims, claimsIn } from './claims'
import { accusedIn } from '../../opinions'

/** Why somebody looks suspicious. Every reason can be checked in the record, which has what was written and not what was only said; the better one stands first. */

export interface Reason {
  /** The same thing in other words. `{}` is the suspect; other names in braces stand in `names`. */
  texts: string[]
  names?: Record<string, string>
}

export const isAgainst = (news: News, seat: number) =>
  (news.kind === 'role' && isEvilGroup(roleOf(news.role)!.group) && news.seats.includes(seat)) ||
  (news.kind === 'demon' && news.found && news.seats.includes(seat)) ||
  (news.kind === 'neighbours' && news.count > 0 && news.seats.includes(seat))

/** Good news about two players, both of whom say to be somebody else. */
const isRefuted = (news: News, claims: Claims) =>
  news.kind === 'role' &&
  !isEvilGroup(roleOf(news.role)!.group) &&
  news.seats.every((seat) => claims.has(seat) && claims.get(seat)!.role !== news.role)

export function reasonsAgainst(town: Town, seat: number, suspect: number, memory: Memory, ownRole: number, ownNews: News[]): Reason[] {
  const claims = claimsIn(town, memory, seat)
  const claim = claims.get(suspect)
  const role = claim ? nameOf(claim.role) : ''
  const rival = [...claims].find(([other, one]) => other !== suspect && other !== seat && one.role === claim?.role)?.[0]
  const witness = [...claims].find(
    ([other, { news }]) => other !== suspect && other !== seat && Object.values(news).some((one) => isAgainst(one, suspect)),
  )?.[0]
  const lines = memory.lines.filter(({ publicSeqId }) => publicSeqId === suspect)
  const votes = town.votes.flatMap(({ voteData }) => voteData)
  const hands = votes.filter(({ list }) => list.voteTrue.includes(suspect))
  const wronged = seatsOf(town).findLast(
    (other) =>
      other !== suspect &&
      other !== seat &&
      town.players[other]!.executed !== undefined &&
      hands.some(({ beVoteSeqId, list }) => beVoteSeqId === other && !list.voteTrue.includes(seat)),
  )
  const isSpared =
    claim && isAlive(town.players[suspect]!) && town.round >= 6 && abilityOf(claim.role)?.wakes === 'every' && keepsLearning(claim.role)

  const today = memory.lines.filter(({ mRound, publicSeqId }) => publicSeqId !== undefined && mRound === town.round)
  const ally = today.findLast(
    ({ publicSeqId, content }) => publicSeqId !== seat && publicSeqId !== suspect && accusedIn(content).includes(suspect),
  )?.publicSeqId
  const isSilent = claim && !Object.keys(claim.news).length
  const reasons: [isSo: unknown, texts: string[], names?: Record<string, string>][] = [
    [
      claim?.role === ownRole,
      ['{}说自己是{role}？我才是{role}', '{role}只有一个，我才是{role}，{}是冒充的', '{}抢了我的身份，我才是{role}'],
      { role },
    ],
    [
      claim?.before,
      ['{}先说自己是{before}，后来又变成了{role}', '{}一会儿是{before}，一会儿是{role}', '{}的身份换得比衣服还快，{before}呢？'],
      { role, before: nameOf(claim?.before ?? 0) },
    ],
    [
      ownNews.some((news) => isAgainst(news, suspect)),
      ['{}躲不掉，我的消息就指着他', '我夜里得到的消息，偏偏就和{}有关', '别忘了我的消息，{}就在里面'],
    ],
    [
      claim && Object.values(claim.news).some((news) => isRefuted(news, claims)),
      ['{}的消息和大家说的对不上', '{}说的那两个人，没一个认的', '把{}的消息核对了一遍，是假的'],
    ],
    [
      rival !== undefined,
      ['{}和{rival}都说自己是{role}，总有一个在说谎', '两个{role}？{}和{rival}，必有一个在骗人', '{}和{rival}撞了身份，总有一个可疑'],
      { role, rival: called(rival ?? 0) },
    ],
    [
      witness !== undefined,
      ['{}还没解释{witness}的消息', '{}躲也没用，{witness}的消息说的就是他', '按{witness}的说法，{}的嫌疑最大'],
      { witness: called(witness ?? 0) },
    ],
    [isSpared, ['{}天天有消息，恶魔却从来不碰他', '恶魔怎么舍得留着{}这个{role}？', '{}说自己是{role}，居然活到今天'], { role }],
    [
      wronged !== undefined,
      ['处决{dead}的时候，{}也举了手，可事情还没完', '{}投过{dead}，那一票可没帮上忙', '当初喊着投{dead}的人里，就有{}'],
      { dead: called(wronged ?? 0) },
    ],
    [
      votes.length > 2 && !hands.length && votes.some(({ list }) => list.voteTrue.includes(seat)),
      ['投了好几轮票，{}一次手都没举过', '{}的手像是粘在桌上了，一票都没投', '{}谁也不得罪，一票不投'],
    ],
    [
      !claim && town.round > 1,
      [
        '公聊里还找不到{}的身份',
        '{}的身份到现在还是个谜',
        '{}还没在公聊里报身份',
        ...(seatsOf(town).every((other) => other === suspect || claims.has(other)) ? ['大家都写了自己是谁，就差{}了'] : []),
      ],
    ],
    [
      (!claim || isSilent) && lines.some(({ content }) => accusedIn(content).length),
      ['{}急着怀疑别人，自己的事却说得少', '{}指别人的时候，倒是挺有精神', '{}总想把火引到别人身上'],
    ],
    [
      today.length > 7 && !lines.some(({ mRound }) => mRound === town.round),
      ['{}今天在公聊里太安静了', '{}今天一个字都没写', '公聊里今天没见过{}'],
    ],
    [
      isSilent && ['first', 'every'].includes(abilityOf(claim.role)?.wakes ?? '') && abilityOf(claim.role)!.learns,
      ['{}说自己是{role}，却什么消息也拿不出来', '哪有{role}没消息的？{}得说清楚', '{}这个{role}，到现在一条消息都没给'],
      { role },
    ],
    [
      isSilent,
      [
        '{role}这个身份谁都能说，{}拿什么证明？',
        '{}那句“{role}”，我听着有点虚',
        '{}挑了个不用给消息的身份，真省事',
        '{role}？{}这个身份，没人能核对',
      ],
      { role },
    ],
    [
      ally !== undefined,
      ['我同意{ally}，{}可疑', '{ally}说出了我想说的，{}不对劲', '我站{ally}这边，我也怀疑{}', '{ally}的话有道理，我不信{}'],
      { ally: called(ally ?? 0) },
    ],
  ]
  return reasons.flatMap(([isSo, texts, names]) => (isSo ? { texts, names } : []))
}

/** What robots say against somebody for want of a reason. */
export const feelings = [
  '我说不上为什么，就是{}',
  '看了一圈，我的目光又停在{}身上',
  '{}刚才看我的眼神怪怪的',
  '如果只能选一个，我选{}',
  '{}笑得太早了',
  '每次提到恶魔，{}就低头',
  '我的直觉一直在喊{}',
  '先从{}问起吧',
  '{}坐得太直了，像排练过的',
  '{}一举手，我后背就发凉',
  '名单划来划去，最后还剩{}',
  '{}老在看别人的脸色',
  '我对{}的信任，只剩一小勺了',
  '谁都有点怪，{}怪得最整齐',
]
