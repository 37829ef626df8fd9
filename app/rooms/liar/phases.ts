/*
 * Turns a status into the line above the table and the sounds that go with it. Both come from one
 * table keyed by phase: tipOf reads it for any status, while cuesOf first compares two statuses
 * and stays silent unless the moment has changed. The helpers for the challenge and for the living
 * players feed the entries of that table.
 */
import { phase } from '../../../protocol/games/liar'
import type { LiarStatus } from '../../../protocol/status'
import { called, isTaken } from '../seats'

/** What each phase says, and how it is heard. */

interface Phase {
  tip(status: LiarStatus): string
  cues?(status: LiarStatus): string[]
}

const challengeOf = ({ game }: LiarStatus) => game.statusData.challenge
/**
 * False also when there is no challenge, so a missing one reads as an honest play.
 */
export const isBluff = (status: LiarStatus) => challengeOf(status)?.questionResult === 1
export const isHit = (status: LiarStatus) => challengeOf(status)?.isDie === 1

/** Who still sits at the table, by seat. */
export const livingIn = ({ userList }: Pick<LiarStatus, 'userList'>) =>
  userList.user.filter(isTaken).filter(({ userGame }) => !userGame.isDie)

/**
 * Compares seat numbers strictly, so an empty videoSeqId never matches seat 0.
 */
const turnTip = ({ game, user }: LiarStatus) =>
  game.statusData.videoSeqId === user.userGame.seqId ? '轮到你出牌' : `${called(game.statusData.videoSeqId)}玩家出牌`
const verdictTip = (status: LiarStatus) =>
  `${called(challengeOf(status)?.lanchSeqId)}质疑${called(challengeOf(status)?.acceptSeqId)}${isBluff(status) ? '成功' : '失败'}`

/**
 * A phase without an entry has neither tip nor sound; one without cues is merely silent.
 */
const phases: Readonly<Record<number, Phase>> = {
  [phase.starting]: { tip: () => '游戏开始', cues: () => ['game_start'] },
  [phase.luck]: { tip: ({ game }) => `第${game.round}轮` },
  [phase.deal]: { tip: () => '发牌', cues: (status) => livingIn(status).map(() => 'fps') },
  [phase.turns]: {
    tip: turnTip,
    // Names the file by count and luck card: two cards played with luck card K give "2K". A count
    // of 0 gives no sound.
    cues: ({ game: { curRoundLuckCard: luck, statusData } }) =>
      statusData.lastProduceCount ? [`${statusData.lastProduceCount}${luck}`] : [],
  },
  [phase.challenge]: {
    tip: (status) => `${called(challengeOf(status)?.lanchSeqId)}质疑${called(challengeOf(status)?.acceptSeqId)}`,
    cues: () => ['zy'],
  },
  [phase.verdict]: {
    tip: (status) => `翻开${called(challengeOf(status)?.acceptSeqId)}的牌`,
    cues: (status) => [isBluff(status) ? 'bluff' : 'honest'],
  },
  [phase.shot]: { tip: verdictTip, cues: () => ['zdst', 'td', 'td', 'td'] },
  [phase.outcome]: {
    tip: (status) => `${called(challengeOf(status)?.failSeqId)}${isHit(status) ? '被淘汰' : '躲过一劫'}`,
    // The second sound depends on whether the shot hit.
    cues: (status) => ['pdcg', isHit(status) ? 'tt' : 'task_success_bgm'],
  },
  [phase.over]: { tip: () => '游戏结束' },
}

const cue = (name: string) => `_doc/gamehMusic/${name}.mp3`
export const MUSIC = cue('pzBg')
/** The sound that reminds a player who takes long. */
export const reminder = cue('pdsb')
/** The sound of the end of a game. */
export const applause = cue('task_success_bgm')

/**
 * Undefined for a phase that the table does not know.
 */
export const tipOf = (status: LiarStatus) => phases[status.game.status]?.tip(status)

/** Whether nothing has happened since. A phase can follow itself: then the turn has passed on. */
const isSameMoment = ({ game: now }: LiarStatus, { game: before }: LiarStatus) =>
  now.status === before.status && now.round === before.round && now.statusData.pile === before.statusData.pile

/**
 * Without an earlier status nothing sounds, so whoever just came in does not hear a moment that
 * has already begun. Names become paths only here, which is why the entries hold bare names.
 */
export function cuesOf(now: LiarStatus, before?: LiarStatus): string[] {
  if (!before || isSameMoment(now, before)) return []
  return (phases[now.game.status]?.cues?.(now) ?? []).map(cue)
}
