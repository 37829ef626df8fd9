/*
 * Maps each phase of the game to its texts, its sounds and the panel that opens, and answers from
 * that table what one reader sees. tipOf, hintOf and panelOf look up the row of the current
 * status; partsOf works out which parts the reader has, and the row is matched against them.
 * Entries may be functions of the status, so they are worked out anew for each one. Nothing is
 * stored here: the same status gives the same answer.
 */
import { phase, roles } from '../../../protocol/games/korvane'
import type { KorvaneStatus } from '../../../protocol/status'
import { called } from '../seats'
import { killerIn } from './sides'

/** One row says all that a phase means for the people at the table. */

/** The parts that a player can have in a phase, the most special first. */
type Part = 'watching' | 'speaker' | 'captain' | 'goddess' | 'assassin' | 'evil' | 'holder' | 'member' | 'player'

type Text = string | ((status: KorvaneStatus) => string)

interface Phase {
  /** What happens now. */
  tip: Text
  /** What the reader can do now, while a game runs: the first of their parts that has a line reads it. */
  hints?: Partial<Record<Part, Text>> & { player: Text }
  /** What is heard as it begins, one after the other. */
  cues?(status: KorvaneStatus): (string | number)[]
  /** What opens by itself, and for whom. */
  opens?: readonly [part: Part | 'everybody', panel: string]
}

/**
 * Gives the index in the seat list, from 0, or -1 when no occupied seat is marked as captain.
 */
export const captainOf = ({ userList }: KorvaneStatus) => userList.user.findIndex((seat) => !seat.isEmpty && seat.userGame.isCaptain === 1)

/** The mission that was played last. */
export const lastMission = ({ game }: Pick<KorvaneStatus, 'game'>) => Object.values(game.taskResult).findLast(({ isSuccess }) => isSuccess)
/**
 * A mission counts as played once its isSuccess is truthy: 1 is a success, another truthy value a
 * failure. Before the first result there is no last mission, and this is false.
 */
export const succeeded = (status: Pick<KorvaneStatus, 'game'>) => lastMission(status)?.isSuccess === 1

/**
 * The forced round wins when both flags are set. The cues of the team phase test the flags in the
 * same order, so that text and sound agree.
 */
const round = ({ game }: KorvaneStatus, forced: string, guarded: string, usual: string) =>
  game.bolForceTeamRound ? forced : game.bolProtectRound ? guarded : usual
const teamTip: Text = (status) => round(status, '强制轮，组队失败坏人胜', '保护轮，需要两张失败票', '队长请组队')
/**
 * An empty string means that nobody has the word. The comparison has to be strict about it,
 * because seat 0 is falsy too: floor 0 reads '1号玩家开始发言'.
 */
const speaking = ({ floor }: KorvaneStatus) => (floor === '' ? '玩家开始发言' : `${called(floor)}玩家开始发言`)

const killerOf = (status: KorvaneStatus) => roles[killerIn(status)]!.name

/**
 * A status without a row here gives no tip, no panel and an empty hint. The cards phase has no
 * cues of its own, since cuesOf plays the greeting of the player's role there.
 */
