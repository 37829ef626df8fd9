import { useSounds } from '@/store/sounds'

/** What a tap in a room sounds like: keys click by themselves, a choice snaps instead. */
const sound = (name: string) => () => useSounds().play(`_doc/common/${name}.mp3`)
export const clickSound = sound('clickSound')
export const selectSound = sound('selectSound')
export const cardSound = sound('taskVoteSound')
