import type { DravelReplay } from '../../../protocol/endpoints/game'
import { roundTitle } from '../../../protocol/games/drovask'
import { AFTERWARDS, type DravelOver } from '../../../protocol/status'
import { flag } from '../../api'
import { DEMON, MINION, OUTSIDER, roleOf, TOWNSFOLK } from '../../catalogue/roles'
import { roleRecord } from '../../catalogue/records'
import type { Ended, RoleFace } from '../game'
import { teamOver } from '../teams'
import type { Climax } from './outcome'

/** How a story is told once it is over: on the result board, and in the history of a player. */

export function overdata(ended: Ended): DravelOver {
  const { demon, why } = (ended.more ?? {}) as Climax
  return {
    ...teamOver(ended),
    demonSeqId: demon,
    resultText: why,
    bolSelfBad: flag(ended.self && ended.endings[ended.self.userGame.seqId]?.good === false),
    gameUserStreamList: ended.cards,
    streamList: ended.story?.map(({ round, lines }) => ({ round, string: lines.join('；') })),
  }
}

export function roleFace(id: number): RoleFace {
  const role = roleOf(id)
  return role ? { name: role.name, picture: roleRecord(role).image_small } : { name: '', picture: '' }
}

/** A story as the history of its players tells it, with the cards as they were dealt: of an heir and their demon, one was. */
export function replay(ended: Ended): DravelReplay {
  const endings = Object.values(ended.endings)
  const count = (group: number) => endings.filter(({ role, dealt = role }) => roleOf(dealt)?.group === group).length
  return {
    ...teamOver(ended),
    roleList: [...new Set(endings.map(({ role }) => role))].flatMap((id) => {
      const role = roleOf(id)
      return role ? roleRecord(role) : []
    }),
    roleSetting: { villagerNums: count(TOWNSFOLK), outSidersNums: count(OUTSIDER), clawNums: count(MINION), devilNums: count(DEMON) },
    gameStreamList: (ended.story ?? []).map(({ round, lines }) => ({
      roundTitle: round === AFTERWARDS ? '游戏结束' : roundTitle(round),
      actionRecord: lines,
    })),
  }
}
