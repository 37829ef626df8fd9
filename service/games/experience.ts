/** What a game played to its end earns: more at a fuller table, for whoever won, and for the best of each side. */
export const experienceFor = (players: number, { won, best }: { won?: boolean; best?: boolean }) =>
  5 + players + (won ? 10 : 0) + (best ? 5 : 0)
