import { missed, onReturn } from '@/connection'

/** Pictures that could not be fetched. Each leaves its place empty, and comes once the service can be reached again. */
const missing = new Set<HTMLImageElement>()
/** Addresses that were told as missing. One that leads nowhere is not told again and again. */
const told = new Set<string>()

function miss({ target }: Event) {
  if (!(target instanceof HTMLImageElement) || missing.has(target)) return
  missing.add(target)
  if (!told.has(target.src)) missed()
  told.add(target.src)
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
onReturn(fetchAgain)
