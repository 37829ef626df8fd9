import { phase } from '../../../protocol/games/drovask'
import type { DravelGame, RoomStatus, StorytellerStatus } from '../../../protocol/status'
import type { Announcement } from '../game'
import { called, isTaken, seatNumber } from '../seats'
import { cue } from './phases'

/** What is announced in a town, one line each: the night's dead, how a vote ended, who was executed. */

type Town = RoomStatus<DravelGame>

const spoken = (seats: readonly number[], ...rest: string[]) => [...seats.map(seatNumber), ...rest].map(cue)
const leftTo = ({ user }: Town) => (user.userGame.canVote === 0 ? '你还能说话' : '你还能说话，还有最后一票')

const players = ({ userList }: Town) => userList.user.filter(isTaken).map(({ userGame }) => userGame)
const marked = (status: Town, mark: 'isExecuted' | 'isDie') => players(status).flatMap((player) => (player[mark] ? player.seqId : []))
const executed = (status: Town) => marked(status, 'isExecuted')
/** The players who have just got this mark. */
const newly = (mark: 'isExecuted' | 'isDie', now: Town, before: Town) => {
  const known = marked(before, mark)
  return marked(now, mark).filter((seat) => !known.includes(seat))
}
/** How many votes sentence somebody: half of the living, rounded up. */
export const votesNeeded = (status: Town) => Math.ceil(players(status).filter(({ isDie }) => !isDie).length / 2)

/** What a morning tells: who died at night. */
export function morning(status: Town, seats: readonly number[]): Announcement {
  if (!seats.length) return { text: '昨晚是平安夜', cues: [cue('pinganye')] }
  return {
    text: `昨晚，${seats.map(called).join('、')}死亡`,
    seats,
    fate: '死亡',
    own: leftTo(status),
    cues: [cue('zuoye'), ...spoken(seats, 'siwang')],
  }
}

export function counted(status: Town): Announcement | undefined {
  const { vote } = status.game
  if (!vote) return undefined
  const [votes, needed] = [vote.list.voteTrue.length, votesNeeded(status)]
  const isEnough = votes >= needed
  return {
    text: isEnough ? `${votes}票，达到处决` : `${votes}票，还差${needed - votes}票`,
    seats: [vote.beVoteSeqId],
    own: isEnough ? '想想怎么说服大家' : undefined,
  }
}

export function execution(now: Town, before: Town): Announcement | undefined {
  const seats = newly('isExecuted', now, before)
  return seats.length
    ? { text: `${seats.map(called).join('、')}被处决`, seats, fate: '处决', own: leftTo(now), cues: spoken(seats, 'beichujue') }
    : undefined
}

/** What came of a hunter's shot. */
export function shot(now: Town, before: Town): Announcement | undefined {
  const seats = newly('isDie', now, before)
  return seats.length ? { text: `${seats.map(called).join('、')}中箭身亡`, seats, fate: '死亡', own: leftTo(now) } : undefined
}

export function announcementOf(now: StorytellerStatus, before: StorytellerStatus): Announcement | undefined {
  const [status, last] = [now.game.status, before.game.status]
  const sentence = execution(now, before)
  if (sentence || status === last) return sentence
  if (last === phase.voting) return counted(now)
  if (status === phase.day) return morning(now, now.game.statusData.foundDeadSeqIds)
  // Until night falls, the storyteller may still execute somebody.
  const isQuiet =
    last === phase.executing && status === phase.night && !executed(before).some((seat) => seat === before.game.statusData.condemnedSeqId)
  return isQuiet ? { text: '今天无人被处决', cues: [cue('pinganri')] } : undefined
}
