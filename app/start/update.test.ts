/*
 * Runs checkForUpdate and restart against a stubbed browser, with a spied version reply and a
 * spied installation of pages. The stubs stand before the dynamic imports, so that whatever those
 * modules read while loading finds them. Each test then changes the reply or the way the
 * installation ends, and looks at the answer, the dialogs told and the restart flag in the
 * download store.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'

vi.stubGlobal('location', { origin: 'http://here' })
vi.stubGlobal('navigator', { userAgent: 'Android', language: '' })
vi.stubGlobal('screen', {})
const kept = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => kept.get(key) ?? null,
  setItem: (key: string, value: string) => kept.set(key, value),
})

/**
 * Hoisted, because vi.mock moves above the imports and its factory needs this list.
 */
const told = vi.hoisted(() => [] as string[])
vi.mock('@/components/kit/dialogs', () => ({ alert: async ({ text }: { text: string }) => void told.push(text) }))

const API = await import('@/api')
const { Refused, shell } = await import('@/platform/app')
const { useDownload } = await import('@/store/download')
const { useGame } = await import('@/store/game')
const { checkForUpdate, restart } = await import('./update')

/**
 * With 1.0.5 installed, 1.0.6 is a minor step and takes the pages at `/new`; `/app` is used only
 * for a major one.
 */
const reply = {
  error: { errno: 200, errmsg: '', usermsg: '' },
  androidVersion: '1.0.6',
  AndroidWgtLink: '/new',
  androidLink: '/app',
  upgradeNotice: ['快'],
}
const getVersion = vi.spyOn(API.user, 'getVersion')
const install = vi.spyOn(shell, 'install')

beforeEach(() => {
  setActivePinia(createPinia())
  kept.clear()
  told.length = 0
  install.mockReset().mockResolvedValue(true)
  getVersion.mockReset().mockResolvedValue(reply)
  Object.assign(shell, { version: '1.0.5', installer: undefined })
})

it('asks to restart once the new pages are in place', async () => {
  expect(await checkForUpdate()).toBe(true)
  expect(install).toHaveBeenCalledWith('/new')
  expect(useDownload().isRestart).toBe(true)
})

// The first check stores 1.0.6 as refused, so the second returns before it installs or tells
// anything. 1.0.7 differs from what is stored and is tried.
it('remembers a refused package, so that it neither comes again nor keeps anybody from playing', async () => {
  install.mockRejectedValue(new Refused(403))
  expect(await checkForUpdate()).toBe(false)
  expect(await checkForUpdate()).toBe(false)
  expect(install).toHaveBeenCalledOnce()
  expect(told).toEqual(['安装失败[403]：将继续使用当前版本'])
  getVersion.mockResolvedValue({ ...reply, androidVersion: '1.0.7' })
  await checkForUpdate()
  expect(install).toHaveBeenCalledTimes(2)
})

// Only a Refused is remembered. After any other error the same version goes through again.
it('tries a broken download again at the next start', async () => {
  install.mockRejectedValueOnce(new Error('no network'))
  expect(await checkForUpdate()).toBe(false)
  expect(told).toEqual(['下载失败！'])
  expect(await checkForUpdate()).toBe(true)
})

// A major step with an installer present fetches the app. Restarting then leaves isRestart set, so
// the question stays for whoever backs out.
it('hands a whole new app to the system, as often as the player asks', async () => {
  const open = vi.fn(async () => {})
  shell.installer = { fetch: async (address) => `file:${address}`, open }
  getVersion.mockResolvedValue({ ...reply, androidVersion: '2.0.0' })
  expect(await checkForUpdate()).toBe(true)
  await restart()
  await restart()
  expect(open.mock.calls).toEqual([['file:/app'], ['file:/app']])
  expect(useDownload().isRestart).toBe(true)
})

// The last check passes only because the failed one released the update lock in its `finally`.
it('disturbs nobody in a room, and goes on without an answer', async () => {
  useGame().setInGame(true)
  expect(await checkForUpdate()).toBe(false)
  expect(getVersion).not.toHaveBeenCalled()
  useGame().setInGame(false)
  getVersion.mockRejectedValue(new Error('no network'))
  expect(await checkForUpdate()).toBe(false)
  getVersion.mockResolvedValue(reply)
  expect(await checkForUpdate()).toBe(true)
})
