import { spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from 'playwright-core'

/** A browser without the libraries that it needs is there, but no use; nor is a stub that only names another package. */
const starts = (path: string) => spawnSync(path, ['--version']).status === 0

/** The one without windows comes first: it needs a quarter less of the machine. */
function onPath() {
  for (const name of ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']) {
    const path = spawnSync('which', [name], { encoding: 'utf8' }).stdout?.trim()
    if (path && starts(path)) return path
  }
}

const downloaded = () => {
  const path = chromium.executablePath()
  return path && existsSync(path) && starts(path) ? path : undefined
}

const apt = (...command: string[]) =>
  spawnSync('apt-get', ['-qq', ...command], { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })

/** Debian's own packages bring the libraries along; the font shows Chinese. Not every Debian has the lighter one. */
function install() {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return undefined
  apt('update')
  for (const browser of ['chromium-headless-shell', 'chromium']) {
    apt('install', '-y', '--no-install-recommends', browser, 'fonts-noto-cjk')
    const found = onPath()
    if (found) return found
  }
}

function download() {
  spawnSync('npx', ['--no-install', 'playwright-core', 'install', '--no-shell', 'chromium'], { stdio: 'inherit', timeout: 300_000 })
  return downloaded()
}

/** The browser that journeys run in: named, found, or fetched. */
export function findChromium(): string {
  const found = process.env.CHROMIUM ?? onPath() ?? downloaded()
  if (found) return found
  console.log('No Chromium here yet: installing one.')
  const fetched = install() ?? download()
  if (fetched) return fetched
  throw new Error('Install Chromium, or name one in CHROMIUM, and run the tests again.')
}
