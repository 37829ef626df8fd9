import { availableParallelism, totalmem } from 'node:os'
import { fileURLToPath } from 'node:url'
import { defineConfig, mergeConfig } from 'vitest/config'
import { LongestFirst } from './tests/order.ts'
import { PATIENCE } from './tests/patience.ts'
import app from './vite.config.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** A journey takes a service, a browser and up to six phones along, and mostly waits for them. */
const GIGABYTES = 2
const room = Math.max(1, Math.min(Math.ceil(availableParallelism() * 0.75), Math.floor(totalmem() / (GIGABYTES * 2 ** 30))))

export default mergeConfig(
  app,
  defineConfig({
    test: {
      root: folder('.'),
      env: { DATA: ':memory:' },
      sequence: { sequencer: LongestFirst },
      tags: [
        {
          name: 'chance',
          description: 'Robots play a whole game: what they do is left to chance, so a failure is tried once more.',
          retry: 1,
        },
      ],
      projects: [
        {
          extends: true,
          test: {
            name: 'unit',
            include: ['{app,protocol,service,studio}/**/*.test.ts'],
            globalSetup: folder('./tests/tidy.ts'),
            setupFiles: folder('./tests/chance.mjs'),
            testTimeout: 30_000,
            // A thread that is ended while it asks its database takes the whole run down; a process of its own doesn't.
            pool: 'forks',
          },
        },
        {
          extends: true,
          test: {
            name: 'journeys',
            include: ['tests/**/*.journey.ts'],
            globalSetup: [folder('./tests/tidy.ts'), folder('./tests/setup.ts')],
            testTimeout: 480_000,
            hookTimeout: 3 * PATIENCE,
            expect: { poll: { timeout: PATIENCE } },
            maxWorkers: room,
            // After the unit tests: a journey wants the machine for itself.
            sequence: { groupOrder: 1 },
          },
        },
      ],
    },
  }),
)
