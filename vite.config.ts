import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vitest/config'
import { elsewhere } from './vite.elsewhere.ts'
import { start } from './vite.start.ts'
import { operations } from './vite.operations.ts'
import { standalone } from './vite.standalone.ts'

const folder = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export default defineConfig({
  root: folder('./app'),
  plugins: [
    vue({ features: { optionsAPI: false } }),
    tailwindcss(),
    icons({ compiler: 'vue3', scale: 1 }),
    operations(),
    start(),
    elsewhere(),
    standalone('hybrid/html/pano'),
  ],
  resolve: { alias: { '@': folder('./app') } },
  build: {
    outDir: folder('./dist'),
    emptyOutDir: true,
    target: 'es2022',
    // Small pictures stay files: they load when needed and are kept by the browser.
    assetsInlineLimit: 1024,
    // The player of animations has one, for browsers without workers; nothing of ours does.
    rolldownOptions: { onLog: (level, log, print) => void (log.code === 'EVAL' || print(level, log)) },
  },
  test: {
    root: folder('.'),
    env: { DATA: ':memory:' },
    projects: [
      { extends: true, test: { name: 'unit', include: ['{app,protocol,service,studio}/**/*.test.ts'], testTimeout: 30_000 } },
      {
        extends: true,
        test: {
          name: 'journeys',
          include: ['tests/**/*.journey.ts'],
          globalSetup: folder('./tests/setup.ts'),
          testTimeout: 180_000,
          hookTimeout: 90_000,
          // Whole games among robots are left to chance, and so is what else a machine does meanwhile.
          retry: 1,
          // Phones ask every two seconds, and a busy machine takes its time.
          expect: { poll: { timeout: 30_000 } },
          maxWorkers: 4,
          // After the unit tests: a journey wants the machine for itself.
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
})
