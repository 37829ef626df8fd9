import { main } from '../endpoint'

/** For developers who try a game out; the service answers them only where it is told to. */
export const gameTest = {
  getClosegame: main<{ gId: number }>('GET g/closegame'),
  /** Ends the present phase, or none where another `status` runs than the one that was seen. Answers which one runs now. */
  getClosestage: main<{ gId: number; timestamp: number; status?: number }, { status: number }>('GET g/closestage'),
  getAddrobot: main<{ gId: number }>('GET g/addrobot'),
  getGetrole: main<{ gId: number }>('GET g/getrole'),
  /** Time to speak: 1 as usual, 2 short. */
  getSettimetype: main<{ gId: number; zId: number; type: 1 | 2 }>('GET z/Settimetype'),
}
