/** Runs in the page of a room: milliseconds from a status to the finished picture, and what hundreds of them leave in memory. */

// oxlint-disable-next-line no-underscore-dangle -- the only way into a built app
const store = document.querySelector('#app').__vue_app__.config.globalProperties.$pinia._s.get('my_game')
const { gameId } = store

const rest = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done, 20)))
const used = () => (gc(), performance.memory.usedJSHeapSize)

/** Clocks of browsers are coarse, so several are timed together. */
const TOGETHER = 5
async function time(statuses) {
  const times = []
  while (statuses.length) {
    await rest()
    const start = performance.now()
    for (const status of statuses.splice(0, TOGETHER)) {
      store.applyStatus(status)
      await Promise.resolve().then(() => {})
      document.body.getBoundingClientRect()
    }
    times.push((performance.now() - start) / TOGETHER)
  }
  // Whatever else this machine does can only slow the page, so the fastest time tells most about it.
  return Math.min(...times)
}

async function measure() {
  const question = new URLSearchParams({ uId: JSON.parse(localStorage.uid), gameId, lastMId: 0 })
  const { data } = await (await fetch(`/api/v1/dravelgame/realStatus?${question}`)).json()
  store.stopGameStatusPolling()

  let { version } = data
  /** The same room, moment after moment; `marked` tells whether everybody is ready then. */
  const many = (count, marked) =>
    Array.from({ length: count }, (_, at) => {
      const status = JSON.parse(JSON.stringify({ ...data, version: ++version }))
      for (const { userGame } of status.userList.user) if (userGame) userGame.isReady = marked(at)
      return status
    })
  const changed = await time(many(600, (at) => at % 2))
  const same = await time(many(150, () => 1))
  const pollOften = async () => {
    for (const status of many(500, (at) => at % 2)) store.applyStatus(status)
    await rest()
    return used()
  }
  // What runs for the first time leaves its compiled code behind.
  const before = await pollOften()
  return { changed, same, grown: (await pollOften()) - before }
}
measure()
