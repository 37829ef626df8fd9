import { spawn, type ChildProcess } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Browser, type BrowserContext, chromium, type Locator, type Page, request, type Request } from 'playwright-core'
import { afterAll, beforeAll, inject, onTestFinished } from 'vitest'
import { PATIENCE } from './patience'

/**
 * What journeys need: a service of their own, and phones to play on.
 *
 *   const service = useService({ ROBOTS: '0' })
 *   it('…', async () => {
 *     const [a, b] = await newPlayers(service, '阿梨', '小鹿')
 *     await enterRoom(b, await openRoom(a))
 */

/** Tests that run side by side look for ports in places of their own, below those that connections take as they open. */
let port = 10_000 + 1000 * Number(process.env.VITEST_POOL_ID) + (process.pid % 900)

async function freePort() {
  const isFree = () =>
    new Promise<boolean>((answer) => {
      const probe = createServer().once('error', () => answer(false))
      probe.listen(++port, '127.0.0.1', () => probe.close(() => answer(true)))
    })
  while (!(await isFree()));
  return port
}

export interface Sent {
  to: string
  kind: string
  code: string
  text: string
  at: number
}

/** A service with a folder of its own. It can be killed and started again on the same data. */
export class Service {
  private process?: ChildProcess
  private port = 0
  private readonly data = mkdtempSync(join(tmpdir(), 'quelmora-'))
  private readonly key = randomUUID()

  constructor(private readonly env: Record<string, string> = {}) {}

  /** One for a single test. */
  static async open(env?: Record<string, string>) {
    const service = new Service(env)
    onTestFinished(() => service.close())
    await service.start()
    return service
  }

  get url() {
    return `http://127.0.0.1:${this.port}`
  }

  async start() {
    this.port ||= await freePort()
    const clock = this.env.CLOCK ? ['--import', './tests/clock.mjs'] : []
    const script = this.env.TOY ? ['--import', 'tsx', '--import', './tests/toy/open.ts', 'service/main.ts'] : ['service/built/main.js']
    const child = spawn(process.execPath, [...clock, '--import', './tests/chance.mjs', ...script], {
      env: { ...process.env, PORT: String(this.port), DATA: this.data, PACE: '20', OUTBOX_KEY: this.key, ...this.env },
      stdio: ['ignore', 'ignore', 'inherit'],
    })
    this.process = child
    const until = Date.now() + 2 * PATIENCE
    while (!(await this.outbox().catch(() => undefined))) {
      if (child.exitCode !== null || Date.now() > until) throw new Error('The service did not start')
      await new Promise((next) => setTimeout(next, 100))
    }
  }

  /** Ends it at once, as a power cut would. */
  kill() {
    const child = this.process
    if (!child || child.exitCode !== null || child.signalCode) return Promise.resolve()
    return new Promise<void>((done) => {
      child.once('exit', () => done())
      child.kill('SIGKILL')
    })
  }

  async close() {
    await this.kill()
    rmSync(this.data, { recursive: true, force: true })
  }

  private async outbox() {
    return (await (await fetch(`${this.url}/outbox?key=${this.key}`, { headers: { accept: 'application/json' } })).json()) as Sent[]
  }

  /** The newest code that was "sent" to this number or address. */
  async codeFor(to: string): Promise<string> {
    const found = (await this.outbox()).find((message) => message.to.endsWith(to))
    if (!found) throw new Error(`Nothing was sent to ${to}`)
    return found.code
  }
}

/** One service for all tests of a file. */
export function useService(env?: Record<string, string>) {
  const service = new Service(env)
  beforeAll(() => service.start())
  afterAll(async () => {
    await closeBrowser()
    await service.close()
  })
  return service
}

let browser: Promise<Browser> | undefined
const openBrowser = () =>
  (browser ??= chromium.launch({
    executablePath: inject('chromium'),
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      '--disable-background-networking',
      '--autoplay-policy=no-user-gesture-required',
      // These phones live for a minute or two: code made fast for hours would cost more than it saves.
      '--js-flags=--no-opt --no-maglev',
    ],
  }))

