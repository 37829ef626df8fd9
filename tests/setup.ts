import { build } from 'vite'
import type { TestProject } from 'vitest/node'
import { findChromium } from './chromium'

declare module 'vitest' {
  interface ProvidedContext {
    chromium: string
  }
}

export default async function setup(project: TestProject) {
  project.provide('chromium', findChromium())
  await build({ configFile: 'vite.service.ts', logLevel: 'warn' })
}
