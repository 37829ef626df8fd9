import { MOST_TEAMS, teamSizes } from '../../../protocol/games/korvane'
import type { Mission as Told, TeamProposal } from '../../../protocol/status'
import type { Korvane, Mission, Proposal } from './state'

/** The missions and their teams as everybody may read them: who wanted whom, who voted how, and never who laid which card. */

/** Hands are counted before anybody sees them. */
function toldTeam({ captain, team, votes, approved }: Proposal): TeamProposal {
  const voters = approved === undefined ? [] : Object.keys(votes).map(Number)
  return {
    teamCaptainSeqId: String(captain),
    teamTeammateSeqId: team.join(),
    teamAgreeSeqId: voters.filter((seat) => votes[seat]).join(),
    teamAgainstSeqId: voters.filter((seat) => !votes[seat]).join(),
    teamResult: approved === undefined ? '' : approved ? '组队成功' : '组队失败',
  }
}

const outcomes = [
  { isSuccess: 1, taskResultString: '任务成功' },
  { isSuccess: 2, taskResultString: '任务失败' },
] as const

/** A mission for which no team was found has failed, too. */
const isRefused = ({ proposals }: Mission) => proposals.length === MOST_TEAMS && proposals.at(-1)!.approved === false

function toldMission(mission: Mission, at: number, taskTeamNum: number): Told {
  const { proposals, against = 0, succeeded = isRefused(mission) ? false : undefined, cut = -1 } = mission
  const outcome = succeeded === undefined ? ({ isSuccess: 0, taskResultString: '' } as const) : outcomes[succeeded ? 0 : 1]
  return {
    ...outcome,
    failAgainstCount: against,
    taskRound: at + 1,
    taskTeamNum,
    records: proposals.map(toldTeam),
    swordCutSeqId: succeeded === undefined ? -1 : cut,
  }
}

const untouched: Mission = { proposals: [], cards: {} }

export const toldMissions = ({ missions, seats }: Korvane): Record<string, Told> =>
  Object.fromEntries(teamSizes[seats.length]!.map((size, at) => [at + 1, toldMission(missions[at] ?? untouched, at, size)]))