export const closeBrowser = async () => {
  await (await browser)?.close()
  browser = undefined
}

export interface Phone {
  context: BrowserContext
  page: Page
}

/** Keeps what a phone asks the service for. Answers how to tell it, together with what the phone shows, in words. */
function follow(page: Page) {
  const asked: string[] = []
  const note = (request: Request, outcome: string | number = 'nothing') => {
    const { pathname, searchParams } = new URL(request.url())
    if (!/\.\w+$/.test(pathname)) asked.push(`${outcome} ${pathname} ${searchParams.get('actionType') ?? ''}`)
  }
  page.on('response', (response) => note(response.request(), response.status()))
  page.on('requestfailed', (request) => note(request, request.failure()?.errorText))
  return async () => {
    const shown = await page.ariaSnapshot({ timeout: 3000 }).catch((error: Error) => error.message)
    console.warn(`${page.url()} showed:\n${shown}\nafter\n${asked.slice(-20).join('\n')}`)
  }
}

/** What greets a player on the home page, and the buttons that send it away. */
const greetings = /你是否是第一次玩Drovask|青少年模式|签到奖励/
const goodbye = /老玩家|知道了|关闭/

/**
 * A new phone: 390 × 844, touch, Chinese. Its owner has seen nothing of the app but the list of what it may ask for.
 * What goes wrong in its pages fails the test, and a test that fails tells what its phones showed.
 * Greetings are sent away as they come, unless the test is about them.
 * It saves data: it fetches nothing ahead, which spares the machine that plays many phones most of its work.
 * It is gone with the test that took it, unless it `stays` for the next.
 */
export async function newPhone(
  service: Service,
  {
    greeted = false,
    savesData = true,
    stays = false,
    session,
  }: { greeted?: boolean; savesData?: boolean; stays?: boolean; session?: Session } = {},
): Promise<Phone> {
  const context = await (
    await openBrowser()
  ).newContext({
    baseURL: service.url,
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 1,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    storageState: {
      cookies: session?.cookies ?? [],
      origins: [{ origin: service.url, localStorage: [{ name: 'onceIOSModal', value: 'true' }, ...(session ? [uid(session)] : [])] }],
    },
  })
  context.setDefaultTimeout(PATIENCE)
  if (savesData) await context.addInitScript(`Object.defineProperty(navigator, 'connection', { value: { saveData: true } })`)
  const page = await context.newPage()
  page.on('pageerror', (error) => {
    throw error
  })
  const report = follow(page)
  if (!stays)
    onTestFinished(async ({ task }) => {
      if (task.result?.state === 'fail') await report()
      await context.close()
    })
  // What lies beneath a sheet waits, as it does for a player.
  const greeting = page.getByRole('dialog', { name: greetings }).and(page.locator(':not([inert] *)'))
  // A test may end, and its phone with it, while a greeting is on its way out.
  const isGreeted = () => greeting.isVisible().catch(() => false)
  if (!greeted)
    await page.addLocatorHandler(greeting, async () => {
      // On a busy machine a tap may come too early or too late: then it is tapped again, as a player would.
      for (let tries = 0; tries < 5 && (await isGreeted()); tries++) {
        await greeting
          .getByRole('button', { name: goodbye })
          .last()
          .tap({ timeout: 3000 })
          .catch(() => {})
        await greeting.waitFor({ state: 'hidden', timeout: 3000 }).catch(() => {})
      }
    })
  return { context, page }
}

let people = 0
/** A phone number that nobody in this run has used. */
export const newNumber = () => `139${String(process.pid % 10_000).padStart(4, '0')}${String(++people).padStart(4, '0')}`

