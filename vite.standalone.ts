import { fileURLToPath } from 'node:url'
import { build, type Plugin } from 'vite'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** A page that is no part of the app, built apart, so that the app pays nothing for it. */
export const standalone = (page: string): Plugin => ({
  name: `standalone ${page}`,
  apply: 'build',
  async closeBundle() {
    await build({
      configFile: false,
      root: here(`./app/${page}`),
      base: './',
      logLevel: 'warn',
      resolve: { alias: { '@': here('./app') } },
      build: { outDir: here(`./dist/${page}`), emptyOutDir: true, target: 'es2022' },
    })
  },
})
