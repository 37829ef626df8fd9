import { lineTypes } from '../../protocol/lines'
import type { RoomMessage } from '../../protocol/records'
import type { PublicLine, VoteLine } from '../../protocol/status'

/** How players name a seat: the first one is number 1. */
export const called = (seat: number) => `${seat + 1}号`

/** A line of the record of a game: what happened, or what somebody said to all. */
export interface Line extends RoomMessage, Partial<Omit<PublicLine, keyof RoomMessage> & Omit<VoteLine, keyof RoomMessage>> {
  /** The version of the room that first had it. */
  since: number
  /** The seats that may read it; without it, everybody may. */
  to?: number[]
}
export type NewLine = Omit<Line, 'mId' | 'mRound' | 'since'>

/** What happened in each round, for whoever reads of the game afterwards. */
export type Story = { round: number; lines: string[] }[]

/** Signs that colour a line in the record, such as `<!` and `!>`. */
const MARKS = /<[&$!?]|[&$!?]>/g

/** Adds a line to the record of a game, and to its story. */
export function tell<State extends { round: number; story?: Story; lines?: NewLine[] }>(
  state: State,
  content: string,
  more: Partial<NewLine> = {},
): State {
  const { round, story = [], lines = [] } = state
  const told = [...(story.find((part) => part.round === round)?.lines ?? []), content.replace(MARKS, '')]
  return {
    ...state,
    story: [...story.filter((part) => part.round !== round), { round, lines: told }],
    lines: [...lines, { mType: lineTypes.event, content, ...more }],
  }
}

export const mayRead = (seat: number, { to }: Pick<Line, 'to'>) => !to || to.includes(seat)