/** Signs a new player in by phone and code, through profile completion, to the home page. */
export async function signIn(
  service: Service,
  { page }: Phone,
  { nickName, number = newNumber() }: { nickName?: string; number?: string } = {},
) {
  await page.goto('/')
  await page.getByPlaceholder('请输入手机号').fill(number)
  await page.getByRole('button', { name: '获取验证码' }).tap()
  await page.getByRole('button', { name: '同意并继续' }).tap()
  await page.waitForURL('**/users/login/code**')
  await page.getByRole('textbox').fill(await service.codeFor(number))
  await page.waitForURL(/perfectInfo|tabbar/)
  if (page.url().includes('perfectInfo')) {
    await page.getByRole('button', { name: '女生' }).tap()
    if (nickName) await page.getByRole('textbox').first().fill(nickName)
    await page.getByRole('button', { name: '确定' }).tap()
  }
  await page.waitForURL('**/tabbar/index/index**')
  return number
}

interface Session {
  uId: string
  cookies: Awaited<ReturnType<BrowserContext['cookies']>>
}
const uid = ({ uId }: Session) => ({ name: 'uid', value: JSON.stringify(uId) })

async function newSession(service: Service, nickName: string): Promise<Session> {
  const asking = await request.newContext({ baseURL: service.url })
  const ask = async (path: string, form: Record<string, string | number>) =>
    (await (await asking.post(path, { form })).json()) as { uId: string }
  const telNum = newNumber()
  await ask('/sys/vcode', { telNum })
  const { uId } = await ask('/sys/login', { type: 4, telNum, verifyCode: await service.codeFor(telNum) })
  await ask('/u/update', { uId, nickName, sex: 2 })
  const { cookies } = await asking.storageState()
  await asking.dispose()
  return { uId, cookies }
}

/** A new player at home, on a phone of their own. The pages of signing in have a journey of their own, so this one asks the service itself. */
export async function newPlayer(service: Service, nickName: string): Promise<Phone> {
  const phone = await newPhone(service, { session: await newSession(service, nickName) })
  await phone.page.goto('/')
  await phone.page.waitForURL('**/tabbar/index/index**')
  return phone
}

/** Several at once. */
export const newPlayers = <Names extends string[]>(service: Service, ...names: Names) =>
  Promise.all(names.map((name) => newPlayer(service, name))) as Promise<{ [Name in keyof Names]: Phone }>

/** Taps until this has opened: at home, a greeting may come up under the very finger. Each time it waits longer, as a busy machine may need it. */
export async function tapFor(opened: Locator, button: Locator) {
  for (let timeout = 3000; timeout < 50_000 && !(await opened.isVisible()); timeout *= 2) {
    await button.tap({ timeout }).catch(() => {})
    await opened.waitFor({ timeout }).catch(() => {})
  }
  await opened.waitFor()
}

/** Opens a room of this kind and answers its number. */
export async function openRoom({ page }: Phone, kind = /真人说书/) {
  const wanted = page.getByRole('radio', { name: kind }).first()
  await tapFor(wanted, page.getByRole('button', { name: '创建房间' }))
  await tapFor(page.getByRole('radio', { name: kind, checked: true }).first(), wanted)
  await page.getByRole('button', { name: '确定' }).tap()
  await page.waitForURL('**/pages/game/**')
  return new URL(page.url()).searchParams.get('zId')!
}

/** Finds a room by its number and goes in. */
export async function enterRoom({ page }: Phone, number: string) {
  const keys = page.getByRole('dialog', { name: '搜索房间' })
  await tapFor(keys, page.getByRole('button', { name: '搜索房间' }))
  const typed = keys.getByRole('status', { name: '房间号' }).filter({ hasText: new RegExp(`^${number}$`) })
  // A finger that comes while the keys still rise misses them: then the number is typed anew.
  for (let tries = 0; tries < 5 && !(await typed.isVisible()); tries++) {
    await keys.getByRole('button', { name: '重输' }).tap()
    for (const digit of number) await keys.getByRole('button', { name: digit, exact: true }).tap()
    await typed.waitFor({ timeout: 2000 }).catch(() => {})
  }
  await page.getByRole('button', { name: '加入房间' }).tap()
  await page.waitForURL(`**/pages/game/**zId=${number}**`)
}
