import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { HtmlTagDescriptor, Plugin, Rollup } from 'vite'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const { version } = JSON.parse(readFileSync(here('./package.json'), 'utf8')) as { version: string }

/** Where the app may begin, by what the phone remembers. */
const firstPages = {
  stranger: 'pages/users/login/index.vue',
  newcomer: 'pages/users/login/perfectInfo.vue',
  player: 'pages/tabbar/index/index.vue',
}

const isCode = (file: Rollup.OutputAsset | Rollup.OutputChunk): file is Rollup.OutputChunk => file.type === 'chunk'

/** Everything that a chunk can't start without, itself included. */
function closure(bundle: Rollup.OutputBundle, chunk: Rollup.OutputChunk, found = new Set<string>()) {
  if (found.has(chunk.fileName)) return found
  found.add(chunk.fileName)
  for (const css of chunk.viteMetadata?.importedCss ?? []) found.add(css)
  for (const name of chunk.imports) {
    const needed = bundle[name]
    if (needed && isCode(needed)) closure(bundle, needed, found)
  }
  return found
}

function startOf(bundle: Rollup.OutputBundle) {
  const chunks = Object.values(bundle).filter(isCode)
  const entry = chunks.find((chunk) => chunk.isEntry && chunk.name === 'index')!
  const main = closure(bundle, entry)
  const page = (file: string) => {
    const chunk = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(file))
    return chunk ? [...closure(bundle, chunk)].filter((name) => !main.has(name)) : []
  }
  return { main: [...main], pages: Object.fromEntries(Object.entries(firstPages).map(([who, file]) => [who, page(file)])) }
}

/** Runs before anything else, so that the first page's files travel together with the app's own. */
const preload = (pages: Record<string, string[]>) => `{
  const has = (key) => { try { return !['false', null].includes(localStorage.getItem(key)) } catch {} }
  const files = ${JSON.stringify(pages)}[has('uid') ? (has('needReg') ? 'newcomer' : 'player') : 'stranger']
  if (/^\\/(pages\\/(tabbar|users\\/login)\\/index\\/?.*)?$/.test(location.pathname)) for (const file of files) {
    const link = document.createElement('link')
    link.href = '/' + file
    if (file.endsWith('.css')) { link.rel = 'preload'; link.as = 'style' } else link.rel = 'modulepreload'
    document.head.append(link)
  }
}`

/**
 * What a fast start needs from the build: the first page is fetched along with the app, and a service worker knows
 * which files belong to this version.
 */
export function start(): Plugin {
  return {
    name: 'start',
    config: () => ({
      define: { 'import.meta.env.VITE_VERSION': JSON.stringify(process.env.VITE_VERSION ?? version) },
      build: {
        rollupOptions: {
          input: { index: here('./app/index.html'), worker: here('./app/start/worker.ts') },
          output: { entryFileNames: ({ name }) => (name === 'worker' ? 'worker.js' : 'assets/[name]-[hash].js') },
        },
      },
    }),
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle }) {
        if (!bundle) return html
        const tag: HtmlTagDescriptor = { tag: 'script', children: preload(startOf(bundle).pages), injectTo: 'head-prepend' }
        return [tag]
      },
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const worker = bundle['worker.js']
        if (!worker || !isCode(worker)) return
        const { main, pages } = startOf(bundle)
        const first = [...new Set([...main, ...Object.values(pages).flat()])]
        const rest = Object.keys(bundle).filter((name) => /\.(js|css)$/.test(name) && name !== 'worker.js' && !first.includes(name))
        const list = (names: string[]) => JSON.stringify(names.sort().map((name) => `/${name}`))
        const build = createHash('sha1').update(list([...first, ...rest])).digest('hex').slice(0, 8)
        worker.code = worker.code
          .replaceAll('__FIRST__', list(first))
          .replaceAll('__REST__', list(rest))
          .replaceAll('__BUILD__', JSON.stringify(build))
      },
    },
  }
}