export const phases: Readonly<Record<number, Phase>> = {
  [phase.waiting]: { tip: '就要开始了，快准备吧' },
  [phase.starting]: { tip: '游戏开始', cues: () => ['game_start'] },
  [phase.grab]: {
    tip: '抢身份',
    hints: { player: '想当谁就抢谁，不抢会随机发', watching: '玩家正在抢身份' },
    cues: () => ['fapai'],
    opens: ['player', 'grab'],
  },
  [phase.cards]: {
    tip: '确认自己身份',
    hints: { player: '记住你的身份，别让别人知道', watching: '玩家正在看自己的身份' },
    opens: ['player', 'role'],
  },
  [phase.team]: {
    tip: teamTip,
    hints: {
      player: (status) => `${called(captainOf(status))}是队长，正在选${status.game.statusData.teamNum}名队员`,
      captain: ({ game }) => `你是队长，选${game.statusData.teamNum}个你相信的人去做任务`,
    },
    // These are bare names; cuesOf turns them into paths. The captain's file is named by the index
    // from 0, so index 1 plays '1player' although the text says '2号'.
    cues: (status) =>
      status.game.bolForceTeamRound
        ? ['qiangzhilun']
        : status.game.bolProtectRound
          ? ['baohulun']
          : [`${captainOf(status)}player`, 'set_team'],
    opens: ['captain', 'team'],
  },
  [phase.sword]: {
    tip: '队长分配宝剑中',
    hints: { player: '拿到宝剑的人，可以翻转一张任务牌', captain: '把宝剑交给一名你相信的队员' },
    opens: ['captain', 'sword'],
  },
  [phase.speeches]: {
    tip: speaking,
    hints: { player: '听听每个人相信谁，一会儿要投票', speaker: '说说你相信谁、怀疑谁，说完点“结束发言”' },
    cues: () => ['team_talk'],
  },
  [phase.confirm]: {
    tip: '队长确认组队',
    hints: { player: '队长还可以换一次人', captain: '听完大家的话，可以换人，也可以就这样出发' },
    cues: () => ['leader_sure_team'],
    opens: ['captain', 'team'],
  },
  [phase.confirmSword]: {
    tip: '队长分配宝剑中',
    hints: { player: '队长还可以把宝剑换给别人', captain: '宝剑可以换人，也可以不换' },
    opens: ['captain', 'sword'],
  },
  [phase.vote]: {
    tip: '投票，票数过半队伍通过',
    hints: {
      player: ({ game }) => (game.bolForceTeamRound ? '最后一次机会：没过半，坏人直接获胜' : '相信他们就同意，没过半就换队长'),
      watching: '等待玩家投票',
    },
    cues: () => ['team_vote'],
    opens: ['player', 'vote'],
  },
  [phase.voted]: {
    // An accepted team is tested first, so the forced round matters only after a refusal, where it
    // decides between the end of the game and the next captain. The cues below branch alike.
    tip: ({ game }) =>
      game.statusData.teamResult ? '组队成功，请玩家做任务' : game.bolForceTeamRound ? '组队失败，坏人获胜' : '组队失败，下位队长组队',
    hints: { player: '谁同意、谁反对，都记在“记录”里' },
    cues: ({ game }) => [game.statusData.teamResult ? 'team_success' : game.bolForceTeamRound ? 'qiangzhilun_fail' : 'team_fail'],
    opens: ['everybody', 'voted'],
  },
  [phase.mission]: {
    tip: '组队成功，请玩家做任务',
    hints: { player: '队员正在暗中出牌，好人只能出成功', member: '出一张牌，没人知道是谁出的' },
    cues: () => ['team_success_please_task'],
    opens: ['member', 'cards'],
  },
  [phase.cut]: {
    tip: '宝剑使用中',
    hints: { player: '宝剑能让成功变失败，也能让失败变成功', holder: '可以砍一名队员的牌，也可以不砍' },
    opens: ['holder', 'cut'],
  },
  [phase.done]: {
    tip: (status) => (succeeded(status) ? '任务成功' : '任务失败'),
    hints: { player: '先赢三次任务的一方占上风' },
    cues: (status) => (succeeded(status) ? ['task_success_bgm', 'task_success'] : ['task_fail_bgm', 'task_fail']),
    opens: ['everybody', 'done'],
  },
  [phase.check]: {
    tip: '女神验人阶段',
    hints: {
      player: ({ game }) => `${called(game.statusData.curGoddessSeqId)}拿着女神，可以看一个人是好是坏`,
      goddess: '选一个人，看看他是好人还是坏人',
    },
    // The first cue is the bare seat index, which becomes a file name of its own, while the hint
    // above passes the same index through called.
    cues: ({ game }) => [game.statusData.curGoddessSeqId, 'god', 'sel_player', 'gameC_god_bgm'],
    opens: ['goddess', 'check'],
  },
  [phase.checked]: {
    tip: '女神验人阶段',
    hints: { player: '被查验的人成为下一位女神' },
    cues: ({ game }) => ['god_sure_bgm', `${game.statusData.showCheckSeqId}player`, 'next_god'],
    opens: ['everybody', 'checked'],
  },
  [phase.plot]: {
    tip: (status) => (status.floor === '' ? '坏人刺杀讨论阶段' : speaking(status)),
    hints: { player: '坏人在猜谁是梅林，猜错好人才算赢', speaker: '说说谁最像梅林，说完点“结束发言”', evil: '听听队友觉得谁是梅林' },
    cues: () => ['kill_bad_talk'],
  },
  [phase.attack]: {
    tip: '刺杀选人阶段',
    hints: {
      player: (status) => `${killerOf(status)}正在选人，梅林千万别出声`,
      assassin: '选出梅林，刺中就反败为胜',
      evil: (status) => `选中梅林，能获得大量战力值和MVP积分（非${killerOf(status)}角色选择不会改变游戏结果）`,
    },
    // The panel opens for 'evil' alone, and so does the sound: other players and spectators hear
    // nothing as this phase begins.
    cues: (status) => (partsOf(status).includes('evil') ? ['sel_kill'] : []),
    opens: ['evil', 'attack'],
  },
  [phase.attacked]: {
    tip: ({ game }) => (game.statusData.killResult ? '刺杀梅林成功' : '刺杀梅林失败'),
    hints: { player: ({ game }) => (game.statusData.killResult ? '坏人反败为胜' : '好人守住了胜利') },
    cues: ({ game }) => (game.statusData.killResult ? ['assassinate', 'kill_success'] : ['kill_fail_bgm', 'kill_fail']),
    opens: ['everybody', 'attacked'],
  },
  [phase.over]: { tip: '游戏结束' },
}

