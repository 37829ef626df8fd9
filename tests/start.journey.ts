/*
 * Plays how the app starts and recovers: without a network, with a document cut short, with files
 * lost on the way, after the service was cut off or the session ended, from links, and when a new
 * version appears. Faults are made in the browser by routes, offline mode and scripts that run
 * before the page's own, or by killing the service. A service worker can answer in place of the
 * network, so tests that need requests to reach their routes hide it first. All tests share one
 * service, and each opens its own phones.
 */
import { describe, expect, it } from 'vitest'
import { newPhone, openRoom, type Phone, signIn, useService } from './play'

const service = useService({ APP_VERSION: '1.0.999' })

/** One that keeps the whole app, as most phones do. */
const wholePhone = () => newPhone(service, { savesData: false })
/**
 * Compares the path alone, so the document matches with or without a query, and its files don't.
 */
const isPage = (url: URL) => url.pathname === '/'
const HOME = '**/pages/tabbar/index/index'
const button = ({ page }: Phone, name: string) => page.getByRole('button', { name, exact: true })
/**
 * A room number on the page shows that the list has come from the service, not just the page
 * around it.
 */
const rooms = ({ page }: Phone) => page.getByText(/^房间号/).first()
const lost = ({ page }: Phone) => page.getByText('网络连接已断开，正在重新连接')

/** The app has kept itself on the phone. */
const isKept = ({ page }: Phone) => page.waitForFunction('navigator.serviceWorker.controller')

it('writes text in sizes that follow the width of the phone', async () => {
  const { page } = await wholePhone()
  await page.goto('/')
  const note = page.getByRole('heading', { name: '其他登录方式' })
  for (const width of [320, 390]) {
    await page.setViewportSize({ width, height: 844 })
    // Sizes are 24 parts of a width of 750: a phone 320 wide gets 10.24 pixels, one 390 wide
    // 12.48. The comparison allows less than 0.05 either way.
    expect(await note.evaluate((element) => Number.parseFloat(getComputedStyle(element).fontSize))).toBeCloseTo((24 / 750) * width, 1)
  }
})

it('starts without a network, says so, and heals by itself', async () => {
  const phone = await wholePhone()
  const { page, context } = phone
  // Where only the machine itself can be reached, browsers say that there is no network.
  await context.addInitScript(() => Object.defineProperty(navigator, 'onLine', { value: false }))
  await page.goto('/')
  // The worker has to be in control before the network goes, or the reload would have nothing to
  // start from.
  await isKept(phone)
  await context.setOffline(true)
  await page.reload()
  await page.getByText('网络连接出错').waitFor()
  await button(phone, '重试').tap()
  await page.getByText('网络状况不佳，请检查后重试').waitFor()
  await context.setOffline(false)
  // Nobody taps 重试 this time: the return of the network alone has to clear the message.
  await page.getByText('网络连接出错').waitFor({ state: 'detached' })

  await signIn(service, phone, { nickName: '夜猫子' })
  await rooms(phone).waitFor()
  await context.setOffline(true)
  await page.reload()
  // The name comes from what the phone has kept, for the network is still off.
  await page.getByText('夜猫子').first().waitFor()
  await lost(phone).waitFor()
  await context.setOffline(false)
  await rooms(phone).waitFor()
  await lost(phone).waitFor({ state: 'detached' })
})

