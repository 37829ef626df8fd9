/** Runs in pages of the app: tells how long a player waits for what was tapped. */

const QUIET = 1000
const now = () => performance.now()
const frame = () => new Promise((next) => requestAnimationFrame(next))
const pause = (time) => new Promise((next) => setTimeout(next, time))
/** Nobody waits so long. */
const LIMIT = 20_000
const until = async (holds) => {
  const end = now() + LIMIT
  while (!holds()) {
    if (now() > end) throw new Error(`There is no ${holds}`)
    await frame()
  }
  return now()
}

let longest = 0
new PerformanceObserver((list) => list.getEntries().forEach(({ duration }) => (longest = Math.max(longest, duration)))).observe({
  type: 'longtask',
  buffered: true,
})

/** The page that is seen. */
const top = () => document.querySelector('.pages > :not([inert])')
const buttons = (text) => [...(top()?.querySelectorAll('button') ?? [])].filter((button) => button.textContent.includes(text))

/** The last one that says so: tabs stand below everything else. */
const found = async (text) => {
  await until(() => buttons(text).length)
  return buttons(text).at(-1)
}

/** From now on, tells when something was last added, once nothing more comes. */
async function settled() {
  let last = now()
  const watcher = new MutationObserver((changes) => changes.some(({ addedNodes }) => addedNodes.length) && (last = now()))
  watcher.observe(document.querySelector('#app'), { childList: true, subtree: true })
  const end = now() + LIMIT
  while (now() - last < QUIET && now() < end) await pause(50)
  watcher.disconnect()
  return last
}

globalThis.home = (async () => {
  const there = await until(() => buttons('创建房间').length)
  await pause(3000)
  return { there, longest }
})()

/** Goes to a tab or a page and back again. */
globalThis.waitFor = async (way) => {
  const began = now()
  if (way.startsWith('/')) {
    // As if the phone's keys led there: a built app has no other way in.
    history.pushState({ depth: 1 }, '', way)
    dispatchEvent(new PopStateEvent('popstate'))
    const time = (await settled()) - began
    history.back()
    await pause(600)
    return time
  }
  ;(await found(way)).click()
  const time = (await settled()) - began
  ;(await found('游戏')).click()
  await pause(300)
  return time
}

/** Takes a seat in a quick game, and leaves it again. */
globalThis.waitForSeats = async () => {
  const began = now()
  ;(await found('自动说书')).click()
  const time = (await until(() => [...(top()?.querySelectorAll('.seat') ?? [])].some((seat) => seat.textContent.includes('，你')))) - began
  const { uid, gameId } = localStorage
  await fetch(`/g/submitaction?${new URLSearchParams({ uId: JSON.parse(uid), gId: gameId, actionType: 'leave', appSource: 2 })}`)
  for (const key of ['gameId', 'roomId']) localStorage.removeItem(key)
  return time
}
