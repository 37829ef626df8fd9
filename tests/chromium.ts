import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { chromium } from 'playwright-core'

/** A browser without the libraries that it needs is there, but no use. */
const starts = (path: string) => spawnSync(path, ['--version']).status === 0

const onPath = () => {
  for (const name of ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']) {
    const { status, stdout } = spawnSync('which', [name], { encoding: 'utf8' })
    if (status === 0) return stdout.trim()
  }
}

const downloaded = () => {
  const path = chromium.executablePath()
  return path && existsSync(path) && starts(path) ? path : undefined
}

/** The browser that journeys run in: named, found, or fetched. */
export function findChromium(): string {
  const found = process.env.CHROMIUM ?? onPath() ?? downloaded()
  if (found) return found
  console.log('No Chromium here yet: installing one.')
  spawnSync('npx', ['--no-install', 'playwright-core', 'install', '--no-shell', 'chromium'], { stdio: 'inherit', timeout: 300_000 })
  const fetched = downloaded()
  if (fetched) return fetched
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    execFileSync('apt-get', ['update', '-qq'], { stdio: 'inherit' })
    execFileSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-noto-cjk'], {
      stdio: 'inherit',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  const installed = onPath()
  if (!installed) throw new Error('Install Chromium, or name one in CHROMIUM, and run the tests again.')
  return installed
}
