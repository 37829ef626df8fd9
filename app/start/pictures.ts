import { watch } from 'vue'
import { connected } from '@/connection'

/** Pictures that could not be fetched. Each leaves its place empty, and comes once the service can be reached again. */
const missing = new Set<HTMLImageElement>()

function miss({ target }: Event) {
  if (!(target instanceof HTMLImageElement) || missing.has(target)) return
  missing.add(target)
  target.style.visibility = 'hidden'
  target.addEventListener(
    'load',
    () => {
      missing.delete(target)
      target.style.visibility = ''
    },
    { once: true },
  )
}
addEventListener('error', miss, { capture: true })

function fetchAgain() {
  for (const picture of missing) {
    if (picture.isConnected) picture.setAttribute('src', picture.src)
    else missing.delete(picture)
  }
}
watch(connected, (stands) => stands && fetchAgain())
