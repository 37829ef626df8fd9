import { phase } from '../../../protocol/games/drovask'
import type { SeatOrNone } from '../../../protocol/status'
import { called, seatNumber } from '../seats'
import type { Daytime } from '../game'

/** Who reads a hint. Whoever has the word, or has died, may do other things than the rest of the table. */
export type Audience = 'storyteller' | 'player' | 'speaker' | 'dead' | 'spectator'

interface Nominated {
  launchSeqId: SeatOrNone
  passiveSeqId: SeatOrNone
}

interface Phase {
  /** What happens now. */
  tip: string | ((nomination: Nominated) => string)
  /** What the reader can do now. Who has no line of their own reads the player's. */
  hints: { player: string } & Partial<Record<Audience, string>>
  /** It is day, unless said otherwise. */
  time?: Daytime
  /** What is heard as it begins, one after the other; the night and the day announce themselves. */
  cues?: (nomination: Nominated) => (string | number)[]
}

/** One row says all that a phase means for the people in the room. */
export const phases: Record<number, Phase> = {
  [phase.waiting]: {
    tip: '即将开始，请准备',
    hints: {
      player: '都准备好后，说书人开局',
      storyteller: '至少5名玩家，都准备好就能开始',
      spectator: '点一个空座位就能入座',
    },
  },
  [phase.starting]: { tip: '游戏开始', hints: { player: '角色马上揭晓' }, cues: () => ['game_start'] },
  [phase.casting]: {
    tip: '等待说书人配剧本',
    hints: { player: '说书人正在挑选这一局的角色', storyteller: '点“配置角色”，选好后发给大家' },
  },
  [phase.roles]: {
    tip: '请查看自己身份',
    hints: { player: '记住你的身份，别让别人知道', storyteller: '玩家正在看身份，稍后入夜', spectator: '玩家正在看自己的身份' },
    time: 'night',
  },
  [phase.day]: {
    tip: '天亮了，开始自由讨论',
    hints: {
      player: '点“公聊”说说看法，点“私聊”打听消息',
      storyteller: '大家聊够了，就进入提名',
      spectator: '听听他们怎么说',
    },
  },
  [phase.nominating]: {
    tip: '提名阶段',
    hints: {
      player: '怀疑谁，就点“发起提名”',
      dead: '死者不能提名，但还能说话',
      storyteller: '可以代玩家提名；没人提名就进入处决',
      spectator: '等待玩家发起提名',
    },
  },
  [phase.accusing]: {
    tip: ({ launchSeqId }) => `${called(launchSeqId)}发言中`,
    hints: { player: '先听提名人说明理由', speaker: '说话或打字讲讲理由，讲完点麦克风结束' },
    cues: ({ launchSeqId, passiveSeqId }) => [seatNumber(launchSeqId), 'timing', seatNumber(passiveSeqId)],
  },
  [phase.defending]: {
    tip: ({ passiveSeqId }) => `请${called(passiveSeqId)}自辩`,
    hints: { player: '听完自辩就投票', speaker: '说话或打字为自己辩护，讲完点麦克风结束' },
    cues: ({ passiveSeqId }) => [seatNumber(passiveSeqId), 'zibian'],
  },
  [phase.voting]: {
    tip: '请进行投票',
    hints: { player: '同意处决就投票，不同意就弃票', storyteller: '等待玩家投票', spectator: '等待玩家投票' },
  },
  [phase.executing]: {
    tip: '处决阶段',
    hints: { player: '等说书人宣布今天的结果', storyteller: '有人得票最高就先处决，再进入黑夜' },
  },
  [phase.night]: {
    tip: '天黑了，请行动',
    hints: {
      player: '有夜间技能的话，在私聊里告诉说书人',
      dead: '夜里很安静，等天亮吧',
      storyteller: '跟着亮起的键走，天就亮了',
      spectator: '夜里发生了什么，天亮就知道',
    },
    time: 'night',
  },
  [phase.over]: { tip: '游戏结束', hints: { player: '马上揭晓所有身份' } },
}

/** The hints that differ in the party room, where the storyteller calls the votes and the host starts. */
const freeHints: Record<number, Phase['hints']> = {
  [phase.waiting]: { player: '都准备好后，房主开局', storyteller: '你来说书。都准备好后，房主开局', spectator: '点一个空座位就能入座' },
  [phase.day]: { ...phases[phase.day]!.hints, storyteller: '随时可以发起投票，聊够了就天黑' },
  [phase.voting]: { ...phases[phase.voting]!.hints, player: '同意就投票，不同意就反对' },
}

export const tipOf = (status: number, nomination: Nominated): string | undefined => {
  const tip = phases[status]?.tip
  return typeof tip === 'function' ? tip(nomination) : tip
}

export const hintOf = (status: number, reader: Audience, isFree = false): string => {
  const hints = (isFree && freeHints[status]) || phases[status]?.hints
  return hints?.[reader] ?? hints?.player ?? ''
}

/** The file of a sound. A number is the sound that says it. */
export const cue = (name: string | number) => `_doc/gamecMusic/${name}.mp3`
