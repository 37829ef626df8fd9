import { shallowRef, watch } from 'vue'
import { VERSION } from '../protocol/endpoints/user'
import { config } from './config'
import { pause } from './utils/time'

/** How long the service may take to say that it is there. */
const LIMIT = 5000
/** The pause before it is asked again. */
const AGAIN = 2000

/** Whether the service can be reached. Only its answers tell: what browsers say about the network is wrong both ways. */
export const connected = shallowRef(true)

/** Whether notices arrive by themselves. Where a network lets no such connection through, everything else works without it. */
export const listening = shallowRef(false)

/** How often the service was there again for whoever had missed something. */
const returns = shallowRef(0)
let returning: Promise<void> | undefined

let next: ReturnType<typeof setTimeout> | undefined
let asking: Promise<boolean> | undefined

/** The service has said something, whatever it was. */
export function heard() {
  clearTimeout(next)
  connected.value = true
}

async function ask() {
  const answer = await fetch(`${config.host}/${VERSION}`, { cache: 'no-store', signal: AbortSignal.timeout(LIMIT) }).catch(() => undefined)
  asking = undefined
  // Unread, it would keep its connection busy.
  answer?.text().catch(() => {})
  if (answer && answer.status < 500) heard()
  else {
    connected.value = false
    next = setTimeout(reach, AGAIN)
  }
  return connected.value
}

/** Asks the service whether it is there, and from then on until it is. Whoever asks at the same time shares the question. */
export function reach(): Promise<boolean> {
  clearTimeout(next)
  return (asking ??= ask())
}

/** Answers once the service can be reached. */
export async function whenReached() {
  while (!(await reach())) await pause(AGAIN)
}

/** Something did not come. It is worth another try a little later, also when the gap was over before anybody noticed it. */
export function missed() {
  void reach()
  returning ??= pause(AGAIN)
    .then(whenReached)
    .then(() => {
      returning = undefined
      returns.value++
    })
}

/** Whoever lacks something asks for it again as soon as that makes sense. */
export const onReturn = (ask: () => void) => watch([connected, returns], ([stands]) => stands && ask())
