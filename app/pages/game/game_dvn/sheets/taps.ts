import { useAgora } from '@/store/agora'

/** Keys click by themselves; a choice snaps instead. */
export const selectSound = () => useAgora().playEffectTwo([{ filePath: '_doc/common/selectSound.mp3' }])
