import { phase } from '../../../protocol/games/quick'
import type { QuickStatus } from '../../../protocol/status'
import { called, seatNumber } from '../seats'
import { type Audience, phases as story, tipOf as storyTip } from '../town/phases'
import type { Daytime } from '../game'

/** Whoever has something to do at night reads another hint than those who sleep. */
type Reader = Exclude<Audience, 'storyteller'> | 'awake' | 'evil' | 'host' | 'again'

interface Phase {
  /** What happens now. */
  tip: string | ((data: QuickStatus['game']['statusData']) => string)
  /** What the reader can do now. Who has no line of their own reads the player's. */
  hints: { player: string } & Partial<Record<Reader, string>>
  /** It is day, unless said otherwise. */
  time?: Daytime
  /** What is heard as it begins, one after the other. */
  cues?: (status: QuickStatus) => (string | number)[]
}

const sentence = 'PK台上票最多、够半数的人被处决'
const asleep = { player: '闭上眼睛，轮到你时会叫醒你', spectator: '有技能的人正在行动' }
const night = { time: 'night', cues: ({ game }: QuickStatus) => (game.skill?.sound ? [game.skill.sound] : []) } as const
/** A phase whose tip and sounds are those of the storyteller's room. */
const trial = (status: number, hints: Phase['hints']): Phase => ({
  tip: ({ roundLastNominationData }) => storyTip(status, roundLastNominationData)!,
  hints,
  cues: ({ game }) => story[status]!.cues!(game.statusData.roundLastNominationData),
})

/** One row says all that a phase means for the people in the room. Nobody has to know the game before. */
export const phases: Record<number, Phase> = {
  [phase.waiting]: {
    tip: '即将开始,请准备',
    hints: {
      player: '人齐了就开局，机器人会来补位',
      host: '等朋友进来，或者现在就开始',
      again: '真相都写在下面，看完再来一局',
      spectator: '点一个空座位就能入座',
    },
  },
  [phase.starting]: { tip: '游戏开始', hints: { player: '每人会得到一个秘密身份' }, cues: () => ['game_start'] },
  [phase.grabbing]: { tip: '抢身份', hints: { player: '想当谁可以抢，不抢就随机发', spectator: '玩家正在抢身份' } },
  [phase.roles]: {
    tip: '请查看自己身份',
    hints: { player: '记住你的身份，别让别人知道', spectator: '玩家正在看自己的身份' },
    cues: ({ user }) => (user.userGame.showRole ? [`Role-${user.userGame.showRole}-4000`] : []),
  },
  [phase.dusk]: {
    tip: '天黑了',
    hints: { player: '夜里，有技能的人会醒来', evil: '头像下写着同伴是谁，夜里只有你们能说话' },
    time: 'night',
    cues: () => ['night'],
  },
  [phase.firstDeeds]: {
    tip: '首夜行动1阶段',
    hints: { ...asleep, awake: '点上面的头像，选好后点确定', evil: '点“私聊”，和同伴商量对策' },
    ...night,
  },
  [phase.firstNews]: {
    tip: '首夜行动2阶段',
    hints: {
      ...asleep,
      player: '天亮后要介绍自己，先想好怎么说',
      awake: '你的技能带来了线索，请记住它',
      evil: '点“私聊”，商量白天假扮谁',
    },
    ...night,
  },
  [phase.deeds]: {
    tip: '夜晚行动1阶段',
    hints: { ...asleep, awake: '点上面的头像，选好后点确定', evil: '点“私聊”，和同伴商量今晚杀谁', dead: '你已经死亡，等天亮再说话' },
    time: 'night',
    cues: (status) => ['night', ...night.cues(status)],
  },
  [phase.news]: {
    tip: '夜晚行动2阶段',
    hints: {
      ...asleep,
      player: '想一想，白天谁的话对不上',
      awake: '你的技能带来了线索，请记住它',
      evil: '点“私聊”，商量白天怎么说',
      dead: '你已经死亡，等天亮再说话',
    },
    ...night,
  },
  [phase.morning]: {
    tip: '天亮了',
    hints: { player: '看看昨晚发生了什么' },
    cues: ({ game: { statusData } }) => {
      const dead = statusData.roundNightDieSeqId
      return ['day', 'xiaoniao', ...(dead === '' ? ['pinganye'] : ['zuoye', seatNumber(dead), 'siwang'])]
    },
  },
  [phase.speeches]: {
    tip: ({ currentSpeakerSeqId }) => `${called(currentSpeakerSeqId)}玩家发言`,
    hints: {
      player: '大家轮流发言，听听谁的话对不上',
      speaker: '说说你是谁、知道什么，说完点麦克风结束',
      dead: '死者不再依次发言，等会儿可以自由说话',
      spectator: '玩家依次发言',
    },
    cues: ({ game }) => ['qing', seatNumber(game.statusData.currentSpeakerSeqId), 'kaishishunxufayan'],
  },
  [phase.discussion]: {
    tip: ({ mayNominate }) => (mayNominate ? '距离结束' : '距离提名'),
    hints: {
      player: '自由发言：怀疑谁，就点“发起提名”',
      awake: '猎手，你可以点“刺杀”放箭，整局只有一次',
      dead: '你还能说话，也还有最后一票',
      spectator: '大家在找恶魔',
    },
    cues: () => ['ziyoufayn'],
  },
  [phase.lastDiscussion]: {
    tip: '自由发言,距离处决',
    hints: { player: sentence, dead: '你还能说话，也还有最后一票' },
    cues: () => ['9100'],
  },
  [phase.accusing]: trial(phase.accusing, { player: '先听提名人说明理由', speaker: '说说你为什么提名，说完点麦克风结束' }),
  [phase.defending]: trial(phase.defending, { player: '听完自辩就投票', speaker: '为自己辩护，说完点麦克风结束' }),
  [phase.voting]: { tip: '投票:票数大于0票进入PK台', hints: { player: sentence, spectator: '等待玩家投票' }, cues: () => ['startVote'] },
  [phase.tied]: { tip: 'PK状态', hints: { player: '票数相同，今天没有人会被处决' } },
  [phase.executing]: {
    tip: '处决阶段',
    hints: { player: sentence },
    cues: ({ game: { statusData }, msgList }) => {
      const executed = statusData.roundExecutionSeqId
      if (executed === '') return ['pinganri']
      const isDirect = msgList.msg[0]?.content.endsWith('直接被处决')
      return [...(isDirect ? ['zhenjiezhe'] : []), seatNumber(executed), 'beichujue']
    },
  },
  [phase.over]: { tip: '游戏结束', hints: { player: '马上揭晓所有身份' } },
}

export const timeOf = ({ game }: QuickStatus): Daytime => phases[game.status]?.time ?? 'day'
/** Whether the player's own card has something to do or to tell: by night for as long as it is awake, by day until it was used. */
export const isAwake = (status: QuickStatus) => Boolean(status.game.skill && (timeOf(status) === 'night' || !status.game.skill.used))

export function tipOf({ game }: QuickStatus): string | undefined {
  const tip = phases[game.status]?.tip
  return typeof tip === 'function' ? tip(game.statusData) : tip
}

export function hintOf(status: number, reader: Reader): string {
  const hints = phases[status]?.hints
  return hints?.[reader] ?? hints?.player ?? ''
}
