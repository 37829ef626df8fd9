import { watch } from 'vue'
import { listening } from '@/connection'

const POLL = 2000

/** What a room asks again and again. Once the player has moved on or left, answers to earlier questions come too late. */
export function createPolls() {
  let timer: ReturnType<typeof setInterval> | undefined
  let unwatch: (() => void) | undefined
  let visit = 0
  function stop() {
    visit++
    unwatch?.()
    clearInterval(timer)
  }
  return {
    /** `anew` says that something may have been missed: at the start, and whenever the service can tell changes again. */
    start(ask: (anew: boolean) => void) {
      stop()
      timer = setInterval(ask, POLL, false)
      unwatch = watch(listening, (hears) => hears && ask(true))
      ask(true)
    },
    stop,
    /** Nothing when it came too late or not at all. */
    async answer<Answer>(asked: Promise<Answer>): Promise<Answer | undefined> {
      const own = visit
      const answer = await asked.catch(() => undefined)
      return own === visit ? answer : undefined
    },
  }
}

/** How long changes may take that were sent along with an answer. */
const MOMENT = 1000

/** Answers once this holds, or when it takes too long. */
export const soon = (holds: () => boolean) =>
  new Promise<void>((done) => {
    const finish = () => {
      stop()
      clearTimeout(timer)
      done()
    }
    const timer = setTimeout(finish, MOMENT)
    const stop = watch(holds, finish, { flush: 'sync' })
  })
