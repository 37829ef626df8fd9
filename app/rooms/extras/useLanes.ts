import { onScopeDispose, shallowRef } from 'vue'
import type { GiftQueueItem } from '../session/feed'
import { clear, emptyLanes, type Lane, place } from './lanes'

/** A pair of lanes that shows gifts. One holds its lane for a while after its last repeat. */
export function useLanes(hold: number) {
  const lanes = shallowRef(emptyLanes)
  const holds: Partial<Record<Lane, ReturnType<typeof setTimeout>>> = {}

  function show(gift: GiftQueueItem): GiftQueueItem {
    const { at, ...next } = place(lanes.value, { ...gift })
    lanes.value = next
    clearTimeout(holds[at])
    holds[at] = setTimeout(() => (lanes.value = clear(lanes.value, at)), hold)
    return next.shown[at]!
  }
  onScopeDispose(() => Object.values(holds).forEach(clearTimeout))
  return { lanes, show }
}