it('begins anew when its document was cut off, and gives a slow one its time', async () => {
  const phone = await newPhone(service)
  const { page, context } = phone
  await context.addInitScript(() => Object.defineProperty(navigator, 'serviceWorker', { value: undefined }))
  // The app can't but fail without its Vue.
  page.removeAllListeners('pageerror')
  const whole = await (await page.request.get('/')).text()
  // Keeps all that stands before Vue and 1000 characters of it, so the document breaks off inside
  // that script.
  const begun = whole.slice(0, whole.indexOf('var Vue') + 1000)
  const failed = page.getByText('网络连接出错')
  const heals = () => button(phone, '获取验证码').waitFor()

  // Some browsers take what has come for the whole document.
  await page.route(isPage, (route) => route.fulfill({ contentType: 'text/html', body: begun }), { times: 1 })
  await page.goto('/')
  await failed.waitFor()
  // The route served the broken document only once, so the app heals by fetching the page again
  // and getting the whole.
  await heals()

  // Others wait for the rest.
  await page.clock.install()
  await page.route(isPage, (route) => route.fulfill({ contentType: 'text/html', body: '' }), { times: 1 })
  await page.goto('/')
  // The split falls behind each closing tag, so the tag stays with its part and the parts together
  // give the same text. Writing into the empty page without closing it makes a document that is
  // still arriving.
  for (const part of begun.split(/(?<=<\/(?:head|noscript|style)>)/)) {
    await page.evaluate((text) => document.write(text), part)
    expect(await failed.isVisible()).toBe(false)
    // Ten seconds of silence after a part must not count as failure. After the last part twenty
    // pass in all, and by then the message has to show.
    await page.clock.runFor(10_000)
  }
  await page.clock.runFor(10_000)
  await failed.waitFor()
  await heals()
})

describe.each(['no worker', 'a worker'])('with %s between', (between) => {
  it('loses every file once on the way, and nobody notices but for the time', async () => {
    // It saves data, for a worker would otherwise have fetched the files before they are needed.
    const phone = await newPhone(service)
    const { page, context } = phone
    if (between === 'a worker') {
      await page.goto('/')
      await isKept(phone)
    } else await context.addInitScript(() => Object.defineProperty(navigator, 'serviceWorker', { value: undefined }))
    // Remembers each address: its first request fails and later ones pass, so a file arrives only
    // if the app asks for it again.
    const asked = new Set<string>()
    // The route is set on the context, since requests that a worker makes belong to no page.
    await context.route('**/assets/**', (route) => {
      const address = route.request().url()
      if (asked.has(address)) return route.continue()
      asked.add(address)
      return route.abort()
    })
    await signIn(service, phone)
    await openRoom(phone)
    await button(phone, '设置').tap()
    await page.getByRole('dialog').waitFor()
    // Guards against a pattern that catches nothing, with which the test would pass without losing
    // a file.
    expect(asked.size).toBeGreaterThan(20)
  })
})

it('shows its styles and pictures although each was lost once, while the service answered all the time', async () => {
  const phone = await wholePhone()
  const { page, context } = phone
  await context.addInitScript(() => Object.defineProperty(navigator, 'serviceWorker', { value: undefined }))
  const asked = new Set<string>()
  await page.route(/\.(css|svg|webp|png)$/, (route) => {
    const address = route.request().url()
    if (asked.has(address)) return route.continue()
    asked.add(address)
    return route.abort()
  })
  // A main element is a block unless a style sheet says otherwise, so flex proves that the styles
  // have arrived.
  const display = () => page.locator('main').evaluate((main) => getComputedStyle(main).display)
  // No page shows before its styles: it would jump under a finger.
  await page.goto('/')
  expect(await display()).toBe('flex')
  await signIn(service, phone)
  await rooms(phone).waitFor()
  // Lists visible pictures that are hidden by their own style or have finished loading without any
  // pixels. checkVisibility() by default doesn't mind the visibility property, so pictures hidden
  // that way are still found.
  const missing = () =>
    page.evaluate(() =>
      [...document.images]
        .filter((picture) => picture.checkVisibility() && (picture.style.visibility || (picture.complete && !picture.naturalWidth)))
        .map(({ src }) => src),
    )
  await expect.poll(missing).toEqual([])
  expect(await display()).toBe('flex')
})

it('goes on where it was when the service was cut off, without a reload', async () => {
  const phone = await wholePhone()
  await signIn(service, phone)
  await service.kill()
  await lost(phone).waitFor()
  await service.start()
  await lost(phone).waitFor({ state: 'detached' })
  // Proves that the page which lived through the cut can still ask the service, beyond the notice
  // having gone.
  await button(phone, '刷新').tap()
  await rooms(phone).waitFor()
})

