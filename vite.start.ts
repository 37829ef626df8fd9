import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin, Rolldown } from 'vite'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const { version } = JSON.parse(readFileSync(here('./package.json'), 'utf8')) as { version: string }

/** Where the app may begin, by what the phone remembers. */
const firstPages = {
  stranger: here('./app/pages/users/login/index.vue'),
  newcomer: here('./app/pages/users/login/perfectInfo.vue'),
  player: here('./app/pages/tabbar/index/index.vue'),
}

/** What tells the player that there is no network can't be fetched when it is needed. */
const withoutNetwork = [here('./app/components/network/Wuwang.vue'), here('./app/start/AfterStart.vue')]
const NO_SIGNAL = 'static/art/no-signal.svg'

/** What a module can't start without, itself included. */
function needs(context: Rolldown.ChunkingContext, id: string, found = new Set<string>()) {
  if (found.has(id)) return found
  found.add(id)
  for (const needed of context.getModuleInfo(id)?.importedIds ?? []) needs(context, needed, found)
  return found
}

/** The pages of all kinds of rooms. */
const rooms = readdirSync(here('./app/pages/game')).map((room) => here(`./app/pages/game/${room}/index.vue`))

/** What may be loaded without a room, sooner or later. */
function outsideRooms(context: Rolldown.ChunkingContext, id: string, found = new Set(rooms)) {
  if (found.has(id)) return found
  found.add(id)
  const { importedIds = [], dynamicallyImportedIds = [] } = context.getModuleInfo(id) ?? {}
  for (const needed of [...importedIds, ...dynamicallyImportedIds]) outsideRooms(context, needed, found)
  return found
}

