/** The kinds of lines in a room's record and in its feed, by their `mType`. */
export const lineTypes = {
  /** What happened. */
  event: 1,
  gift: 3,
  comment: 4,
  /** An early attack in Korvane: the others are asked, it came to nothing, it begins. */
  attackAsked: 5,
  attackLapsed: 6,
  attackAgreed: 7,
  /** What somebody said to all. */
  said: 11,
  vote: 12,
} as const
