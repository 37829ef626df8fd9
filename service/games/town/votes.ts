import { roundTitle } from '../../../protocol/games/drovask'
import { lineTypes } from '../../../protocol/lines'
import type { Vote } from '../../../protocol/status'
import { numberIn, Refusal } from '../../api'
import type { Given } from '../game'
import { called } from '../record'
import { BUTLER } from './roles'
import { addLine, announce, isAlive, keepInStory, living, seatsOf, type Town, withPlayer } from './town'

/** Nominations of a day, the vote on each, and who stands on the scaffold in the end. */

export const votesOfDay = ({ votes, round }: Town): Vote[] => votes.find((day) => day.round === round)?.voteData ?? []
export const currentVote = (state: Town) => votesOfDay(state).at(-1)
/** Whether anybody has voted in this story. A vote that was only called is none. */
export const hasVotes = ({ votes }: Town) =>
  votes.some(({ voteData }) => voteData.some(({ list }) => list.voteTrue.length + list.voteFalse.length > 0))

/** Nominates somebody for execution. */
export function accuse<T extends Town>(state: T, from: number, to: number): T {
  const [nominator, accused] = [state.players[from], state.players[to]]
  if (!accused) throw new Refusal('请选择一名玩家')
  if (!nominator) throw new Refusal('请选择提名玩家')
  if (!isAlive(nominator)) throw new Refusal('死亡的玩家无法发起提名')
  if (nominator.nominated) throw new Refusal('每人白天只能提名一次')
  if (from === to) throw new Refusal('不能提名自己')
  if (!isAlive(accused)) throw new Refusal('该玩家已经死亡')
  if (!accused.hasVote) throw new Refusal('该玩家已无票，不能被提名')
  if (accused.accused) throw new Refusal('该玩家今天已经被提名过了')
  const marked = withPlayer(withPlayer(state, from, { nominated: true }), to, { accused: true })
  return announce({ ...marked, nomination: { from, to } }, `${called(from)}提名了${called(to)}`)
}

/** How many votes execute somebody: half of the living, rounded up. */
export const votesToExecute = (state: Town) => Math.ceil(living(state).length / 2)

/** A story has no more days with votes, and no day more votes. All of them are written down with every move. */
const MOST = 40

const withVotes = <T extends Town>(state: T, voteData: Vote[]): T => {
  const { round } = state
  const today = { round, roundTitle: roundTitle(round), voteData: voteData.slice(-MOST) }
  return { ...state, votes: [...state.votes.filter((day) => day.round !== round).slice(1 - MOST), today] }
}

const withCurrent = <T extends Town>(state: T, vote: Vote) => withVotes(state, [...votesOfDay(state).slice(0, -1), vote])

/** Begins a vote. It stands in the record before the first hand goes up. */
export const openVote = <T extends Town>(state: T): T =>
  withVotes(state, [...votesOfDay(state), { beVoteSeqId: state.nomination!.to, list: { voteTrue: [], voteFalse: [] } }])

/** Votes for or against the one who stands there now. A butler follows his master. */
export function raiseHand<T extends Town>(state: T, seat: number, given: Given): T {
  const vote = currentVote(state)
  if (!state.players[seat]?.hasVote) throw new Refusal('您已无票')
  if (hasVoted(state, seat)) throw new Refusal('您已投票')
  if (!vote || numberIn(given.ySeqId) !== vote.beVoteSeqId) throw new Refusal('投票对象已经变了，请重新投票')
  const { voteTrue, voteFalse } = vote.list
  const { role, master } = state.players[seat]
  if (given.vote !== '0' && role === BUTLER && master !== undefined && !voteTrue.includes(master))
    throw new Refusal(`你的主人${called(master)}投票后，你才可以投票`)
  const list = given.vote !== '0' ? { voteTrue: [...voteTrue, seat], voteFalse } : { voteTrue, voteFalse: [...voteFalse, seat] }
  return withCurrent(state, { ...vote, list })
}

export const hasVoted = (state: Town, seat: number) => {
  const list = currentVote(state)?.list
  return Boolean(list && (list.voteTrue.includes(seat) || list.voteFalse.includes(seat)))
}

export const voters = (state: Town) => seatsOf(state).filter((seat) => state.players[seat]!.hasVote)
export const allVoted = (state: Town) => voters(state).every((seat) => hasVoted(state, seat))

/** The seats with the most votes, where those are enough. */
function mostVoted(votes: Vote[], enough: number): number[] {
  const most = Math.max(enough, ...votes.map(({ list }) => list.voteTrue.length))
  return votes.filter(({ list }) => list.voteTrue.length === most).map(({ beVoteSeqId }) => beVoteSeqId)
}

/** Who will be executed as things stand. Nobody when two have the same number of votes. */
export const condemned = (state: Town, votes = votesOfDay(state)) => {
  const seats = mostVoted(votes, votesToExecute(state))
  return seats.length === 1 ? seats[0] : undefined
}
/** Who would be executed if the others had fewer votes. */
export const tied = (state: Town) => {
  const seats = mostVoted(votesOfDay(state), votesToExecute(state))
  return seats.length > 1 ? seats : []
}

/** Who has the most votes today, enough or not. */
export const leading = (state: Town) => mostVoted(votesOfDay(state), 1)

/** Counts the hands. Where people say no by keeping theirs down, all others were against it. */
export const closeVote = <T extends Town>(state: T): T =>
  countVote(
    state,
    voters(state).filter((seat) => !currentVote(state)!.list.voteTrue.includes(seat)),
  )

/** Counts the hands where people say no aloud: whoever is silent has said nothing. */
export const closeOpenVote = <T extends Town>(state: T): T => countVote(state, currentVote(state)!.list.voteFalse)

/** A dead player's vote is gone once it was given. */
function countVote<T extends Town>(state: T, voteFalse: number[]): T {
  const vote = currentVote(state)!
  const voteTrue = vote.list.voteTrue.toSorted((one, other) => one - other)
  const needed = votesToExecute(state)
  const outcome = voteTrue.length >= needed ? '达到处决票数' : `还差${needed - voteTrue.length}票`
  const count = `${called(vote.beVoteSeqId)}得到${voteTrue.length}票`
  const content = `${count}，${outcome}`
  const hands = voteTrue.length ? `（${voteTrue.map(called).join('、')}）` : ''

  const players = { ...state.players }
  for (const seat of voteTrue) if (!isAlive(players[seat]!)) players[seat] = { ...players[seat]!, hasVote: false }
  const counted = withCurrent({ ...state, players }, { ...vote, list: { voteTrue, voteFalse } })
  return addLine(keepInStory(counted, `${count}${hands}，${outcome}`), {
    mType: lineTypes.vote,
    content,
    voteList: { voteTrue, voteFalse },
  })
}

export const executedToday = (state: Town) => seatsOf(state).find((seat) => state.players[seat]!.executed === state.round)
/** Whether nobody was executed today, nor will be. */
export const isQuietDay = (state: Town) => condemned(state) === undefined && executedToday(state) === undefined

/** What the end of a day's nominations tells everybody, unless somebody was executed before. The storyteller may still decide otherwise. */
export function nameCondemned<T extends Town>(state: T): T {
  if (executedToday(state) !== undefined) return state
  const seat = condemned(state)
  const ties = tied(state)
  if (seat !== undefined) return announce(state, `${called(seat)}得票最高，等待处决`)
  return announce(state, ties.length ? `${ties.map(called).join('、')}票数相同` : '没有人达到处决票数')
}

export const closeDay = <T extends Town>(state: T): T => (executedToday(state) === undefined ? announce(state, '今天无人被处决') : state)
