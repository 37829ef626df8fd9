import { useMyGame } from '@/store/my_game'
import { useSounds } from '@/store/sounds'

/** What a tap in a room sounds like: keys click by themselves, a choice snaps instead. Round one table all would hear who chooses while eyes are closed. */
const sound = (name: string) => () => void (useMyGame().played?.inStep || useSounds().play(`_doc/common/${name}.mp3`))
export const clickSound = sound('clickSound')
export const selectSound = sound('selectSound')
export const cardSound = sound('taskVoteSound')