it('leads whoever lost the session back to signing in, also where no lasting connection gets through', async () => {
  const phone = await wholePhone()
  const { page, context } = phone
  // Closes every such connection at once, so the app can learn of the lost session only from the
  // answers to ordinary requests.
  await page.routeWebSocket('**/wss/**', (socket) => socket.close())
  await signIn(service, phone)
  await rooms(phone).waitFor()
  // The greeting asks the service, too: it is answered while there is a session.
  await expect.poll(() => page.getByRole('dialog', { name: '你是否是第一次玩Drovask' }).isVisible()).toBe(true)
  await button(phone, '刷新').tap()
  // While its arrows turn, the key takes no other tap.
  await page.locator('.animate-spin').waitFor({ state: 'detached' })
  await context.clearCookies()
  expect(await lost(phone).isVisible()).toBe(false)
  // Listening begins before the tap, as the notice may be gone again by the time the page changes.
  const told = page.getByText('登录已失效，请重新登录').waitFor()
  await button(phone, '刷新').tap()
  await told
  await page.waitForURL('**/users/login/index')
})

it('tells the first phone, once, that a second one took over', async () => {
  const [first, second] = [await wholePhone(), await wholePhone()]
  const told: string[] = []
  // The listeners are in place before anybody signs in, so no connection escapes them. Each
  // message with "loginout" adds the name of the phone that received it.
  for (const { page } of [first, second]) {
    page.on('websocket', (socket) =>
      socket.on(
        'framereceived',
        ({ payload }) => String(payload).includes('loginout') && told.push(page === first.page ? 'first' : 'second'),
      ),
    )
  }
  const number = await signIn(service, first)
  await signIn(service, second, { number })
  await first.page.waitForURL('**/users/login/index')
  // A second message after this reload would add another "first" and break the comparison at the
  // end.
  await first.page.reload()
  await button(first, '获取验证码').waitFor()
  await rooms(second).waitFor()
  expect(told).toEqual(['first'])
})

it('follows links to rooms and pages of its own, and no others', async () => {
  const phone = await wholePhone()
  const { page } = phone
  const opened = async (link: string, url: string) => {
    await page.goto(link)
    await page.waitForURL(url)
  }
  await signIn(service, phone)
  const number = (await rooms(phone).textContent())!.match(/\d+/)![0]

  const elsewhere = encodeURIComponent('https://elsewhere.example')
  // An address outside the app, a game page opened directly and a page that doesn't exist all have
  // to end at home.
  for (const refused of [`/pages/affair/webView/webView?url=${elsewhere}`, '/pages/game/game_krv/index?gId=1&zId=1', '/pages/no/such/page'])
    await opened(refused, HOME)

  await opened('/pages/commonly/set/set?t=5', '**/pages/commonly/set/set')
  await button(phone, '返回').tap()
  await page.waitForURL(HOME)
  await opened(`/?roomId=${number}&t=6`, '**/pages/game/**')
})

it('offers a new version once it is there', async () => {
  const phone = await wholePhone()
  const { page } = phone
  await page.route(isPage, async (route) => {
    // Opening the page gets the true document. Only when the running app fetches it to compare
    // does it see another script name, as if a newer version had been put in place.
    if (route.request().isNavigationRequest()) return route.continue()
    const answer = await route.fetch()
    await route.fulfill({ response: answer, body: (await answer.text()).replace(/index-[^"]*\.js/, 'index-newer.js') })
  })
  await page.goto('/')
  await page.getByRole('dialog', { name: '发现新版本' }).waitFor()
  // The route has to go before the tap, or the reloaded app would find a newer version again.
  await page.unroute(isPage)
  // Both start together, so the load that the tap sets off can't be missed.
  await Promise.all([page.waitForEvent('load'), button(phone, '立即体验').tap()])
  await button(phone, '获取验证码').waitFor()
})
