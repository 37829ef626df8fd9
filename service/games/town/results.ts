import type { DravelReplay } from '../../../protocol/endpoints/game'
import { AFTERWARDS, type DravelOver } from '../../../protocol/status'
import { flag } from '../../api'
import { DEMON, MINION, OUTSIDER, roleOf, TOWNSFOLK } from '../../catalogue/roles'
import type { Ended } from '../game'
import { teamOver } from '../teams'
import { roundTitle } from './town'

/** How a story is told once it is over: on the result board, and in the history of a player. */

export const overdata = (ended: Ended): DravelOver => ({
  ...teamOver(ended),
  bolSelfBad: flag(ended.self && ended.endings[ended.self.userGame.seqId]?.good === false),
  gameUserStreamList: ended.cards,
  streamList: ended.story?.map(({ round, lines }) => ({ round, string: lines.join('；') })),
})

export function replay(ended: Ended): DravelReplay {
  const count = (group: number) => Object.values(ended.endings).filter(({ role }) => roleOf(role)?.group === group).length
  return {
    ...teamOver(ended),
    roleSetting: { villagerNums: count(TOWNSFOLK), outSidersNums: count(OUTSIDER), clawNums: count(MINION), devilNums: count(DEMON) },
    gameStreamList: (ended.story ?? []).map(({ round, lines }) => ({
      roundTitle: round === AFTERWARDS ? '游戏结束' : roundTitle(round),
      actionRecord: lines,
    })),
  }
}
