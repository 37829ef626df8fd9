import { spawnSync } from 'node:child_process'
import type { TestProject } from 'vitest/node'
import { findChromium } from './chromium'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
  }
}

/** Journeys play what players get: the app and its service as they are built to run. */
export default function setup(project: TestProject) {
  project.provide('chromium', findChromium())
  const { status } = spawnSync('npm run -s build', { shell: true, stdio: 'inherit', env: { ...process.env, NODE_ENV: 'production' } })
  if (status !== 0) throw new Error('The app could not be built')
}
