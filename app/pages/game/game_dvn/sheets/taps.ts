import { useAgora } from '@/store/agora'

/** What a tap sounds like: keys click, choices snap. */
const sound = (name: string) => () => useAgora().playEffectTwo([{ soundId: 2, filePath: `_doc/common/${name}.mp3` }])
export const clickSound = sound('clickSound')
export const selectSound = sound('selectSound')