/** Every request costs a slow phone more than some bytes too many, so first pages come in few files, and so does what rooms share. */
function sharedFiles() {
  let files: [name: string, modules: Set<string>][] | undefined
  return (id: string, context: Rolldown.ChunkingContext) => {
    if (!files) {
      const main = here('./app/main.ts')
      const [app, signIn, home] = [main, firstPages.stranger, firstPages.player].map((page) => needs(context, page)) as [
        Set<string>,
        Set<string>,
        Set<string>,
      ]
      // The few styles of signing in come with the app's: it would have to wait for a file of their own.
      const core = new Set([...app, ...[...signIn].filter((module) => home.has(module) || module.endsWith('.css'))])
      core.delete(main)
      const outside = outsideRooms(context, main)
      const scenes = rooms.map((room) => needs(context, room))
      const isOfRooms = (module: string) => !outside.has(module) && scenes.filter((scene) => scene.has(module)).length > 2
      const room = new Set(scenes.flatMap((scene) => [...scene].filter(isOfRooms)))
      files = [
        ['vue', new Set([...core].filter((module) => /node_modules\/@?vue\//.test(module)))],
        ['core', core],
        ['sign-in', signIn],
        ['home', home],
        ['room', room],
      ]
    }
    return files.find(([, modules]) => modules.has(id))?.[0]
  }
}

const isCode = (file: Rolldown.OutputAsset | Rolldown.OutputChunk | undefined): file is Rolldown.OutputChunk => file?.type === 'chunk'

/** The files that a chunk can't start without, itself included. */
function filesOf(bundle: Rolldown.OutputBundle, chunk: Rolldown.OutputChunk | undefined, found = new Set<string>()) {
  if (!chunk || found.has(chunk.fileName)) return found
  found.add(chunk.fileName)
  for (const css of chunk.viteMetadata?.importedCss ?? []) found.add(css)
  for (const name of chunk.imports) filesOf(bundle, bundle[name] as Rolldown.OutputChunk, found)
  return found
}

function startOf(bundle: Rolldown.OutputBundle) {
  const chunks = Object.values(bundle).filter(isCode)
  const main = filesOf(
    bundle,
    chunks.find(({ isEntry, name }) => isEntry && name === 'index'),
  )
  const filesFor = (module: string) =>
    [
      ...filesOf(
        bundle,
        chunks.find(({ facadeModuleId }) => facadeModuleId === module),
      ),
    ].filter((name) => !main.has(name))
  const pages = Object.fromEntries(Object.entries(firstPages).map(([who, page]) => [who, filesFor(page)]))
  return { pages, all: new Set([...main, ...Object.values(pages).flat(), ...withoutNetwork.flatMap(filesFor)]) }
}

const list = (names: string[]) => JSON.stringify(names.sort().map((name) => `/${name}`))
const pack = promisify(brotliCompress)

/**
 * Runs before the app: has the first page's files travel together with it. When they don't arrive, or the document was cut off,
 * it says so, and begins anew once they can; styles are asked for again. Some browsers wait for the rest of such a document for
 * ever, but unlike on a slow line nothing more of it comes; others start the app, which finds no Vue.
 */
const preload = ({ pages }: ReturnType<typeof startOf>) => `{
  const beginAnew = ({ ok }) => ok && document.querySelector('#start') && location.reload()
  self.fail = () => {
    document.body?.classList.add('failed')
    setInterval(() => document.querySelector('#start') && fetch('/', { method: 'HEAD', cache: 'no-store' }).then(beginAnew, () => {}), 3000)
  }
  addEventListener('error', ({ target }) => {
    if (target.matches?.('body > link')) setTimeout(() => target.replaceWith(target.cloneNode()), 1000)
    if (target.matches?.('script[src]')) fail()
  }, true)
  const watch = (before) => {
    if (document.readyState !== 'loading') return
    const { length } = document.documentElement.textContent
    if (length === before) fail()
    else setTimeout(watch, 10000, length)
  }
  watch()
  const bring = (file) => {
    const link = document.createElement('link')
    Object.assign(link, { href: '/' + file, crossOrigin: '' })
    if (file.endsWith('.css')) { link.rel = 'preload'; link.as = 'style' } else link.rel = 'modulepreload'
    document.head.append(link)
  }
  const has = (key) => { try { return !['false', null].includes(localStorage.getItem(key)) } catch {} }
  const pages = ${JSON.stringify(pages)}
  const isFirst = /^\\/(pages\\/(tabbar|users\\/login)\\/index.*)?$/.test(location.pathname)
  if (isFirst) pages[has('uid') ? (has('needReg') ? 'newcomer' : 'player') : 'stranger'].forEach(bring)
}`

/** Nearly all of a first page's code runs at once: browsers that read this have it ready when it arrives, not function by function. */
const EAGER = '//# allFunctionsCalledOnLoad\n'

/**
 * The document for strangers. Until the first scripts are under way the line has nothing else to carry, so it brings along Vue and
 * the styles. Scripts find that Vue by an import map; a browser that reads none fetches Vue as a file.
 */
function forStrangers(bundle: Rolldown.OutputBundle) {
  const textOf = (name: string) => String((bundle[name] as Rolldown.OutputAsset).source)
  const { fileName, code, exports } = Object.values(bundle).find((file) => isCode(file) && file.name === 'vue') as Rolldown.OutputChunk
  const [, body, names] = /^(.*)export\{(.*)\}/s.exec(code)!
  const vue = `${EAGER}var Vue=(()=>{${body}return{${names!.replace(/([^,]+) as ([^,]+)/g, '$2:$1')}}})()`
  const imports = { [`/${fileName}`]: `data:text/javascript,export const{${exports}}=self.Vue??fail()` }
  return textOf('index.html')
    .replace(/<link rel="(modulepreload".*\/vue-|preload" as="style").*>/g, '')
    .replace('<script type="module"', (script) => `<script type="importmap">${JSON.stringify({ imports })}</script>${script}`)
    .replace(/<link media="print".*href="\/(.*?)">/, (_link, styles) => `<style href="/${styles}">${textOf(styles)}</style>`)
    .replace('</body>', (end) => `<script href="/${fileName}">${vue}</script>${end}`)
}

/**
 * What a fast start needs from the build: few files, the first page fetched along with the app, and a service worker
 * that knows which files belong to this version.
 */
export function start(): Plugin {
  return {
    name: 'start',
    config: () => ({
      define: { 'import.meta.env.VITE_VERSION': JSON.stringify(process.env.VITE_VERSION ?? version) },
      build: {
        // What a part needs is listed with it, also when that is only the part itself.
        modulePreload: { resolveDependencies: (file, needed, { hostType }) => (needed.length || hostType === 'html' ? needed : [file]) },
        rolldownOptions: {
          input: { index: here('./app/index.html'), worker: here('./app/start/worker.ts') },
          output: {
            entryFileNames: ({ name }) => (name === 'worker' ? 'worker.js' : 'assets/[name]-[hash].js'),
            codeSplitting: {
              // Each group holds all that it needs, or takes it from those before.
              groups: [
                { name: sharedFiles(), debugName: 'first pages and rooms', includeDependenciesRecursively: false },
                // Apart, so that a page with one icon doesn't fetch what eight others share.
                { name: 'icons', test: /^~icons/, minShareCount: 2, includeDependenciesRecursively: false },
                { name: 'shared', minShareCount: 8, includeDependenciesRecursively: false },
              ],
            },
          },
        },
      },
    }),
    transform: {
      filter: { id: /^\0vite\/preload-helper\.js$/ },
      handler: (code) =>
        `import { fetchFirst } from ${JSON.stringify(here('./app/start/fetchFirst.ts'))}\n${code.replace('__vitePreload =', '__vitePreload = fetchFirst, replaced =')}`,
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle }) {
        if (!bundle) return html
        // The picture that stands for the app waits for nothing; the app itself waits for its styles.
        const styles = html.match(/<link rel="stylesheet"[^>]*>/g) ?? []
        const late = styles.map((style) => style.replace('<link', `<link media="print" onload="this.media='all'"`)).join('')
        const page = html.replaceAll('<link rel="stylesheet"', '<link rel="preload" as="style"').replace('</body>', `${late}</body>`)
        return { html: page, tags: [{ tag: 'script', children: preload(startOf(bundle)), injectTo: 'head' }] }
      },
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const worker = bundle['worker.js']
        if (!isCode(worker)) return
        const { all } = startOf(bundle)
        this.emitFile({ type: 'asset', fileName: 'first.html', source: forStrangers(bundle) })
        for (const file of Object.values(bundle)) if (isCode(file) && all.has(file.fileName)) file.code = EAGER + file.code
        const first = [...all, NO_SIGNAL]
        const rest = Object.keys(bundle).filter((name) => /\.(js|css)$/.test(name) && name !== 'worker.js' && !all.has(name))
        const build = createHash('sha1')
          .update(list([...first, ...rest]))
          .digest('hex')
          .slice(0, 8)
        worker.code = worker.code
          .replaceAll('FIRST_FILES', list(first))
          .replaceAll('OTHER_FILES', list(rest))
          .replaceAll('VERSION_MARK', JSON.stringify(build))
      },
    },
    /** Packed once, here, so that nobody waits for it. */
    async writeBundle({ dir = '' }) {
      const texts = (await readdir(dir, { recursive: true })).filter((name) => /\.(js|css|html|svg|webmanifest)$/.test(name))
      await Promise.all(texts.map(async (name) => writeFile(join(dir, `${name}.br`), await pack(await readFile(join(dir, name))))))
    },
  }
}
