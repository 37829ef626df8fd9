import { onScopeDispose } from 'vue'
import * as API from '@/api'

/** Tells how long somebody stayed on a page: `event` is what was done there, without its end. */
export function useStay(event: string) {
  const since = Date.now()
  onScopeDispose(() => void API.statistics.submit(`${event}-停留时间`, { stay: (Date.now() - since) / 1000 }))
}
