import type { Answer } from './matching'

/** A line of the talk with the bot, as it lies on the phone. */
export type Said = {
  isSelf: boolean
  msgId: string
  timestamp: number
  /** Offered anew at every visit. */
  noPersist?: boolean
} & (Answer | { type: 'text'; content: string; /** Tapped, not typed. */ showIcon?: boolean })

const MOST = 200
const isSaid = (line: Partial<Said> | null | undefined): line is Said => Boolean(line?.type && line.msgId && line.timestamp !== undefined)

/** What stays of a talk, the oldest first. Of what can't be read, nothing does. */
export const kept = (lines: unknown): Said[] =>
  (Array.isArray(lines) ? lines.filter(isSaid) : []).filter(({ noPersist }) => !noPersist).slice(-MOST)
