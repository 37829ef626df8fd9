const POLL = 2000

/** What a room asks again and again. Once the player has moved on or left, answers to earlier questions come too late. */
export function createPolls() {
  let timer: ReturnType<typeof setInterval> | undefined
  let visit = 0
  function stop() {
    visit++
    clearInterval(timer)
  }
  return {
    start(ask: () => void) {
      stop()
      timer = setInterval(ask, POLL)
      ask()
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
