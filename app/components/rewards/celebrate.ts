import { shallowRef } from 'vue'
import type { ArtName } from '@/components/art/Art.vue'
import type { Shown } from './read'

interface Occasion {
  title?: string
  text?: string
  art?: ArtName
  /** Stays until the player has tapped the key; otherwise it goes by itself. */
  stays?: boolean
}

/** What was given last, for as long as it shows. */
export const celebrated = shallowRef<Occasion & { rewards: readonly Shown[] }>()

/** Shows what somebody has been given, on whatever page they are. Only once the service has said that it is theirs. */
export const celebrate = (rewards: readonly Shown[], occasion: Occasion = {}) => void (celebrated.value = { ...occasion, rewards })
