import type { CommentMessage } from '../../../protocol/status'

/** Comments fly across the room on three tracks. */
export type Track = 0 | 1 | 2

export interface Flying {
  key: number
  track: Track
  /** Where on its track, as a share of the strip. */
  top: string
  content: string
  name: string
  avat: string
}

export const SECONDS = 12

/** Two comments in a row never share a track. */
export const nextTrack = (track: Track, random: number): Track => (([0, 1, 2] as Track[]).filter((other) => other !== track)[random < 0.5 ? 0 : 1]!)

/** The lower tracks stay clear of the strip's lower edge. */
const raise = [0, 20, 60]

export function fly({ content, danName, user: { userBase } }: CommentMessage, key: number, track: Track, random: number): Flying {
  const top = `calc(${Math.ceil(40 * track + 20 * random)}% - ${raise[track]} * var(--rpx))`
  return { key, track, top, content, name: danName || userBase.nickName, avat: userBase.cdnPortraitUrl }
}
