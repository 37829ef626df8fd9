import { shallowRef } from 'vue'

interface Toast {
  id: number
  text: string
  success: boolean
}

export const shownToast = shallowRef<Toast>()
let hiding: ReturnType<typeof setTimeout> | undefined
let count = 0

/** Says one short thing. A newer one takes its place. */
export function toast(text: string, duration = 2000, success = false) {
  clearTimeout(hiding)
  if (!text) return
  shownToast.value = { id: ++count, text, success }
  hiding = setTimeout(() => (shownToast.value = undefined), duration)
}

/** Says that something has been done, with a tick. */
export const toastDone = (text: string) => toast(text, undefined, true)
