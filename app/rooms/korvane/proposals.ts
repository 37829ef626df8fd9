import type { Mission, TeamProposal } from '../../../protocol/status'
import { seatsIn } from './team'

/** A team that a captain proposed, with the seats of everybody concerned. */
export interface Proposal {
  /** Which one it was for its mission, from 1. */
  turn: number
  captain: number
  team: number[]
  yes: number[]
  no: number[]
  /** Empty until the hands are counted. */
  result: string
}

const read = ({ teamCaptainSeqId, teamTeammateSeqId, teamAgreeSeqId, teamAgainstSeqId, teamResult }: TeamProposal, at: number) => ({
  turn: at + 1,
  captain: Number(teamCaptainSeqId),
  team: seatsIn(teamTeammateSeqId),
  yes: seatsIn(teamAgreeSeqId),
  no: seatsIn(teamAgainstSeqId),
  result: teamResult,
})

/** Every team that was proposed for a mission, in turn. */
export const proposalsFor = ({ records }: Pick<Mission, 'records'>): Proposal[] => records.map(read)
