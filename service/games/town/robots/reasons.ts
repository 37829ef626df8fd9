import type { Vote } from '../../../../protocol/status'
import { isEvilGroup, roleOf } from '../../../catalogue/roles'
import { called } from '../../record'
import type { Memory } from '../../whispers'
import type { News } from '../news'
import { abilityOf, keepsLearning } from '../rulebook'
import { isAlive, nameOf, seatsOf, type Town } from '../town'
import { type Claim, type Claims, claimsIn } from './claims'
import { accusedIn } from '../../opinions'

/** Why somebody looks suspicious. Every reason can be checked in the record, which has what was written and not what was only said. */

/** What a robot knows of somebody whom it suspects. */
interface Case {
  town: Town
  seat: number
  suspect: number
  ownRole: number
  ownNews: News[]
  claims: Claims
  /** Who the suspect says to be. */
  claim: Claim | undefined
  /** What the suspect has written, and what everybody has written today. */
  lines: Memory['lines']
  today: Memory['lines']
  /** All votes, and those for which the suspect raised a hand. */
  votes: Vote[]
  hands: Vote[]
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

const isSomebodyElse = ({ seat, suspect }: Case, other: number | undefined) => other !== seat && other !== suspect

/** Who else says to be the same. */
const rivalOf = (about: Case) =>
  [...about.claims].find(([other, { role }]) => isSomebodyElse(about, other) && role === about.claim?.role)?.[0]

/** Whose news point at the suspect. */
const witnessAgainst = (about: Case) =>
  [...about.claims].find(
    ([other, { news }]) => isSomebodyElse(about, other) && Object.values(news).some((one) => isAgainst(one, about.suspect)),
  )?.[0]

/** Who was executed by the suspect's hand, and not by the robot's own. */
const executedBy = (about: Case) =>
  seatsOf(about.town).findLast(
    (other) =>
      isSomebodyElse(about, other) &&
      about.town.players[other]!.executed !== undefined &&
      about.hands.some(({ beVoteSeqId, list }) => beVoteSeqId === other && !list.voteTrue.includes(about.seat)),
  )

/** Who else has accused the suspect today. */
const allyAgainst = (about: Case) =>
  about.today.findLast(({ publicSeqId, content }) => isSomebodyElse(about, publicSeqId) && accusedIn(content).includes(about.suspect))
    ?.publicSeqId

/** The demon lets somebody live who learns more with every night. */
const isSpared = ({ town, suspect, claim }: Case) =>
  claim && isAlive(town.players[suspect]!) && town.round >= 6 && abilityOf(claim.role)?.wakes === 'every' && keepsLearning(claim.role)

/** Says who they are, and nothing of what they know. */
const isSilent = ({ claim }: Case) => claim && !Object.keys(claim.news).length
const mustKnow = ({ claim }: Case) => {
  const { wakes, learns } = (claim && abilityOf(claim.role)) ?? {}
  return learns && (wakes === 'first' || wakes === 'every')
}

type Names = Record<string, string>
const naming = (name: string, seat: number | undefined): Names | undefined => (seat === undefined ? undefined : { [name]: called(seat) })

/** The better one stands first: whether it holds, maybe by the names of others, and the same thing in other words. `{}` is the suspect, and `{role}` who they say to be. */
const reasons: [holds: (about: Case) => Names | boolean | number | undefined, texts: string[] | ((about: Case) => string[])][] = [
  [
    ({ claim, ownRole }) => claim?.role === ownRole,
    ['{}说自己是{role}？我才是{role}', '{role}只有一个，我才是{role}，{}是冒充的', '{}抢了我的身份，我才是{role}'],
  ],
  [
    ({ claim }) => claim?.before && { before: nameOf(claim.before) },
    ['{}先说自己是{before}，后来又变成了{role}', '{}一会儿是{before}，一会儿是{role}', '{}的身份换得比衣服还快，{before}呢？'],
  ],
  [
    ({ ownNews, suspect }) => ownNews.some((news) => isAgainst(news, suspect)),
    ['{}躲不掉，我的消息就指着他', '我夜里得到的消息，偏偏就和{}有关', '别忘了我的消息，{}就在里面'],
  ],
  [
    ({ claim, claims }) => claim && Object.values(claim.news).some((news) => isRefuted(news, claims)),
    ['{}的消息和大家说的对不上', '{}说的那两个人，没一个认的', '把{}的消息核对了一遍，是假的'],
  ],
  [
    (about) => naming('rival', rivalOf(about)),
    ['{}和{rival}都说自己是{role}，总有一个在说谎', '两个{role}？{}和{rival}，必有一个在骗人', '{}和{rival}撞了身份，总有一个可疑'],
  ],
  [
    (about) => naming('witness', witnessAgainst(about)),
    ['{}还没解释{witness}的消息', '{}躲也没用，{witness}的消息说的就是他', '按{witness}的说法，{}的嫌疑最大'],
  ],
  [isSpared, ['{}天天有消息，恶魔却从来不碰他', '恶魔怎么舍得留着{}这个{role}？', '{}说自己是{role}，居然活到今天']],
  [
    (about) => naming('dead', executedBy(about)),
    ['处决{dead}的时候，{}也举了手，可事情还没完', '{}投过{dead}，那一票可没帮上忙', '当初喊着投{dead}的人里，就有{}'],
  ],
  [
    ({ votes, hands, seat }) => votes.length > 2 && !hands.length && votes.some(({ list }) => list.voteTrue.includes(seat)),
    ['投了好几轮票，{}一次手都没举过', '{}的手像是粘在桌上了，一票都没投', '{}谁也不得罪，一票不投'],
  ],
  [
    ({ claim, town }) => !claim && town.round > 1,
    ({ town, suspect, claims }) => [
      '公聊里还找不到{}的身份',
      '{}的身份到现在还是个谜',
      '{}还没在公聊里报身份',
      ...(seatsOf(town).every((other) => other === suspect || claims.has(other)) ? ['大家都写了自己是谁，就差{}了'] : []),
    ],
  ],
  [
    (about) => (!about.claim || isSilent(about)) && about.lines.some(({ content }) => accusedIn(content).length),
    ['{}急着怀疑别人，自己的事却说得少', '{}指别人的时候，倒是挺有精神', '{}总想把火引到别人身上'],
  ],
  [
    ({ today, suspect }) => today.length > 7 && !today.some(({ publicSeqId }) => publicSeqId === suspect),
    ['{}今天在公聊里太安静了', '{}今天一个字都没写', '公聊里今天没见过{}'],
  ],
  [
    (about) => isSilent(about) && mustKnow(about),
    ['{}说自己是{role}，却什么消息也拿不出来', '哪有{role}没消息的？{}得说清楚', '{}这个{role}，到现在一条消息都没给'],
  ],
  [
    isSilent,
    [
      '{role}这个身份谁都能说，{}拿什么证明？',
      '{}那句“{role}”，我听着有点虚',
      '{}挑了个不用给消息的身份，真省事',
      '{role}？{}这个身份，没人能核对',
    ],
  ],
  [
    (about) => naming('ally', allyAgainst(about)),
    ['我同意{ally}，{}可疑', '{ally}说出了我想说的，{}不对劲', '我站{ally}这边，我也怀疑{}', '{ally}的话有道理，我不信{}'],
  ],
]

export interface Reason {
  /** The same thing in other words. `{}` is the suspect; other names in braces stand in `names`. */
  texts: string[]
  names: Names
}

export function reasonsAgainst(town: Town, seat: number, suspect: number, memory: Memory, ownRole: number, ownNews: News[]): Reason[] {
  const claims = claimsIn(town, memory, seat)
  const claim = claims.get(suspect)
  const lines = memory.lines.filter(({ publicSeqId }) => publicSeqId === suspect)
  const today = memory.lines.filter(({ mRound, publicSeqId }) => publicSeqId !== undefined && mRound === town.round)
  const votes = town.votes.flatMap(({ voteData }) => voteData)
  const hands = votes.filter(({ list }) => list.voteTrue.includes(suspect))
  const about: Case = { town, seat, suspect, ownRole, ownNews, claims, claim, lines, today, votes, hands }
  const role = claim ? nameOf(claim.role) : ''
  return reasons.flatMap(([holds, texts]) => {
    const found = holds(about)
    if (!found) return []
    return { texts: typeof texts === 'function' ? texts(about) : texts, names: { role, ...(typeof found === 'object' && found) } }
  })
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
