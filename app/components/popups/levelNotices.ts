import type { ArtName } from '@/components/art/Art.vue'
import type { LevelUpNotice } from '../../../protocol/records'

interface Ladder {
  name: string
  art: ArtName
  /** Who comes first when several levels were reached. */
  rank: number
  colour: string
}

export const ladders: Record<LevelUpNotice['type'], Ladder> = {
  1: { name: '魅力升级', art: 'heart', rank: 2, colour: 'var(--camp-traveller)' },
  2: { name: '战力升级', art: 'sword', rank: 1, colour: 'var(--camp-townsfolk)' },
  3: { name: '财富升级', art: 'crown', rank: 3, colour: 'var(--money-gold)' },
}

/** Power comes before charm, and charm before wealth; within each, the oldest. */
export const nextNotice = (notices: readonly LevelUpNotice[]): LevelUpNotice | undefined =>
  notices.filter(({ type }) => type in ladders).toSorted((a, b) => ladders[a.type].rank - ladders[b.type].rank)[0]
