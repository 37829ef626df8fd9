import { shallowRef } from 'vue'
import { onReturn } from '@/connection'

/** The address of a picture that did not load. It gets another chance once the service can be reached again. */
export function useMissing() {
  const missing = shallowRef<string>()
  onReturn(() => (missing.value = undefined))
  return missing
}