/**
 * The order is a ranking, because hintOf takes the first part that has a line. A captain who is
 * also a member therefore reads the captain's hint wherever the phase has one.
 */
function partsOf({ user, floor, bolSpectator }: KorvaneStatus): Part[] {
  // Spectators get no other part, not even 'player', which keeps them out of panels that ask for a
  // decision.
  if (bolSpectator) return ['watching']
  const { seqId, isCaptain, isGoddess, isMember, isSwordHolder, attackCoin } = user.userGame
  // attackCoin carries two facts: undefined means no part in the attack, 0 makes the reader both
  // 'assassin' and 'evil', and 50 makes them 'evil' only. That is why a panel for 'evil' reaches
  // the assassin as well.
  const parts: [Part, unknown][] = [
    ['speaker', floor === seqId],
    ['captain', isCaptain],
    ['goddess', isGoddess],
    // Everybody else on the evil side pays for a guess, or may make none.
    ['assassin', attackCoin === 0],
    ['evil', attackCoin !== undefined],
    ['holder', isSwordHolder],
    ['member', isMember],
    ['player', true],
  ]
  return parts.flatMap(([part, is]) => (is ? part : []))
}

const written = (text: Text | undefined, status: KorvaneStatus) => (typeof text === 'function' ? text(status) : text)

export const tipOf = (status: KorvaneStatus) => written(phases[status.game.status]?.tip, status)

const hasDecided = ({ game, user }: KorvaneStatus) => game.statusData.doneSeqIdList.includes(user.userGame.seqId)

/**
 * A decision already made comes before any part. Otherwise the first part with a line counts, and
 * a reader without one, such as a spectator in the team phase, gets the line for 'player'.
 */
export function hintOf(status: KorvaneStatus): string {
  if (hasDecided(status)) return '已经选好，等等其他人'
  const hints = phases[status.game.status]?.hints
  const part = partsOf(status).find((one) => hints?.[one])
  return written(hints?.[part ?? 'player'], status) ?? ''
}

/** The panel that waits for the player, until they have done what it asks. */
export function panelOf(status: KorvaneStatus): string | undefined {
  // A phase that opens nothing leaves part undefined, and the result is undefined. Having decided
  // closes panels for 'everybody' too.
  const [part, panel] = phases[status.game.status]?.opens ?? []
  return part && !hasDecided(status) && (part === 'everybody' || partsOf(status).includes(part)) ? panel : undefined
}
