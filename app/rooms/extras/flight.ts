import type { CommentMessage } from '../../../protocol/status'

/** Comments fly across the room on three tracks. */
export type Track = 0 | 1 | 2

export interface Flying {
  key: number
  track: Track
  /** Where in the strip, as a length. */
  top: string
  content: string
  name: string
  avat: string
}

export const SECONDS = 12

/** Two comments in a row never share a track. */
export const nextTrack = (track: Track, random: number): Track =>
  ([0, 1, 2] as Track[]).filter((other) => other !== track)[random < 0.5 ? 0 : 1]!

/** Each track is a third of the strip. A line flies somewhere on its own, and touches none on the others. */
export function fly({ content, danName, user: { userBase } }: CommentMessage, key: number, track: Track, random: number): Flying {
  const top = `calc(100% / 3 * ${track} + (100% / 3 - var(--line)) * ${random.toFixed(2)})`
  return { key, track, top, content, name: danName || userBase.nickName, avat: userBase.cdnPortraitUrl }
}
