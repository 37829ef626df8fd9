import { defineConfig } from 'vite'

/** The service as one file, which is there in a third of the time that its sources take. It stands as deep as they do, so that it finds what lies beside them. */
export default defineConfig({
  publicDir: false,
  build: { ssr: 'service/main.ts', outDir: 'service/built', emptyOutDir: true, target: 'node20', copyPublicDir: false },
})
