import { watch } from 'vue'
import { config } from '@/config'
import { connected } from '@/connection'
import { newId } from '../device'
import { createLastingSocket } from '../lastingSocket'
import type { FromPhone, FromVoiceService, VoicePerson, VoiceServer, VoiceSignal } from '../../../protocol/voice'

const FIRST_PAUSE = 1000
const LONGEST_PAUSE = 15_000

interface Ends {
  token(): Promise<string | undefined>
  onPeople(people: VoicePerson[], servers: VoiceServer[]): void
  onSignal(from: string, signal: VoiceSignal): void
  /** The service has taken the place back. */
  onRefused(): void
  /** The player has taken a place with another window. This one is given up, or the two would take it from each other for ever. */
  onElsewhere(): void
}

/** Keeps a place in a channel of the service until it is left. Whoever loses the connection comes back to the same place. */
export function takePlace(ends: Ends) {
  const name = newId()
  let pause = FIRST_PAUSE
  let waiting: ReturnType<typeof setTimeout> | undefined
  let left = false
  let knocks = 0
  let answerFirst: (joined: boolean) => void
  const firstTry = new Promise<boolean>((answer) => (answerFirst = answer))

  const say = (message: FromPhone) => socket.send(JSON.stringify(message))

  async function knock() {
    clearTimeout(waiting)
    const own = ++knocks
    const token = await ends.token()
    // Only the newest token opens: an older one would be refused.
    if (left || own !== knocks) return
    if (token) say({ event: 'join', token, stay: name })
    else knockLater()
  }
  function knockLater() {
    answerFirst(false)
    clearTimeout(waiting)
    waiting = setTimeout(knock, pause)
    pause = Math.min(LONGEST_PAUSE, pause * 2)
  }

  const socket = createLastingSocket<FromVoiceService>({
    address: () => `${config.host.replace(/^http/, 'ws')}/wss/voice`,
    heartbeat: () => JSON.stringify({ event: 'heartbeat' } satisfies FromPhone),
    onOpen: knock,
    onStanding: (stands) => stands || answerFirst(false),
    onNobody() {},
    onNotice(notice) {
      if (notice.event === 'people') {
        pause = FIRST_PAUSE
        answerFirst(true)
        ends.onPeople(notice.people, notice.servers)
      } else if (notice.event === 'signal') ends.onSignal(notice.from, notice.signal)
      else if (notice.event === 'elsewhere') ends.onElsewhere()
      else if (notice.event === 'refused') {
        ends.onRefused()
        knockLater()
      }
    },
  })
  socket.open()
  // A connection from before a gap may look as if it stood.
  const stopWatching = watch(connected, (stands) => stands && socket.open())

  return {
    name,
    firstTry,
    signal: (to: string, signal: VoiceSignal) => say({ event: 'signal', to, signal }),
    leave() {
      left = true
      stopWatching()
      clearTimeout(waiting)
      socket.close()
      answerFirst(false)
    },
  }
}
export type PlaceInChannel = ReturnType<typeof takePlace>
