import { type Proposal, proposalsFor } from '@/rooms/korvane/proposals'
import { called } from '@/rooms/seats'
import type { KorvaneReplay } from '../../../../protocol/endpoints/game'
import { EVIL_WON, GOOD_WON, roles, SEER, SERVANT } from '../../../../protocol/games/korvane'

/** A finished game of Korvane in words. */

const numerals = '一二三四五'
const nameOf = (role: number) => roles[role]?.name ?? ''

export const wonBy = ({ gameResult }: Pick<KorvaneReplay, 'gameResult'>) => ({
  evil: gameResult === EVIL_WON,
  good: gameResult === GOOD_WON,
})

/** The seer comes first, those without a name of their own last. */
const rank = (role: number) => (role === SEER ? 0 : role === SERVANT ? 2 : 1)

/** The roles that played: "梅林，派西维尔，忠臣×2". */
export function lineUp(side: KorvaneReplay['niceUser'] | undefined, between: string) {
  const played = (side?.user ?? []).map(({ userGame }) => userGame.selfRole)
  const kinds = [...new Set(played)].sort((one, other) => rank(one) - rank(other))
  return kinds
    .map((role) => {
      const count = played.filter((other) => other === role).length
      return `${nameOf(role)}${count > 1 ? `×${count}` : ''}`
    })
    .join(between)
}

export interface Chapter {
  title: string
  /** An early attack can break off a mission. */
  outcome?: 'passed' | 'failed'
  proposals: Proposal[]
  /** What else happened: who changed sides before it, the sword, and the goddess after it. */
  notes: Record<string, string>
}

type Told = Pick<KorvaneReplay, 'taskResult' | 'goddesCheckList' | 'goddesResultList' | 'roleChangeList'>

/** She looks after the second mission for the first time, and passes on to whoever she looked at. */
function goddessAfter(mission: number, { goddesCheckList = [], goddesResultList = [] }: Told) {
  const [from, to] = goddesCheckList.slice(Math.max(0, mission - 2), mission)
  if (mission < 2 || from === undefined || to === undefined) return undefined
  const found = goddesResultList[mission - 2]
  return `${called(from)}女神验${called(to)}${found === undefined ? '' : `：${found ? '好人' : '坏人'}`}`
}

const outcomes = [{ word: '中断' }, { word: '成功', outcome: 'passed' }, { word: '失败', outcome: 'failed' }] as const

/** The missions that were played, each with all that led to it. Of one that was broken off, the votes are worth reading, too, and who changed sides before. */
export function chaptersOf(game: Told): Chapter[] {
  return Object.entries(game.taskResult ?? {}).flatMap(([key, mission]) => {
    const [number, proposals] = [Number(key), proposalsFor(mission).filter(({ result }) => result)]
    const hasChanged = game.roleChangeList?.includes(number)
    if (!mission.isSuccess && !proposals.length && !hasChanged) return []
    const { word, ...outcome } = outcomes[mission.isSuccess]
    const team = (proposals.at(-1)?.team ?? []).map((seat) => seat + 1).join('，')
    const members = team || mission.isSuccess ? `（${team}）` : ''
    const against = mission.failAgainstCount > 0 ? `（${mission.failAgainstCount}张坏票）` : ''
    const { swordCutSeqId = -1 } = mission
    const notes = {
      换边: hasChanged && '兰斯洛特互换了阵营',
      宝剑: swordCutSeqId >= 0 && `用在了${called(swordCutSeqId)}身上`,
      女神: goddessAfter(number, game),
    }
    return {
      title: `第${numerals[number - 1]}个任务${members}${word}${against}`,
      ...outcome,
      proposals,
      notes: Object.fromEntries(Object.entries(notes).filter((note): note is [string, string] => Boolean(note[1]))),
    }
  })
}

/** Whom each of the evil side took for the seer. */
export const stabs = ({ killAttackList = [] }: Pick<KorvaneReplay, 'killAttackList'>) =>
  killAttackList.map(({ launchAttackRoleId, launchAttackSeqId, acceptAttackSeqId }) => {
    const choice = typeof acceptAttackSeqId === 'number' ? `选择了${called(acceptAttackSeqId)}` : '没有选择目标'
    return `${nameOf(launchAttackRoleId)}（${called(launchAttackSeqId)}）${choice}`
  })
