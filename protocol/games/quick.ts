import { STARTING, WAITING } from './phases'

/** The quick room of Drovask, which needs no storyteller, as app and service know it. */
export const phase = {
  waiting: WAITING,
  starting: STARTING,
  /** Roles can be bought. */
  grabbing: 2000,
  roles: 3000,
  dusk: 4000,
  /** The two halves of a night: choosing what happens, and hearing what did. The first night has its own. */
  firstDeeds: 5000,
  firstNews: 6000,
  deeds: 14_000,
  news: 14_200,
  morning: 7000,
  speeches: 8000,
  /** Free discussion, and what is left of it after a nomination. */
  discussion: 9000,
  lastDiscussion: 9100,
  accusing: 10_500,
  defending: 11_000,
  voting: 12_000,
  tied: 12_100,
  executing: 13_000,
  over: 15_000,
} as const
