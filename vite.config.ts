import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import vue from '@vitejs/plugin-vue'
import icons from 'unplugin-icons/vite'
import { defineConfig } from 'vite'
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
  resolve: {
    alias: {
      '@': folder('./app'),
      // Without its tools for developers, which the build could not drop.
      pinia: folder('./node_modules/pinia/dist/pinia.esm-browser.prod.js'),
    },
  },
  build: {
    outDir: folder('./dist'),
    emptyOutDir: true,
    target: 'es2022',
    // Small pictures stay files: they load when needed and are kept by the browser.
    assetsInlineLimit: 1024,
    // The player of animations has one, for browsers without workers; nothing of ours does.
    rolldownOptions: { checks: { bundlerTimings: false }, onLog: (level, log, print) => void (log.code === 'EVAL' || print(level, log)) },
  },
})
