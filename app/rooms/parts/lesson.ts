/** What lessons tell: a step is a clip that is read aloud, its words, and what the table shows meanwhile. */

/** Whom a step is about and what there is to tap, by seats that count from 0. Without anybody, all sit in the light. */
export interface LessonScene {
  about?: readonly number[]
  /** What breathes until it is tapped; a tap beside it goes on as well. */
  tap?: number | 'key'
  dead?: readonly number[]
  time?: 'day' | 'night'
}

export interface Lesson extends LessonScene {
  clip: string
  text: string
  /** Drawn things, the first one the largest. */
  pictures: readonly string[]
  /** How long it stays, in seconds. The last one stays. */
  stays: number
}

export interface Pupil {
  name: string
  portrait: string
  /** What the reader knows of them. */
  role?: { name: string; colour: string }
}

const names = ['阿梨', '晚风', '你', '老K', 'Momo', '十三', '小鹿', '北野', '可乐', '栗子', '星河', '南瓜']
/** Where the reader sits. */
export const YOU = 2

/** A table for so many, with the roles that the reader knows, by seat. */
export const tableFor = (players: number, roles: Readonly<Record<number, Pupil['role']>>): Pupil[] =>
  names.slice(0, players).map((name, at) => ({
    name,
    portrait: `/static/static1/AIHead/${at % 2 ? 'nan' : 'nv'}/${at + 3}.jpg`,
    role: roles[at],
  }))
