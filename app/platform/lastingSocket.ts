import { read } from '@/api/read'

/** The pause between heartbeats, and the time that an answer or a connection may take. */
export const BEAT = 6000
/** The pause before a lost connection is opened again. */
export const AGAIN = 2000

interface Ends<Notice> {
  /** Where to connect, or nothing when nobody is signed in any more. */
  address(): string | undefined
  heartbeat(): string
  onOpen(): void
  /** Tells whether the other end is there, as often as it is known. */
  onStanding(stands: boolean): void
  onNotice(notice: Notice): void
  /** The connection is not wanted any more because nobody is signed in. */
  onNobody(): void
  /** The browser does not even try: there will be no connection until somebody asks for one again. */
  onRefused?(): void
}

const parse = <Notice>(text: unknown): Notice | undefined => {
  try {
    return read<Notice | null>(String(text)) ?? undefined
  } catch {
    return undefined
  }
}

/**
 * A WebSocket that stays: it notices when the other end has gone quiet, and connects anew until it is closed.
 * While it is wanted, exactly one timer runs: for the next heartbeat, for an answer, or for the next try.
 */
export function createLastingSocket<Notice extends { event: string }>(ends: Ends<Notice>) {
  let socket: WebSocket | undefined
  let listening = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined

  const wait = (time: number, next: () => void) => {
    clearTimeout(timer)
    timer = setTimeout(next, time)
  }

  function drop() {
    listening.abort()
    socket?.close()
    socket = undefined
  }

  function lose() {
    drop()
    ends.onStanding(false)
    wait(AGAIN, connect)
  }

  function beat() {
    socket?.send(ends.heartbeat())
    wait(BEAT, lose)
  }

  function connect() {
    drop()
    const address = ends.address()
    if (!address) {
      close()
      return ends.onNobody()
    }
    try {
      socket = new WebSocket(address)
    } catch {
      close()
      return ends.onRefused?.()
    }
    listening = new AbortController()
    const { signal } = listening
    wait(BEAT, lose)
    socket.addEventListener(
      'open',
      () => {
        wait(BEAT, beat)
        // Only a connection that stood is opened again at once; a service that refuses is left in peace until the time is up.
        socket?.addEventListener('close', lose, { signal })
        ends.onStanding(true)
        ends.onOpen()
      },
      { signal },
    )
    socket.addEventListener(
      'message',
      ({ data }) => {
        const notice = parse<Notice>(data)
        if (notice?.event !== 'heartbeat') return notice && ends.onNotice(notice)
        wait(BEAT, beat)
        ends.onStanding(true)
      },
      { signal },
    )
  }

  function close() {
    clearTimeout(timer)
    timer = undefined
    drop()
  }

  return {
    open: connect,
    close,
    /** Says something, if somebody can hear it. */
    send(text: string) {
      if (socket?.readyState === WebSocket.OPEN) socket.send(text)
    },
    /** The network or the player came back: makes sure now, instead of at the next turn, that the connection stands. */
    check() {
      if (timer === undefined) return
      if (socket?.readyState === WebSocket.OPEN) beat()
      else connect()
    },
  }
}
