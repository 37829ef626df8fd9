import { getActivePinia, getStores } from 'pinia'

/** Empties every store that was used, so that the next player on this phone starts clean. */
export function resetStores() {
  const pinia = getActivePinia()
  if (pinia) for (const store of getStores(pinia)) store.$reset()
}
