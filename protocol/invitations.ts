/** What it is worth to bring friends, as the page promises it and the service pays it. */
export const inviting = {
  /** A friend brings diamonds with so many games played to their end, and so many friends can; with all of them one is a master. */
  games: 3,
  coins: 2000,
  friends: 10,
  /** In their first days, each order of a friend brings a yuan, up to so many; for a master there is no limit. */
  days: 7,
  yuan: 5,
} as const
