/** What red dots are about. The service raises them, and the app shows them where these things are. */
export const dots = {
  profile: 1,
  tasks: 2,
  shop: 3,
  encyclopedia: 4,
  editions: 5,
  ranking: 6,
  banners: 7,
  combat: 8,
  wealth: 9,
  charm: 10,
  medals: 11,
  roles: 12,
  guides: 13,
  credit: 15,
  feedback: 16,
  help: 17,
  family: 20,
} as const
export type DotType = (typeof dots)[keyof typeof dots]
